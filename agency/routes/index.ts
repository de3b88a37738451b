/*
 * Registers the routes by handing the same desk to each listed function in turn.
 */
import type { Desk } from '../desk.ts'
import { bookings } from './bookings.ts'
import { profile } from './profile.ts'
import { signIn } from './signIn.ts'
import { storage } from './storage.ts'

export function routes(desk: Desk) {
  for (const open of [signIn, profile, storage, bookings]) open(desk)
}

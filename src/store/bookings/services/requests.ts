import { ApiEndpoints, pathSegment, type Id } from '@/core/http/endpoints';
import { requireData, recordsIn } from '../../kit';
import { normalizeBooking } from '../normalizeBooking';
import type { Booking } from '../records';

export type WithId = { id: Id };

export const bookingPath = (id: Id) => `${ApiEndpoints.bookings}/${pathSegment(id)}`;

export const dataOf = async (request: Promise<any>) => (await request).data;

type ListResponse = { data?: { bookings?: Booking[] | null } | null };

/** The bookings in a response, without corrupt records. */
export const bookingsIn = (response: ListResponse): Booking[] =>
  recordsIn<Booking>(requireData(response).bookings ?? [], 'id').map(normalizeBooking);

export const listOf = async (request: Promise<any>) => bookingsIn(await request);

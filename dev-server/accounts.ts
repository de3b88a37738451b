/*
 * Checks and builds new accounts; a failed check throws a rejection that carries its message.
 */
import type { Data } from './data.ts';
import { rejection } from './errors.ts';
import { nextId } from './lists.ts';

export const EMAIL_TAKEN = 'The email has already been taken.';
export const PASSWORDS_DIFFER = 'The password confirmation does not match.';

/**
 * Only the given address is lowercased, so stored ones must be lowercase already, as createAccount
 * makes them.
 */
export const isEmailTaken = (data: Data, email: string) =>
  data.people.some((each) => each.email === email.toLowerCase());

export function ensureFreeEmail(data: Data, email: string) {
  if (isEmailTaken(data, email)) throw rejection([EMAIL_TAKEN]);
}

export function ensurePasswordsMatch(body: Record<string, any>) {
  if (body.password !== body.password_confirmation) throw rejection([PASSWORDS_DIFFER]);
}

/**
 * Neither checks the email nor adds the account to data.people; both are up to the caller. An
 * empty mobile falls back to the phone number.
 */
export const createAccount = (data: Data, body: Record<string, any>, email: string) => ({
  id: nextId(data.people),
  username: email.toLowerCase(),
  email: email.toLowerCase(),
  name: body.name as string,
  phone: body.phone ?? '',
  mobile: body.mobile || body.phone || '',
  password: body.password as string,
  gender: '',
  dob: '',
});

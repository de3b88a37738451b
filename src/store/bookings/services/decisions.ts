import { authHeaders, clientName } from '@/core/http/api';
import type { Id } from '@/core/http/endpoints';
import { HttpClient } from '@/core/http/httpClient';
import { authorised, bodyOf, locale, parsed, retryWrite, settled } from '../../kit';
import type { Acceptance, Cancellation } from '../forms';
import type { Booking } from '../records';
import { bookingPath, type WithId } from './requests';

const urlEncode = (fields: [name: string, value: string][]) =>
  fields.map((field) => field.map(encodeURIComponent).join('=')).join('&');

/** Posts to a path below the booking, and returns the `data` of the response. */
const post = async (id: Id, path: string, body?: object) =>
  (await authorised.post(`${bookingPath(id)}/${path}`, body)).data;

/**
 * After a failure, the functions in `parsed` throw an error with a text for the user. Those in
 * `settled` return the error, because their callers continue.
 */
export const decisions = {
  accept: parsed(async (acceptance: Acceptance): Promise<{ booking?: Booking }> => {
    const { id, withdraw_other_bookings, is_flexible_booking, time_slot, translator_id } =
      acceptance;
    return post(id, `accept?locale=${locale()}`, {
      created_via: clientName,
      accepted_via: clientName,
      ...(withdraw_other_bookings && { withdraw_other_bookings }),
      ...(is_flexible_booking && { time_slot, translator_id }),
    });
  }),

  reserve: parsed(({ id }: WithId) => post(id, `reserve?locale=${locale()}`)),
  unreserve: parsed(async ({ id }: WithId) => {
    const path = `${bookingPath(id)}/unreserve?locale=${locale()}`;
    return (await authorised.delete(path)).data;
  }),

  reject: parsed(({ id }: WithId) => authorised.post(`${bookingPath(id)}/reject`)),
  rejectPlannedBooking: parsed(({ id }: WithId) =>
    authorised.post(`${bookingPath(id)}/reject-planning`),
  ),

  /** The interpreter gives up an accepted booking. */
  widthraw: parsed(({ id }: WithId) =>
    post(id, `withdraw?locale=${locale()}`, { created_via: clientName }),
  ),

  /** The server requires a URL-encoded form here, not JSON, with exactly these two values. */
  cancel: parsed(async ({ id, emails = [] }: Pick<Cancellation, 'id' | 'emails'>) => {
    const form = urlEncode([
      ['created_via', 'qm-desktop'],
      ['cancellation', 'false'],
      ...emails.map((email, index): [string, string] => [`emails[${index}]`, email]),
    ]);
    const headers = {
      ...(await authHeaders()),
      'Content-Type': 'application/x-www-form-urlencoded',
    };
    const body = await bodyOf(HttpClient.post(`${bookingPath(id)}/cancel`, form, { headers }));
    return body.data;
  }),

  /**
   * Doesn't retry by itself. The caller does, and counts the attempts: after several, an earlier
   * one may have locked the booking.
   */
  lockBookingToLanguageLine: settled(({ id }: WithId) => post(id, 'lock-to-language-partner')),

  /** Assigns the booking to LanguageLine, after one of its interpreters has answered the call. */
  assignToLanguageLine: settled(async ({ id }: WithId): Promise<Booking> => {
    const { booking } = await retryWrite(() => post(id, 'assign-to-language-partner'));
    return booking;
  }),
};

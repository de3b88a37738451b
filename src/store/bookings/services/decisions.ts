import { authHeaders, clientName } from '@/core/http/api';
import { HttpClient } from '@/core/http/httpClient';
import { authorised, bodyOf, locale, parsed, retryWrite, settled } from '../../kit';
import type { Acceptance, Cancellation } from '../forms';
import type { Booking } from '../records';
import { dataOf, bookingPath, type WithId } from './requests';

const urlEncode = (fields: [name: string, value: string][]) =>
  fields.map((field) => field.map(encodeURIComponent).join('=')).join('&');

export const decisions = {
  accept: parsed((acceptance: Acceptance): Promise<{ booking?: Booking }> => {
    const { id, withdraw_other_bookings, is_flexible_booking, time_slot, translator_id } =
      acceptance;
    return dataOf(
      authorised.post(`${bookingPath(id)}/accept?locale=${locale()}`, {
        created_via: clientName,
        accepted_via: clientName,
        ...(withdraw_other_bookings && { withdraw_other_bookings }),
        ...(is_flexible_booking && { time_slot, translator_id }),
      }),
    );
  }),

  reserve: parsed(({ id }: WithId) =>
    dataOf(authorised.post(`${bookingPath(id)}/reserve?locale=${locale()}`)),
  ),
  unreserve: parsed(({ id }: WithId) =>
    dataOf(authorised.delete(`${bookingPath(id)}/unreserve?locale=${locale()}`)),
  ),

  reject: parsed(({ id }: WithId) => authorised.post(`${bookingPath(id)}/reject`)),
  rejectPlannedBooking: parsed(({ id }: WithId) =>
    authorised.post(`${bookingPath(id)}/reject-planning`),
  ),

  /** The interpreter gives up an accepted booking. */
  widthraw: parsed(({ id }: WithId) =>
    dataOf(
      authorised.post(`${bookingPath(id)}/withdraw?locale=${locale()}`, {
        created_via: clientName,
      }),
    ),
  ),

  /** Sends URL-encoded data: for cancellations, the server doesn't accept JSON. */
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
    return dataOf(bodyOf(HttpClient.post(`${bookingPath(id)}/cancel`, form, { headers })));
  }),

  /**
   * Doesn't retry by itself. The caller does, and counts the attempts: after several, an earlier
   * one may have locked the booking.
   */
  lockBookingToLanguageLine: settled(({ id }: WithId) =>
    dataOf(authorised.post(`${bookingPath(id)}/lock-to-language-partner`)),
  ),
  /** Assigns the booking to LanguageLine, after one of its interpreters has answered the call. */
  assignToLanguageLine: settled(
    async ({ id }: WithId): Promise<Booking> =>
      (
        await dataOf(
          retryWrite(() => authorised.post(`${bookingPath(id)}/assign-to-language-partner`)),
        )
      ).booking,
  ),
};

/*
 * Turns failures into HTTP answers: an `HttpError` carries a status and a response body, and the
 * server's error handler sends both as they are. `bookingRejection` looks up a pair of texts by
 * its key, picks one by the locale of the query, and hands text and key to `rejection`, which
 * wraps them in an error with status 422.
 */
import type { Query } from './requestSchema.ts';

export class HttpError extends Error {
  status: number;
  body: unknown;

  constructor(status: number, message: string, body?: unknown) {
    super(message);
    this.status = status;
    // Without a body, also with `null`, the message itself goes out in the general error format.
    this.body = body ?? { status: 'error', message };
  }
}

/** An error with reasons: as texts for the user, and as keys for the app. */
export const rejection = (texts: string[], keys: string[] = []) =>
  new HttpError(422, texts.join(', '), {
    status: 'error',
    data: { reasons: texts, reason_keys: keys },
  });

/**
 * The keys reach the app in `reason_keys`; the texts must stay in the order Swedish, English.
 */
const reasons = {
  booking_taken: [
    'Uppdraget är redan tillsatt.',
    'The booking has already been taken by another interpreter.',
  ],
  booking_expired: ['Bokningen har gått ut.', 'The booking has expired.'],
  booking_cancelled: ['Bokningen är avbokad.', 'The booking has been cancelled.'],
  booking_not_offered: [
    'Bokningen erbjuds inte dig.',
    'The booking is not offered to you, or no longer.',
  ],
  booking_conflict: [
    'Du har redan ett uppdrag på den tiden.',
    'You already have a booking at that time.',
  ],
  booking_due_is_past: ['Tiden har redan varit.', 'That time has passed.'],
  translator_unavailable_time: [
    'Du är inte tillgänglig på den tiden.',
    'You are not available at that time.',
  ],
  exclusive_time_expired: [
    'Uppdraget har gått vidare till andra tolkar.',
    'The booking has gone on to other interpreters.',
  ],
  already_started: ['Bokningen har redan börjat.', 'The booking has already started.'],
  wrong_status: ['Det går inte längre.', 'That is no longer possible.'],
} as const;

export type Reason = keyof typeof reasons;

export function bookingRejection(reason: Reason, query?: Query) {
  const [swedish, english] = reasons[reason];
  // Without a query the text is Swedish. With one, only the locale `se` gives Swedish, and any
  // other value gives English.
  return rejection([!query || query.plain.locale === 'se' ? swedish : english], [reason]);
}

import { bookingCustomer, bookingInterpreter } from '@/core/bookingPeople';
import { Config } from '@/core/config';
import { clientName } from '@/core/http/api';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import type { Review } from '@/store/feedbacks';
import { useStore } from '@/store/kit';

type Me = { id?: number; isCustomer: boolean; isTranslator: boolean };

export const useMe = (): Me =>
  useStore(({ user: { userDetails, isCustomer, isTranslator } }) => ({
    id: userDetails?.id,
    isCustomer,
    isTranslator,
  }));

/** The reasons that the user can tick for a rating. A ticked reason is added to the comment. */
const reasons = {
  ofCustomer: {
    high: ['FRIENDLY', 'PROFESSIONAL', 'GOOD_SWEDISH', 'DIFFICULT_SITUATION'],
    low: [
      'LATE',
      'DID_NOT_MATERIALIZE',
      'DID_NOT_ANSWER',
      'DID_NOT_INFORM',
      'NOT_PRESENTABLE',
      'DID_NOT_TRANSLATE',
      'POOR_COMMUNICATION',
      'GUESS_TRANSLATIONS',
    ],
  },
  ofInterpreter: {
    high: ['NICE', 'CLEAR', 'SHORT_SENTENCE'],
    low: ['CUSTOMER_DID_NOT_USE', 'UNPLEASANT', 'UNCLEAR', 'LONG_SENTENCE'],
  },
};

/**
 * If an interpreter ticks this reason, the app also reports to the agency that the customer didn't
 * use the booking.
 */
export const NOT_USED = 'CUSTOMER_DID_NOT_USE';

export const isLow = (rating: number) => rating < 3;

export const reasonsFor = (rating: number, isTranslator: boolean) =>
  reasons[isTranslator ? 'ofInterpreter' : 'ofCustomer'][isLow(rating) ? 'low' : 'high'];

export const addReason = (comment: string, reason: string) =>
  [comment.trimEnd(), get(reason)].filter(Boolean).join('\n');

/**
 * Removes the line with this reason from the comment, unless the user has added text to the line.
 */
export const removeReason = (comment: string, reason: string) => {
  const lines = comment.split('\n');
  const index = lines.findIndex((line) => line.trim() === get(reason).trim());
  return lines.filter((_, lineIndex) => lineIndex !== index).join('\n');
};

/** The person to rate. `id` is the id of their account. Null if the booking doesn't name them. */
export function otherSide(booking: Booking, { id, isTranslator }: Me) {
  const customer = isTranslator ? bookingCustomer(booking) : null;
  const interpreter = bookingInterpreter(booking);
  const person = customer ?? (interpreter && { ...interpreter, id: interpreter.translator_id });
  return person?.id && String(person.id) !== String(id)
    ? { id: person.id, name: person.name ?? '' }
    : null;
}

export const canBlock = (rating: number, { isCustomer }: Me) =>
  isCustomer && isLow(rating) && Config.BLOCK_UNBLOCK_TRANSLATOR === 'true';

type Answers = { rating: number; chosen: string[]; comment: string; isBlocked: boolean };

/** Returns undefined if the person to rate is unknown. */
export function reviewOf(booking: Booking, me: Me, answers: Answers): Review | undefined {
  const { rating, chosen, comment, isBlocked } = answers;
  const person = otherSide(booking, me);
  if (!person || !me.id) return undefined;
  return {
    booking,
    params: {
      feedback: {
        review_to_id: person.id,
        booking_id: booking.id,
        rating,
        comment,
        created_via: clientName,
      },
      ...(isBlocked &&
        canBlock(rating, me) && { block: { user_id: me.id, translator_id: person.id } }),
      ...(me.isTranslator && chosen.includes(NOT_USED) && { customerDidNotUse: { booking } }),
    },
  };
}

import { Config } from '@/core/config';
import { origin } from '@/core/http/backend';
import { bookingCustomer, firstRecord } from '@/core/sharedHelpers';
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

/** Keys of what can be ticked. The agency reads the texts themselves, in the comment. */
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

/** This reason also reports the booking as not used. */
export const NOT_USED = 'CUSTOMER_DID_NOT_USE';

export const isLow = (rating: number) => rating < 3;

export const reasonsFor = (rating: number, isTranslator: boolean) =>
  reasons[isTranslator ? 'ofInterpreter' : 'ofCustomer'][isLow(rating) ? 'low' : 'high'];

/** Each choice writes the comment anew, whatever was typed. */
export const commentOf = (chosen: string[]) => chosen.map((reason) => get(reason)).join('\n');

/** Whom the user met, by the id of their account. Nobody is their own other side. */
export function otherSide(booking: Booking, { id, isTranslator }: Me) {
  const customer = isTranslator ? bookingCustomer(booking) : null;
  const interpreter = firstRecord(booking.assigned_translator);
  const person = customer ?? (interpreter && { ...interpreter, id: interpreter.translator_id });
  return person?.id && String(person.id) !== String(id)
    ? { id: person.id, name: person.name ?? '' }
    : null;
}

/** Only customers choose who is sent to them, where the edition lets them. */
export const canBlock = (rating: number, { isCustomer }: Me) =>
  isCustomer && isLow(rating) && Config.BLOCK_UNBLOCK_TRANSLATOR === 'true';

type Answers = { rating: number; chosen: string[]; comment: string; isBlocked: boolean };

/** What is sent; nothing while it isn't known whom it is about. */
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
        created_via: origin,
      },
      ...(isBlocked &&
        canBlock(rating, me) && { block: { user_id: me.id, translator_id: person.id } }),
      ...(me.isTranslator && chosen.includes(NOT_USED) && { customerDidNotUse: { booking } }),
    },
  };
}

/*
 * Gives a quote for a translation order: prices that the order already carries are used at once,
 * otherwise they are requested after the first render. `isAsking` drives this: it is true while
 * the order can be priced and no prices are there, and the callback that stores the prices turns
 * it off.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { useLoadFailure } from '@/components';
import { languageById } from '@/core/sharedHelpers';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import type { BookingOrder, PricePreview, PriceQuestion } from '@/store/bookings/forms';
import { useActions, useStore } from '@/store/kit/useStore';
import { areCounted, totalTextWords, wordsIn } from './words';

/**
 * Typed text wins over files and is presented as a single document, so the rest of the hook
 * handles both alike.
 */
const textsOf = ({ additional_text: text, text_translation_files: files = [] }: BookingOrder) =>
  text ? [{ name: get('TEXT_TRANSLATION'), words_count: totalTextWords(text) }] : files;

/**
 * One question for each target language, with the same word total in each. An order without target
 * languages gives no questions.
 */
const questionsOf = (order: BookingOrder, userId?: number): PriceQuestion[] =>
  (order.toLanguages ?? []).map((language) => ({
    from_language_id: order.from_language_id,
    to_language_id: language.id,
    total_words: wordsIn(textsOf(order)),
    customer_deadline: `${order.date} ${order.time}`,
    is_express: order.is_express,
    is_stamped: order.is_stamped ? 1 : 0,
    language_pair_levels: order.language_pair_levels,
    deliver_with: order.deliver_with,
    customer_id: order.customer_id ?? userId,
    hours_by_translator: 2,
    language,
  }));

/** The prices that an order brings along from its quotation, if it has all of them. */
const knownPrices = ({ toLanguages = [] }: BookingOrder) =>
  toLanguages.length && toLanguages.every(({ cost_estimation }) => cost_estimation)
    ? (toLanguages as PricePreview[])
    : undefined;

/** Asks what a translation is likely to cost, unless the agency has to say so, and gives what the quote shows. */
export function useEstimate(order: BookingOrder) {
  const { getTextBookingInvoicePreview } = useActions(bookings);
  const userId = useStore((state) => state.user.userDetails?.id);
  // Evaluated on the first render only; prices that the order gets later are not picked up here.
  const [prices, setPrices] = useState(() => knownPrices(order));
  const failure = useLoadFailure('GET_TEXT_BOOKING_INVOICE_PREVIEW');
  const attachments = textsOf(order);
  // Typed text is priced whatever its length. Documents need at least five words each and more
  // than five in one of them: 5 and 5 is not enough, 5 and 6 is.
  const isPriced =
    !!order.is_auto_price_enabled &&
    !order.is_asking_price &&
    (!!order.additional_text || areCounted(attachments));
  const isAsking = isPriced && !prices;

  const ask = () =>
    void getTextBookingInvoicePreview({ data: questionsOf(order, userId), callback: setPrices });
  // Lets the effect read the current order and user without depending on them, so a new order
  // object doesn't trigger another request.
  const askFirst = useEffectEvent(ask);
  useEffect(() => {
    if (isAsking) askFirst();
  }, [isAsking]);

  return {
    isAsking,
    failure,
    ask,
    prices,
    quote: {
      sourceLanguage: order.fromLanguage?.name ?? languageById(order.from_language_id).language,
      targetLanguages: prices,
      hasAditionalText: !!order.additional_text,
      attachments,
    },
  };
}

import { useEffect, useEffectEvent, useState } from 'react';
import { LoadFailure, useLoadFailure } from '@/components';
import { languageById } from '@/core/sharedHelpers';
import { get } from '@/i18n';
import { PriceQuoteView } from '@/screens/translation/PriceQuoteView';
import { areCounted, totalTextWords, wordsIn } from '@/screens/translation/words';
import { bookings } from '@/store/bookings';
import type { BookingOrder, PricePreview, PriceQuestion } from '@/store/bookings/forms';
import { useActions, useStore } from '@/store/kit/useStore';

const textsOf = ({ additional_text: text, text_translation_files: files = [] }: BookingOrder) =>
  text ? [{ name: get('TEXT_TRANSLATION'), words_count: totalTextWords(text) }] : files;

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

/** What the ordered translation is likely to cost. Who can't be told may order it all the same. */
export function PriceEstimate({ booking }: { booking: BookingOrder }) {
  const { additional_text, fromLanguage, from_language_id, is_asking_price } = booking;
  const { getTextBookingInvoicePreview } = useActions(bookings);
  const userId = useStore((state) => state.user.userDetails?.id);
  const isLoading = useStore((state) => state.bookings.loading);
  const [prices, setPrices] = useState<PricePreview[]>();
  const failure = useLoadFailure(!!prices, isLoading);
  const attachments = textsOf(booking);
  const isPriced = !is_asking_price && (!!additional_text || areCounted(attachments));

  const ask = () =>
    void getTextBookingInvoicePreview({
      data: questionsOf(booking, userId),
      callback: setPrices,
    });
  const askFirst = useEffectEvent(ask);
  useEffect(() => {
    if (isPriced) askFirst();
  }, [isPriced]);

  if (isPriced && !prices) return <LoadFailure reason={failure} onRetry={ask} />;
  return (
    <PriceQuoteView
      showManualPricing={!!is_asking_price}
      sourceLanguage={fromLanguage?.name ?? languageById(from_language_id).language}
      targetLanguages={prices}
      hasAditionalText={!!additional_text}
      attachments={attachments}
    />
  );
}

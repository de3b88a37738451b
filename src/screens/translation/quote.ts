import { languageById } from '@/core/languageById';
import { get } from '@/i18n';
import type { BookingOrder, PricePreview } from '@/store/bookings/forms';
import { totalTextWords, type CountedText } from './words';

export const textsOf = ({
  additional_text: text,
  text_translation_files: files = [],
}: BookingOrder): CountedText[] =>
  text ? [{ name: get('TEXT_TRANSLATION'), words_count: totalTextWords(text) }] : files;

/** The prices from the quotation. Undefined unless every target language has a price. */
export const knownPrices = ({ toLanguages = [] }: BookingOrder) =>
  toLanguages.length && toLanguages.every(({ cost_estimation }) => cost_estimation)
    ? (toLanguages as PricePreview[])
    : undefined;

/** The props of `PriceQuoteView` for an order. */
export const quoteOf = (order: BookingOrder) => ({
  sourceLanguage: order.fromLanguage?.name ?? languageById(order.from_language_id).language,
  targetLanguages: knownPrices(order),
  hasAditionalText: !!order.additional_text,
  attachments: textsOf(order),
});

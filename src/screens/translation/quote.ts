/*
 * Turns an order into a price estimate and then into the text lines that show it. `quoteOf`
 * collects the languages, the prices and the counted texts from the order; `linesOf` formats such
 * a quote without needing the order. Prices stay undefined until all target languages have an
 * estimate, so a partly priced order never yields a total that looks complete.
 */
import { languageById } from '@/core/languageById';
import { get, type TextKey } from '@/i18n';
import type { BookingOrder, PricePreview } from '@/store/bookings/forms';
import type { CostEstimation } from '@/store/bookings/records';
import { totalTextWords, totalWordCount, type CountedText } from './words';

export type Quote = {
  sourceLanguage?: string;
  /** Whether the customer has typed the text. In that case, there are no documents to list. */
  hasAditionalText?: boolean;
  /** Undefined until the prices are known. */
  targetLanguages?: PricePreview[];
  attachments?: CountedText[];
};

/**
 * A typed text takes precedence over documents and becomes a single entry with its own word count.
 * An empty text falls back to the documents.
 */
export const textsOf = ({
  additional_text: text,
  text_translation_files: files = [],
}: BookingOrder): CountedText[] =>
  text ? [{ name: get('TEXT_TRANSLATION'), words_count: totalTextWords(text) }] : files;

/** The estimated prices. Undefined unless every target language has one. */
export const knownPrices = ({ toLanguages = [] }: BookingOrder) =>
  toLanguages.length && toLanguages.every(({ cost_estimation }) => cost_estimation)
    ? (toLanguages as PricePreview[])
    : undefined;

/**
 * The name stored in the order comes first; the lookup by id serves orders that carry only the id.
 */
export const quoteOf = (order: BookingOrder): Quote => ({
  sourceLanguage: order.fromLanguage?.name ?? languageById(order.from_language_id).language,
  targetLanguages: knownPrices(order),
  hasAditionalText: !!order.additional_text,
  attachments: textsOf(order),
});

type Fee = keyof CostEstimation;

/**
 * A missing fee counts as 0, which also makes `languagesWith` leave that language out.
 */
const feeOf = ({ cost_estimation }: PricePreview, fee: Fee) => Number(cost_estimation[fee] ?? 0);

/**
 * Rounding removes floating-point remainders: 0.1 + 0.2 gives 0.3. Converting back to a number
 * drops trailing zeros, so 885.00 is shown as 885.
 */
const sumOf = (languages: PricePreview[], fee: Fee) =>
  Number(languages.reduce((sum, language) => sum + feeOf(language, fee), 0).toFixed(2));

export type QuoteLine =
  | { kind: 'heading' | 'note'; text: string }
  | { kind: 'line' | 'total'; text: string; extra?: string; price: string };

const heading = (title: TextKey): QuoteLine => ({ kind: 'heading', text: get(title) });

/**
 * The order here is the order of the lines in the quote.
 */
const fees = [
  ['VT_STAMP', 'verification_fee'],
  ['MAIL', 'postage_fee'],
  ['TRANSACTION_FEE', 'transaction_fee'],
  ['FORMATTING_FEE', 'formatting_fee'],
] as const;

export const linesOf = ({
  sourceLanguage = '',
  hasAditionalText,
  targetLanguages = [],
  attachments = [],
}: Quote): QuoteLine[] => {
  // Keeps the languages whose fee isn't zero. Both the express section and the counts of the extra
  // fees depend on this.
  const languagesWith = (fee: Fee) => targetLanguages.filter((language) => feeOf(language, fee));
  const priceLine = (language: PricePreview, fee: Fee, surcharge = 0): QuoteLine => ({
    kind: 'line',
    text: `${sourceLanguage} → ${language.name}`,
    extra: surcharge ? `${surcharge}% ${get('EXTRA')}` : undefined,
    price: `${feeOf(language, fee)} kr`,
  });
  const express = languagesWith('express_fee');
  return [
    heading('PRICE_PER_WORD'),
    ...targetLanguages.map((language) => priceLine(language, 'text_translation_fee')),
    ...(express.length ? [heading('EXPRESS_DELIVERY_CHARGES')] : []),
    ...express.map((language) =>
      priceLine(language, 'express_fee', feeOf(language, 'express_surcharge')),
    ),
    ...fees.flatMap(([title, fee]): QuoteLine[] => {
      // Counts only the languages that have the fee. If one of two languages has a fee of 250, the
      // line ends in "x 1" and costs "250 kr"; if none has it, the line is left out.
      const text = `${get(title)} x ${languagesWith(fee).length}`;
      const price = `${sumOf(targetLanguages, fee)} kr`;
      return languagesWith(fee).length ? [{ kind: 'line', text, price }] : [];
    }),
    {
      kind: 'total',
      text: get('TOTAL_ESTIMATED_PRICE'),
      price: `${sumOf(targetLanguages, 'total_price')} kr`,
    },
    heading('WORDS_COUNT'),
    ...(hasAditionalText ? [] : attachments).map(({ name = '', words_count }): QuoteLine => ({
      kind: 'line',
      text: name,
      price: String(words_count),
    })),
    { kind: 'line', text: get('TOTAL_WORDS'), price: String(totalWordCount(attachments)) },
    { kind: 'note', text: get('PRICE_ESTIMATION_NOTE_DETAILS') },
  ];
};

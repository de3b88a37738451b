import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { LoadFailure, Text, useLoadFailure } from '@/components';
import { handleDuration } from '@/core/appHelpers';
import { languageById } from '@/core/sharedHelpers';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { PriceQuoteView } from '@/screens/translation/PriceQuoteView';
import { areCounted, totalTextWords, wordsIn } from '@/screens/translation/words';
import { bookings } from '@/store/bookings';
import type { BookingOrder, PricePreview, PriceQuestion } from '@/store/bookings/forms';
import { BookingRules } from '@/store/bookings/rules';
import { useActions, useStore } from '@/store/kit/useStore';
import { clockOf, laterBy, momentAt, useWriteDay } from '../parts/times';
import type { ConfirmationProps } from './contract';

type Props = Pick<ConfirmationProps, 'booking' | 'validationResponse'>;

/** A series needn't have a booking on the day from which it was asked for: its own days tell. */
const daysOf = ({ booking: { date }, validationResponse: { recurring_dates } }: Props) => {
  const days = Array.isArray(recurring_dates)
    ? recurring_dates.filter((day): day is string => typeof day === 'string')
    : [];
  return days.length || !date ? days : [date];
};

/** What is being ordered, at one glance. */
export function Summary(order: Props) {
  const { booking } = order;
  const writeDay = useWriteDay();
  const { type, time = '00:00', is_immediate, fromLanguage, toLanguages } = booking;
  // A text has to be there by then, however long its order says that it takes.
  const duration = type === 'text_translation' ? undefined : booking.duration;
  const from = fromLanguage?.name ?? languageById(booking.from_language_id).language;
  const to = toLanguages?.flatMap(({ name }) => name ?? []).join(', ');
  const start = clockOf(time);
  const days = daysOf(order);
  const ends = [...new Set([days[0], days.at(-1)])].flatMap((day) =>
    day ? writeDay(momentAt(day, start)) : [],
  );
  const when = [
    ends.join(' – ') + (days.length > 1 ? ` (${days.length})` : ''),
    duration ? `${start} – ${laterBy(duration, start)}` : start,
  ];
  return (
    <View style={styles.card}>
      <Text tag="h2" role="heading" style={styles.language}>
        {to ? `${from} → ${to}` : from}
      </Text>
      <Text tag="h3" style={styles.fact}>
        {is_immediate ? get('BOOKING_EMERGENCY') : when.filter(Boolean).join(', ')}
      </Text>
      <Text tag="h3" style={styles.fact}>
        {[BookingRules.bookingType(type), duration && handleDuration(duration)]
          .filter(Boolean)
          .join(', ')}
      </Text>
    </View>
  );
}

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
  const [prices, setPrices] = useState<PricePreview[]>();
  const failure = useLoadFailure('GET_TEXT_BOOKING_INVOICE_PREVIEW');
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

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  card: {
    gap: 2,
    paddingHorizontal: 20,
    paddingVertical: 14,
    backgroundColor: colors.lightPrimary,
  },
  language: { color: colors.dusky, fontFamily: fonts.bold },
  fact: { color: colors.darkGray },
});

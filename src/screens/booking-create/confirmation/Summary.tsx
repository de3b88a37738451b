import { StyleSheet, View } from 'react-native';
import { Text, useWriteDay } from '@/components';
import { addMinutes } from '@/core/clockTimes';
import { clockOf, momentAt } from '@/core/dates';
import { handleDuration } from '@/core/durationText';
import { languageById } from '@/core/languageById';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { PriceQuoteView } from '@/screens/translation/PriceQuoteView';
import { quoteOf } from '@/screens/translation/quote';
import type { BookingOrder } from '@/store/bookings/forms';
import { BookingRules } from '@/store/bookings/rules';
import type { ConfirmationProps } from './placeOrder';

type Props = Pick<ConfirmationProps, 'booking' | 'validationResponse'>;

/**
 * The dates of a series, as the server has calculated them. The start date isn't always one of
 * them.
 */
const daysOf = ({ booking: { date }, validationResponse: { recurring_dates } }: Props) => {
  const days = Array.isArray(recurring_dates)
    ? recurring_dates.filter((day): day is string => typeof day === 'string')
    : [];
  return days.length || !date ? days : [date];
};

/** Language, time and type of the order. */
export function Summary(order: Props) {
  const { booking } = order;
  const writeDay = useWriteDay();
  const { type, time = '00:00', is_immediate, fromLanguage, toLanguages } = booking;
  // Translations and messages have a deadline, so don't show a duration. Their request contains one
  // that only the server needs.
  const isDeadline = type === 'text_translation' || type === 'convey';
  const duration = isDeadline ? undefined : booking.duration;
  const from = fromLanguage?.name ?? languageById(booking.from_language_id).language;
  const to = toLanguages?.flatMap(({ name }) => name ?? []).join(', ');
  const start = clockOf(time);
  const days = daysOf(order);
  const firstAndLast = [...new Set([days[0], days.at(-1)])].flatMap((day) =>
    day ? writeDay(momentAt(day, start)) : [],
  );
  const when = [
    firstAndLast.join(' – ') + (days.length > 1 ? ` (${days.length})` : ''),
    duration ? `${start} – ${addMinutes(duration, start)}` : start,
  ];
  const alternatives = (booking.time_slots ?? []).map((slot) => {
    const [from, until] = [slot.start_time, slot.end_time].map(clockOf);
    return `${writeDay(momentAt(slot.date, from))}, ${from} – ${until}`;
  });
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
      {!!alternatives.length && (
        <Text tag="h3" style={styles.fact}>
          {[`${get('ALTERNATIVE_TIME_SLOTS')}:`, ...alternatives].join('\n')}
        </Text>
      )}
    </View>
  );
}

/** The estimated price of a translation, or a note that the agency will send one. */
export const PriceEstimate = ({ booking }: { booking: BookingOrder }) => (
  <PriceQuoteView
    showDownloadBtn
    showManualPricing={!!booking.is_asking_price}
    {...quoteOf(booking)}
  />
);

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

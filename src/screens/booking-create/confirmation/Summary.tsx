import { StyleSheet, View } from 'react-native';
import { Text, useWriteDay } from '@/components';
import { addMinutes } from '@/core/clockTimes';
import { clockOf, momentAt } from '@/core/dates';
import { handleDuration } from '@/core/durationText';
import { languageById } from '@/core/languageById';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { BookingRules } from '@/store/bookings/rules';
import type { ConfirmationProps } from './confirmationForm';

type Props = Pick<ConfirmationProps, 'booking' | 'validationResponse'>;

/** The dates of a series, as the server has calculated them, or the date of a single booking. */
const datesOf = ({ booking: { date }, validationResponse: { recurring_dates } }: Props) => {
  const dates = Array.isArray(recurring_dates)
    ? recurring_dates.filter((each): each is string => typeof each === 'string')
    : [];
  return dates.length || !date ? dates : [date];
};

export function Summary(order: Props) {
  const { booking } = order;
  const { type, time = '00:00', is_immediate, fromLanguage, toLanguages } = booking;
  const writeDay = useWriteDay();
  const start = clockOf(time);

  const from = fromLanguage?.name ?? languageById(booking.from_language_id).language;
  const to = toLanguages?.flatMap(({ name }) => name ?? []).join(', ');

  // Don't show a duration for translations and messages: they have a deadline instead of a start.
  const hasDeadline = type === 'text_translation' || type === 'convey';
  const duration = hasDeadline ? undefined : booking.duration;
  const times = duration ? `${start} – ${addMinutes(duration, start)}` : start;

  const dates = datesOf(order);
  const firstAndLast = [...new Set([dates[0], dates.at(-1)])].flatMap((date) =>
    date ? writeDay(momentAt(date, start)) : [],
  );
  const count = dates.length > 1 ? ` (${dates.length})` : '';
  const when = [firstAndLast.join(' – ') + count, times].filter(Boolean).join(', ');

  const alternatives = (booking.time_slots ?? []).map((slot) => {
    const [slotStart, slotEnd] = [slot.start_time, slot.end_time].map(clockOf);
    // A series can begin after its start date. The form still proposes this date for the alternative
    // times: it stands for the day of the booking.
    const day = slot.date === booking.date ? (dates[0] ?? slot.date) : slot.date;
    return `${writeDay(momentAt(day, slotStart))}, ${slotStart} – ${slotEnd}`;
  });
  return (
    <View style={styles.card}>
      <Text tag="h2" role="heading" style={styles.language}>
        {to ? `${from} → ${to}` : from}
      </Text>
      <Text tag="h3" style={styles.fact}>
        {is_immediate ? get('BOOKING_EMERGENCY') : when}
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

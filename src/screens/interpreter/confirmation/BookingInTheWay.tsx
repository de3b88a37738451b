import { StyleSheet, View, type StyleProp, type TextStyle } from 'react-native';
import { Text } from '@/components';
import { splitTextFoVoiceOver } from '@/core/appHelpers';
import { dayjs } from '@/core/dates';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';

const read = (moment: string | null | undefined, form: string) => {
  const found = dayjs(moment ?? null, 'YYYY-MM-DD HH:mm:ss');
  return found.isValid() ? found.format(form) : '';
};

/** One of the interpreter's own jobs that an offer clashes with. */
export function BookingInTheWay({ booking }: { booking: Booking }) {
  const { id, language_name, type, due, will_end_at } = booking;
  const info = [language_name, BookingRules.bookingType(type)].filter(Boolean).join(' - ');
  const time = [read(due, 'HH:mm'), read(will_end_at, 'HH:mm')].filter(Boolean).join('-');
  const date = read(due, 'ddd, DD MMM YYYY');
  return (
    <View
      accessible
      accessibilityLabel={[splitTextFoVoiceOver(id), info, date, time].join(', ')}
      style={styles.booking}
    >
      <Fact label="BOK_NR" value={`#${id}`} />
      <Fact label="BOOKING_INFO" value={info} />
      <Fact label="DATE" value={date} style={styles.date} />
      <Fact label="TIME" value={time} />
    </View>
  );
}

type FactProps = { label: string; value: string; style?: StyleProp<TextStyle> };

const Fact = ({ label, value, style }: FactProps) => (
  <View style={styles.fact}>
    <Text style={styles.label}>{get(label)}</Text>
    <Text style={[styles.value, style]}>{value}</Text>
  </View>
);

const styles = StyleSheet.create({
  booking: { paddingVertical: 14, gap: 6, borderBottomWidth: 1, borderColor: theme.colors.grey },
  fact: { flexDirection: 'row', gap: 12 },
  label: { width: '40%', color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  value: { flex: 1, color: theme.colors.dusky },
  // Some languages write weekdays and months small.
  date: { textTransform: 'capitalize' },
});

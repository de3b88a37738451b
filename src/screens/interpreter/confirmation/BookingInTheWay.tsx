import { StyleSheet, View, type StyleProp, type TextStyle } from 'react-native';
import { Text, useLargeText } from '@/components';
import { splitTextFoVoiceOver } from '@/core/appHelpers';
import { dateText } from '@/core/dates';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';

/** One of the interpreter's own jobs that an offer clashes with. */
export function BookingInTheWay({ booking }: { booking: Booking }) {
  const { id, language_name, type, due, will_end_at } = booking;
  const info = [language_name, BookingRules.bookingType(type)].filter(Boolean).join(' - ');
  const time = [dateText(due, 'HH:mm'), dateText(will_end_at, 'HH:mm')].filter(Boolean).join('-');
  const date = dateText(due, 'ddd, DD MMM YYYY');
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

const Fact = ({ label, value, style }: FactProps) => {
  const isLargeText = useLargeText();
  return (
    <View style={!isLargeText && styles.fact}>
      <Text style={[styles.label, !isLargeText && styles.column]}>{get(label)}</Text>
      <Text style={[styles.value, !isLargeText && styles.beside, style]}>{value}</Text>
    </View>
  );
};

const styles = StyleSheet.create({
  booking: { paddingVertical: 14, gap: 6, borderBottomWidth: 1, borderColor: theme.colors.grey },
  fact: { flexDirection: 'row', gap: 12 },
  label: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  column: { width: '40%' },
  value: { color: theme.colors.dusky },
  beside: { flex: 1 },
  // Some languages write weekdays and months small.
  date: { textTransform: 'capitalize' },
});

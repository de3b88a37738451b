import { StyleSheet, View } from 'react-native';
import { Icon, PressArea, Text } from '@/components';
import { handleDuration } from '@/core/appHelpers';
import { languageById } from '@/core/sharedHelpers';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { BookingOrder } from '@/store/bookings/forms';
import { BookingRules } from '@/store/bookings/rules';
import { clockOf, laterBy, momentAt } from '../parts/times';
import { useWriteDay } from '../parts/useWriteDay';

type Props = { booking: BookingOrder; handleRemoveItem: () => void };

/** An order that waits for the others: nothing of it changes any more, but it can go. */
export function ListedBooking({ booking, handleRemoveItem }: Props) {
  const { from_language_id, type, date = '', time = '00:00', duration = 0 } = booking;
  const writeDay = useWriteDay();
  const start = clockOf(time);
  const language = languageById(from_language_id).language;
  const when = `${writeDay(momentAt(date, start))}, ${start} – ${laterBy(duration, start)}`;
  return (
    <View style={styles.card}>
      <View style={styles.facts}>
        <Text tag="h3" style={styles.language}>
          {language}
        </Text>
        <Text style={styles.fact}>{when}</Text>
        <Text style={styles.fact}>
          {`${BookingRules.bookingType(type)}, ${handleDuration(duration)}`}
        </Text>
      </View>
      <PressArea
        accessibilityLabel={`${get('REMOVE')}, ${language}, ${when}`}
        onPress={handleRemoveItem}
        style={styles.remove}
      >
        <Text style={styles.fact}>{get('REMOVE')}</Text>
        <Icon name="close" size={20} color={theme.colors.red} />
      </PressArea>
    </View>
  );
}

const { colors, fonts, borderColors } = theme;

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingVertical: 10,
    paddingHorizontal: 20,
    backgroundColor: colors.lightPrimary,
    borderBottomWidth: 1,
    borderBottomColor: borderColors.light,
  },
  facts: { flex: 1, gap: 2 },
  language: { color: colors.dusky, fontFamily: fonts.bold },
  fact: { color: colors.darkGray },
  remove: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
});

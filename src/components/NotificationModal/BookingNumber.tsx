import { StyleSheet, View } from 'react-native';
import { splitTextFoVoiceOver } from '@/core/appHelpers';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Text } from '../Text';

export type NumberedBooking = {
  id?: number;
  booking_group?: { same_translator?: boolean; bookings?: { id: number }[] } | null;
};

/** The number of a booking, or those of all its group when one interpreter takes them together. */
export const BookingNumber = ({ booking }: { booking: NumberedBooking }) => {
  const { id, booking_group: group } = booking;
  if (!id) return null;
  const together = !!group?.same_translator && Array.isArray(group.bookings);
  const numbers = together ? group.bookings!.map((each) => each.id) : [id];
  return (
    <View
      // A label here silences all below it, where each number of a group has one of its own.
      aria-label={together ? undefined : `${get('BOK_NR')} ${splitTextFoVoiceOver(id)}`}
      style={styles.block}
    >
      <Text style={styles.label}>{get('BOK_NR')}:</Text>
      {numbers.map((number) => (
        <Text key={number} aria-label={splitTextFoVoiceOver(number)} style={styles.number}>
          {number}
        </Text>
      ))}
    </View>
  );
};

const styles = StyleSheet.create({
  block: { alignItems: 'center' },
  label: { color: theme.textColor.gray, fontFamily: theme.fonts.regular },
  number: { color: theme.textColor.primary, fontFamily: theme.fonts.bold },
});

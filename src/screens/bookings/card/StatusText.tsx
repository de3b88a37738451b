import { StyleSheet, View } from 'react-native';
import { Text } from '@/components';
import { BookingStatus } from '@/core/constants';
import { theme } from '@/core/theme';

const { assigned, planned, started, completed } = BookingStatus;
const { pending, temporaryPending, toBePlanned, offered, inReview } = BookingStatus;

const waiting = '#D08A00';
const settled = '#2F9461';

const colors: Record<number, string> = {
  [pending]: waiting,
  [temporaryPending]: waiting,
  [toBePlanned]: waiting,
  [offered]: waiting,
  [inReview]: waiting,
  [assigned]: settled,
  [planned]: settled,
  [started]: theme.colors.primary,
  [completed]: theme.colors.iron,
};

/** The words say it all; the dot lets one find the odd ones out while scrolling. */
export const StatusText = ({ statusId, text }: { statusId: number; text: string }) =>
  text ? (
    <View style={styles.status}>
      <View style={[styles.dot, { backgroundColor: colors[statusId] ?? theme.colors.red }]} />
      <Text style={styles.text}>{text}</Text>
    </View>
  ) : null;

const styles = StyleSheet.create({
  status: { flexDirection: 'row', alignItems: 'baseline', gap: 6 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  text: { flexShrink: 1, color: theme.colors.dusky },
});

import { StyleSheet, View } from 'react-native';
import { Text } from '@/components';
import { theme } from '@/core/theme';

/** A time of day in large digits. */
export const TimeDigits = ({ time }: { time: string }) => (
  <View style={styles.row}>
    {[...time].map((sign, place) => (
      // oxlint-disable-next-line react/no-array-index-key
      <View key={place} style={sign !== ':' && styles.box}>
        <Text tag="h1" style={sign === ':' ? styles.colon : styles.digit}>
          {sign}
        </Text>
      </View>
    ))}
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 6 },
  box: {
    minWidth: 42,
    paddingVertical: 8,
    paddingHorizontal: 10,
    alignItems: 'center',
    borderWidth: 1,
    borderRadius: 8,
    borderColor: theme.borderColors.medium,
  },
  digit: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  colon: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
});

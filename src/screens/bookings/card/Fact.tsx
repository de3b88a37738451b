import { StyleSheet, View } from 'react-native';
import { Text, useLargeText } from '@/components';
import { theme } from '@/core/theme';

type Props = {
  label: string;
  value: string;
  /** What one looks for first. */
  isMain?: boolean;
  /** Stands at the right. */
  beside?: string;
};

export const Fact = ({ label, value, isMain, beside }: Props) => {
  const isLargeText = useLargeText();
  return (
    <View style={isLargeText ? styles.column : styles.row}>
      {!!value && (
        <Text style={styles.label}>
          {`${label}: `}
          <Text tag={isMain ? 'h3' : 'h4'} style={[styles.value, isMain && styles.main]}>
            {value}
          </Text>
        </Text>
      )}
      {!!beside && <Text style={[styles.value, !isLargeText && styles.beside]}>{beside}</Text>}
    </View>
  );
};

const styles = StyleSheet.create({
  column: { gap: 6 },
  row: {
    flexDirection: 'row',
    alignItems: 'baseline',
    justifyContent: 'space-between',
    columnGap: 12,
  },
  label: { flexShrink: 1, color: theme.textColor.dark },
  value: { color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  main: { fontFamily: theme.fonts.bold },
  beside: { flexShrink: 0, maxWidth: '45%', marginLeft: 'auto', textAlign: 'right' },
});

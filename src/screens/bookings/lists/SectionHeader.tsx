import { StyleSheet, View } from 'react-native';
import { Icon, PressArea, Text, column } from '@/components';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';

type Props = {
  title: string;
  /** Missing while nobody can say it. */
  count?: number;
  isOpen: boolean;
  onPress: () => void;
};

/** Names a part of a list, says how much is in it, and opens and closes it. */
export const SectionHeader = ({ title, count, isOpen, onPress }: Props) => (
  <View style={[styles.bar, isOpen && styles.open]}>
    <PressArea
      aria-expanded={isOpen}
      accessibilityLabel={count === undefined ? title : `${title}, ${count}`}
      onPress={onPress}
      style={styles.row}
    >
      <Text tag="h3" style={styles.title}>
        {title}
      </Text>
      {count !== undefined && (
        <View style={[styles.badge, count > 0 && styles.filled]}>
          <Text style={[styles.count, count > 0 && styles.light]}>{count}</Text>
        </View>
      )}
      <Icon
        name={isOpen ? 'chevron-up' : 'chevron-down'}
        size={moderateScale(20)}
        color={theme.colors.primary}
      />
    </PressArea>
  </View>
);

const styles = StyleSheet.create({
  bar: {
    borderBottomWidth: 1,
    borderColor: theme.colors.grey,
    backgroundColor: theme.colors.white,
  },
  open: { backgroundColor: theme.colors.lightBlue },
  // In line with the cards under it.
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    ...column,
    minHeight: 52,
    paddingVertical: 10,
    paddingHorizontal: 16,
    gap: 10,
  },
  title: { flex: 1, color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  badge: {
    minWidth: 28,
    paddingVertical: 3,
    paddingHorizontal: 8,
    alignItems: 'center',
    borderRadius: 14,
    backgroundColor: theme.colors.grey,
  },
  filled: { backgroundColor: theme.colors.primary },
  count: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  light: { color: theme.colors.white },
});

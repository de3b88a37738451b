import { StyleSheet, View, type HostInstance } from 'react-native';
import { theme } from '@/core/theme';
import { platform } from '@/platform/device';
import { centeredContent } from '../basics/centeredContent';
import { Icon } from '../basics/Icon';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';

type Props = {
  title: string;
  icon?: string;
  color?: string;
  /** Undefined while the number of entries is unknown. */
  count?: number;
  isOpen: boolean;
  /** Focuses the header when it appears: opening a section can move its header. */
  autoFocus?: boolean;
  onPress: () => void;
};

const focus = (view: HostInstance | null) => view?.focus();

export const SectionHeader = ({
  title,
  icon,
  color = theme.colors.dusky,
  count,
  isOpen,
  autoFocus,
  onPress,
}: Props) => (
  <View style={[styles.bar, isOpen && styles.open]}>
    <PressArea
      ref={autoFocus && platform === 'web' ? focus : undefined}
      aria-expanded={isOpen}
      accessibilityLabel={count === undefined ? title : `${title}, ${count}`}
      onPress={onPress}
      style={styles.row}
    >
      {icon && <Icon name={icon} size={22} color={theme.colors.primary} />}
      <Text tag="h3" style={[styles.title, { color }]}>
        {title}
      </Text>
      {count !== undefined && (
        <View style={[styles.badge, count > 0 && styles.filled]}>
          <Text style={[styles.count, count > 0 && styles.light]}>{count}</Text>
        </View>
      )}
      <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} size={20} color={theme.colors.primary} />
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
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    ...centeredContent,
    minHeight: 52,
    paddingVertical: 10,
    paddingHorizontal: 20,
    gap: 10,
  },
  title: { flex: 1, fontFamily: theme.fonts.bold },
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

/*
 * Draws one pressable dashboard heading: icon, title, number of entries, and a chevron or spinner
 * at the end. It keeps no state of its own. `rowsOf` works out the count and flags, and the parent
 * decides in `onPress` whether a press opens the section or another screen.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Icon, PressArea, Text } from '@/components';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Row } from './rows';

/**
 * `Extract` picks the heading variant out of the `Row` union, so the props follow any change to
 * that variant.
 */
type Props = { section: Extract<Row, { kind: 'section' }>; onPress: () => void };

export const SectionRow = ({ section, onPress }: Props) => {
  const { id, title, icon, count, isLoading, isOpen } = section;
  // Both 0 and undefined give false, so the icon is filled only when there are entries. The two
  // cases still differ further down, where undefined shows the offline icon and 0 is printed as a
  // number.
  const isWaiting = !!count;
  // The report heading opens another screen, so it announces no expanded state. The label uses
  // `??`, so a count of 0 is read out as 0 and only a missing count becomes the network error.
  return (
    <PressArea
      aria-expanded={id === 'report' ? undefined : isOpen}
      accessibilityLabel={`${get(title)}, ${count ?? get('NETWORK_ERROR')}`}
      onPress={onPress}
      style={[styles.row, isOpen && styles.open]}
    >
      <View style={[styles.icon, isWaiting && styles.waiting]}>
        <Icon
          name={icon}
          size={moderateScale(20)}
          color={isWaiting ? theme.colors.white : theme.colors.primary}
        />
      </View>
      <Text tag="h3" style={styles.title}>
        {get(title)}
      </Text>
      {count === undefined ? (
        <Icon
          name="cloud-offline-outline"
          size={moderateScale(22)}
          color={theme.textColor.danger}
        />
      ) : (
        <Text tag="h2" style={styles.count}>
          {count}
        </Text>
      )}
      <View style={styles.end}>
        {isLoading ? (
          <ActivityIndicator
            size="small"
            color={theme.colors.primary}
            aria-label={get('LOADING')}
          />
        ) : (
          <Icon
            name={isOpen ? 'chevron-up' : 'chevron-down'}
            size={moderateScale(20)}
            color={theme.colors.iron}
          />
        )}
      </View>
    </PressArea>
  );
};

/**
 * `end` has a fixed width, so the title and count don't move when the chevron and the spinner
 * replace each other.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 68,
    marginHorizontal: 12,
    marginVertical: 5,
    paddingVertical: 12,
    paddingHorizontal: 14,
    gap: 12,
    borderWidth: 1,
    borderRadius: 14,
    borderColor: theme.colors.grey,
    backgroundColor: theme.colors.white,
  },
  open: { borderColor: theme.colors.primary, backgroundColor: theme.colors.lightPrimary },
  icon: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 20,
    backgroundColor: theme.colors.lightPrimary,
  },
  waiting: { backgroundColor: theme.colors.primary },
  title: { flex: 1, color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  count: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
  end: { width: 24, alignItems: 'center' },
});

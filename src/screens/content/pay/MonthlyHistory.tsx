/*
 * Draws a fixed list of twelve months, each with a badge and an arrow, below a heading with a
 * year. It takes no props, keeps no state and reads nothing from the store, and neither the arrows
 * nor the rows react to presses.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { centeredContent, Icon, SceneFrame, Text } from '@/components';
import { theme } from '@/core/theme';

/**
 * The names are shown as they are and also serve as React keys, so they must differ from each
 * other. The test expects one badge for each entry.
 */
const months = [
  'January',
  'Febraury',
  'March',
  'April',
  'May',
  'June',
  'July',
  'August',
  'September',
  'October',
  'November',
  'December',
];

/** A draft of a yearly overview, with sample figures. No part of the app opens this scene. */
export function MonthlyHistory() {
  return (
    <SceneFrame showHeaderBar={false}>
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.page}>
        <View style={styles.header}>
          <Text tag="h2" style={styles.year}>
            2018
          </Text>
          <Icon name="arrow-forward" size={22} color={theme.colors.primary} />
        </View>
        {months.map((month) => (
          <View key={month} accessible style={styles.row}>
            <Text style={styles.month}>{month}</Text>
            <Text style={styles.badge}>21</Text>
            <Icon name="chevron-forward" size={18} color={theme.colors.iron} />
          </View>
        ))}
      </ScrollView>
    </SceneFrame>
  );
}

const { colors, fonts, borderColors } = theme;

/**
 * `overflow: 'hidden'` on the badge makes iOS clip the background of a `Text` to its rounded
 * corners.
 */
const styles = StyleSheet.create({
  page: { ...centeredContent, paddingBottom: 24 },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: 60,
    gap: 10,
  },
  year: { color: colors.dusky, fontFamily: fonts.bold },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 52,
    paddingHorizontal: 16,
    gap: 10,
    borderBottomWidth: 1,
    borderColor: borderColors.light,
  },
  month: { flex: 1, color: colors.dusky },
  badge: {
    minWidth: 28,
    paddingHorizontal: 6,
    paddingVertical: 4,
    borderRadius: 14,
    overflow: 'hidden',
    textAlign: 'center',
    color: colors.white,
    backgroundColor: colors.darkBlue,
  },
});

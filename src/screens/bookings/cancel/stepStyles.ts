import { StyleSheet } from 'react-native';
import { theme } from '@/core/theme';

/** What the steps of a cancellation have in common. */
export const stepStyles = StyleSheet.create({
  step: { paddingTop: 14, paddingHorizontal: 20, paddingBottom: 24, gap: 16 },
  title: { textAlign: 'center', color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  text: { textAlign: 'center', color: theme.colors.ash },
  buttons: { gap: 10 },
  sideBySide: { flexDirection: 'row', alignItems: 'stretch', gap: 10 },
  divider: { height: 1, backgroundColor: theme.colors.grey },
});

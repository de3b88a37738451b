import { StyleSheet } from 'react-native';
import { theme } from '@/core/theme';

/** A box that is pressed to change what stands in it, under its label. */
export const fieldStyles = StyleSheet.create({
  field: { gap: 5 },
  label: { color: '#4a5563', fontFamily: theme.fonts.medium },
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 50,
    paddingHorizontal: 14,
    paddingVertical: 8,
    gap: 10,
    borderWidth: 1,
    borderColor: theme.colors.gray,
    borderRadius: 10,
    backgroundColor: theme.colors.white,
  },
  value: { flex: 1, color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  hint: { color: theme.colors.darkGray },
  input: {
    minHeight: 50,
    paddingHorizontal: 14,
    borderRadius: 10,
    color: theme.colors.dusky,
    backgroundColor: theme.colors.white,
  },
});

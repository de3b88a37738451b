import { StyleSheet } from 'react-native';
import { theme } from '@/core/theme';

/** What all cards have in common. */
export const cardStyles = StyleSheet.create({
  card: {
    marginHorizontal: 12,
    marginVertical: 7,
    overflow: 'hidden',
    borderRadius: 14,
    backgroundColor: theme.colors.lightGrey,
  },
  header: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    paddingTop: 14,
    paddingHorizontal: 14,
    gap: 8,
  },
  number: { color: theme.textColor.primary, fontFamily: theme.fonts.bold },
  when: { flexShrink: 0, color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  facts: { paddingVertical: 12, paddingHorizontal: 14, gap: 6 },
  footer: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    marginHorizontal: 14,
    paddingVertical: 10,
    gap: 10,
    borderTopWidth: 1,
    borderColor: theme.colors.grey,
  },
  type: {
    flexGrow: 1,
    flexShrink: 1,
    color: theme.colors.dusky,
    fontFamily: theme.fonts.medium,
  },
});

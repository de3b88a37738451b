import { StyleSheet } from 'react-native';
import { theme } from '@/core/theme';

/** Where buttons stand: under the whole booking, or under the facts that they belong to. */
export const buttonRoom = StyleSheet.create({
  under: {
    paddingTop: 10,
    paddingHorizontal: 12,
    paddingBottom: 12,
    gap: 8,
    borderTopWidth: 1,
    borderColor: theme.colors.grey,
  },
  inside: { padding: 8, gap: 8 },
});

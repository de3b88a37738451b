/*
 * Draws the translated announcement tag as a rounded pill.
 */
import { StyleSheet } from 'react-native';
import { Text } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

export const AnnouncementLabel = () => (
  <Text tag="h5" style={styles.label}>
    {get('ANNOUNCEMENT')}
  </Text>
);

const { colors, fonts } = theme;

/**
 * Read only at render time, after the module has been evaluated, so it can stand below the
 * component.
 */
const styles = StyleSheet.create({
  label: {
    paddingHorizontal: 14,
    paddingVertical: 4,
    borderRadius: 14,
    overflow: 'hidden',
    color: colors.primary,
    backgroundColor: colors.lightPrimary,
    fontFamily: fonts.medium,
  },
});

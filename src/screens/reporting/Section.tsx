/*
 * Draws a grey, rounded card that stacks a heading and its children with an even gap. The heading
 * carries the `heading` role, so screen readers can present it as one.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components';
import { theme } from '@/core/theme';

/** A part of a report under its heading. */
export const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <View style={styles.section}>
    <Text tag="h3" role="heading" style={styles.title}>
      {title}
    </Text>
    {children}
  </View>
);

const styles = StyleSheet.create({
  section: { gap: 10, padding: 14, borderRadius: 14, backgroundColor: theme.colors.lightGrey },
  title: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
});

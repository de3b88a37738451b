import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { theme } from '@/core/theme';
import { Text } from '../basics/Text';

type Props = {
  label: string;
  /** The value for screen readers, if it differs from the visible text. */
  spoken?: string;
  color?: string;
  children?: ReactNode;
};

/** A labelled value, such as "Language: Arabic". */
export const Fact = ({ label, spoken, color = theme.colors.dusky, children }: Props) => (
  <Text accessibilityLabel={spoken && `${label}${spoken}`} style={styles.label}>
    {`${label}: `}
    <Text style={[styles.value, { color }]}>{children}</Text>
  </Text>
);

const styles = StyleSheet.create({
  label: { color: theme.textColor.dark },
  value: { fontFamily: theme.fonts.medium },
});

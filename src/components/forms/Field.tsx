import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Text } from '../basics/Text';

type FieldProps = {
  /** Missing where a heading names it already. */
  title?: string;
  isRequired?: boolean;
  isMissing?: boolean;
  /** Says that it is missing in words of its own. */
  missingText?: string;
  children: ReactNode;
};

/** A field to fill in, under its name, and above what is wrong with it. `fieldStyles` draw its box. */
export const Field = ({
  title,
  isRequired,
  isMissing,
  missingText = get('STILL_MISSING'),
  children,
}: FieldProps) => (
  <View style={styles.field}>
    {title && (
      <Text style={styles.title}>
        {title}
        {isRequired && <Text style={styles.star}>{' *'}</Text>}
      </Text>
    )}
    {children}
    {isMissing && (
      <Text role="alert" style={styles.missing}>
        {missingText}
      </Text>
    )}
  </View>
);

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  field: { gap: 4 },
  title: { color: colors.darkGray, fontFamily: fonts.medium },
  star: { color: colors.red, fontFamily: fonts.bold },
  missing: { color: colors.red, fontFamily: fonts.medium },
});

const frame = {
  minHeight: 50,
  borderWidth: 1,
  borderColor: colors.gray,
  borderRadius: 10,
  backgroundColor: colors.white,
} as const;

export const fieldStyles = StyleSheet.create({
  /** What is typed in. */
  box: { ...frame, color: colors.dusky },
  /** What is pressed to choose what stands in it, with an icon at its side. */
  pressed: {
    ...frame,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 14,
    paddingVertical: 8,
    gap: 10,
  },
  /** Around a control that has a height of its own. */
  around: { justifyContent: 'center', marginBottom: 0, paddingVertical: 2 },
  text: { paddingHorizontal: 14 },
  value: { flex: 1, color: colors.dusky, fontFamily: fonts.bold },
  hint: { color: colors.darkGray },
  wrong: { borderColor: colors.red },
});

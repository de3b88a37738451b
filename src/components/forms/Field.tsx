import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { theme, type HeadingTag } from '@/core/theme';
import { get } from '@/i18n';
import { Text } from '../basics/Text';
import { fieldStyles } from './fieldStyles';
import { RequiredContext } from './required';

export type FieldProps = {
  /** The title above the input. Leave it out if a heading already names the field. */
  title?: string;
  isRequired?: boolean;
  isMissing?: boolean;
  /** Replaces the default message of a missing field. */
  missingText?: string;
  hint?: string | null;
  children: ReactNode;
};

/** The title and messages around an input. The input itself gets its box from `fieldStyles`. */
export const Field = ({
  title,
  isRequired,
  isMissing,
  missingText = get('STILL_MISSING'),
  hint,
  children,
}: FieldProps) => (
  <View style={styles.field}>
    {title && (
      <Text style={styles.title}>
        {title}
        {isRequired && <RequiredMark />}
      </Text>
    )}
    <RequiredContext value={!!isRequired}>{children}</RequiredContext>
    {!!hint && <Text style={fieldStyles.hint}>{hint}</Text>}
    {isMissing && (
      <Text role="alert" style={styles.missing}>
        {missingText}
      </Text>
    )}
  </View>
);

/** Pass the `tag` of the title, so that the asterisk has the same size. */
export const RequiredMark = ({ tag }: { tag?: HeadingTag }) => (
  <Text tag={tag} style={styles.star}>
    {/* The no-break space keeps the asterisk on the line of the title. */}
    {'\u00a0*'}
  </Text>
);

const { colors, fonts, textColor } = theme;

const styles = StyleSheet.create({
  field: { gap: 4 },
  title: { color: colors.darkGray, fontFamily: fonts.medium },
  star: { color: textColor.danger, fontFamily: fonts.bold },
  missing: { color: textColor.danger, fontFamily: fonts.medium },
});

import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { theme, type HeadingTag } from '@/core/theme';
import { get } from '@/i18n';
import { Icon } from '../basics/Icon';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';
import { RequiredContext } from './required';
import { TextInput } from './TextInput';

type FieldProps = {
  /** Missing where a heading names it already. */
  title?: string;
  isRequired?: boolean;
  isMissing?: boolean;
  /** Says that it is missing in words of its own. */
  missingText?: string;
  /** What else there is to know of it. */
  hint?: string | null;
  children: ReactNode;
};

/** A field to fill in, under its name, and above what is wrong with it. `fieldStyles` draw its box. */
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

type TextFieldProps = Omit<FieldProps, 'children'> &
  Omit<ComponentProps<typeof TextInput>, 'label' | 'type' | 'required' | 'errorMessage'> & {
    /** Names it to screen readers, and is written in it while it is empty and has no `placeholderText`. */
    label?: string;
    /** Something else than missing is wrong with it. */
    isWrong?: boolean;
  };

/** A field to type in. */
export const TextField = ({
  title,
  label = title ?? '',
  isRequired,
  isMissing = false,
  missingText,
  hint,
  isWrong = isMissing,
  inputStyle,
  ...input
}: TextFieldProps) => (
  <Field {...{ title, isRequired, isMissing, missingText, hint }}>
    <TextInput
      type="placeholder"
      label={label}
      backgroundColor="transparent"
      // Without a title it names the field. An example in red would look like a wrong entry.
      placeholderTextColor={isWrong && !title ? 'danger' : 'gray'}
      customStyle={styles.typed}
      inputStyle={[fieldStyles.box, fieldStyles.text, inputStyle, isWrong && fieldStyles.wrong]}
      {...({ 'aria-invalid': isWrong } as object)}
      {...input}
    />
  </Field>
);

type ChoiceFieldProps = Omit<FieldProps, 'children'> & {
  value?: string | null;
  /** Stands in it while nothing is chosen; without a title it names the field. */
  placeholder?: string;
  onPress: () => void;
};

/** A field that opens a list to choose from. Among rows, it is a `Row`. */
export const ChoiceField = ({ value, placeholder, onPress, ...field }: ChoiceFieldProps) => {
  const { title = placeholder, isRequired, isMissing } = field;
  return (
    <Field {...field}>
      <PressArea
        accessibilityLabel={[title, value].filter(Boolean).join(', ')}
        accessibilityHint={isRequired ? get('REQUIRED') : undefined}
        onPress={onPress}
        style={[fieldStyles.pressed, isMissing && fieldStyles.wrong]}
      >
        <Text style={[fieldStyles.value, !value && styles.none]}>
          {value || placeholder}
          {isRequired && !field.title && <RequiredMark />}
        </Text>
        <Icon name="chevron-down" size={18} color={colors.iron} />
      </PressArea>
    </Field>
  );
};

/** Stands in the name of a field, in its size, and never alone on a line. */
export const RequiredMark = ({ tag }: { tag?: HeadingTag }) => (
  <Text tag={tag} style={styles.star}>
    {'\u00a0*'}
  </Text>
);

const { colors, fonts, textColor } = theme;

const styles = StyleSheet.create({
  field: { gap: 4 },
  title: { color: colors.darkGray, fontFamily: fonts.medium },
  star: { color: textColor.danger, fontFamily: fonts.bold },
  missing: { color: textColor.danger, fontFamily: fonts.medium },
  typed: { marginTop: 0 },
  none: { color: colors.darkGray, fontFamily: fonts.regular },
});

/** As far in as what is typed in a field that makes entries. */
const SIDE = 15;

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
    paddingHorizontal: SIDE,
    paddingVertical: 8,
    gap: 10,
  },
  /** Around a control that has a height of its own. */
  around: { justifyContent: 'center', marginBottom: 0, paddingVertical: 2 },
  text: { paddingHorizontal: SIDE },
  value: { flex: 1, color: colors.dusky, fontFamily: fonts.bold },
  hint: { color: colors.darkGray },
  wrong: { borderColor: colors.red },
  /** Where what is typed into has no frame of its own. */
  focused: {
    borderColor: colors.primary,
    outlineStyle: 'solid',
    outlineWidth: 1,
    outlineColor: colors.primary,
  },
});

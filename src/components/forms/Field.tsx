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
  /** The title above the input. Leave it out if a heading already names the field. */
  title?: string;
  isRequired?: boolean;
  isMissing?: boolean;
  /** Replaces the default message about a missing value. */
  missingText?: string;
  /** Help text under the input. */
  hint?: string | null;
  children: ReactNode;
};

/** The title of an input and the messages under it. The input gets its box from `fieldStyles`. */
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
    /**
     * The name for screen readers. Also shown as the placeholder if there is no `placeholderText`.
     */
    label?: string;
    /** Whether the value is invalid, for any reason but being empty. */
    isWrong?: boolean;
  };

/** A text field with its title and messages. */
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
      // Without a title, the placeholder is the name of the field: mark that in red. A placeholder
      // with an example stays grey, or it would look like an invalid entry.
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
  /** Shown until something is chosen. Without a title, it is also the name of the field. */
  placeholder?: string;
  onPress: () => void;
};

/** A field that opens a list of choices. In a list of rows, use `Row` instead. */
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

/**
 * The asterisk in the title of a required field. It has the size of the title, and never wraps to a
 * line of its own.
 */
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

/** The horizontal padding of the text, the same as in `AutocompleteTags`. */
const SIDE = 15;

const frame = {
  minHeight: 50,
  borderWidth: 1,
  borderColor: colors.gray,
  borderRadius: 10,
  backgroundColor: colors.white,
} as const;

export const fieldStyles = StyleSheet.create({
  /** The box of a text input. */
  box: { ...frame, color: colors.dusky },
  /** The box of a field that opens a picker, with an icon. */
  pressed: {
    ...frame,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: SIDE,
    paddingVertical: 8,
    gap: 10,
  },
  /** Add this to `box` if the control inside has a height of its own. */
  around: { justifyContent: 'center', marginBottom: 0, paddingVertical: 2 },
  text: { paddingHorizontal: SIDE },
  value: { flex: 1, color: colors.dusky, fontFamily: fonts.bold },
  hint: { color: colors.darkGray },
  wrong: { borderColor: colors.red },
  /** The focus ring for inputs without a border of their own. */
  focused: {
    borderColor: colors.primary,
    outlineStyle: 'solid',
    outlineWidth: 1,
    outlineColor: colors.primary,
  },
});

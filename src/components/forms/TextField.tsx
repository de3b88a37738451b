import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { Field, type FieldProps } from './Field';
import { fieldStyles } from './fieldStyles';
import { TextInput } from './TextInput';

export type TextFieldProps = Omit<FieldProps, 'children'> &
  Omit<ComponentProps<typeof TextInput>, 'label' | 'type' | 'required' | 'errorMessage'> & {
    /** The name for screen readers. Also the placeholder if there is no `placeholderText`. */
    label?: string;
    isWrong?: boolean;
  };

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
      // If the input is missing or wrong, a placeholder that names the field turns red. A
      // placeholder with an example stays grey, or it would look like an invalid entry.
      placeholderTextColor={isWrong && !title ? 'danger' : 'gray'}
      customStyle={styles.input}
      inputStyle={[fieldStyles.box, fieldStyles.text, inputStyle, isWrong && fieldStyles.wrong]}
      {...({ 'aria-invalid': isWrong } as object)}
      {...input}
    />
  </Field>
);

const styles = StyleSheet.create({ input: { marginTop: 0 } });

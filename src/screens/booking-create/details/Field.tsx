/*
 * Frames an input with its title, a star if it is required and an alert while it is missing.
 * `Field` draws that frame around whatever it is given, while `TypedField` puts a text input in
 * it, reads the text from the form and writes each change back. The box and its red border are
 * exported, so that other kinds of input can look the same.
 */
import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text, TextInput } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useField } from '../parts/formRecord';
import { useIsMissing, type DetailFields, type DetailsForm } from './form';

type FieldProps = {
  title: string;
  isRequired?: boolean;
  isMissing?: boolean;
  children: ReactNode;
};

/** A field to type in, under its name, and above what is wrong with it. */
export const Field = ({ title, isRequired, isMissing, children }: FieldProps) => (
  <View style={styles.field}>
    <Text style={styles.title}>
      {title}
      {isRequired && <Text style={styles.star}>{' *'}</Text>}
    </Text>
    {children}
    {isMissing && (
      <Text role="alert" style={styles.missing}>
        {get('STILL_MISSING')}
      </Text>
    )}
  </View>
);

/**
 * Maps each key to its own name if it holds a string and to `never` otherwise, so that indexing
 * leaves a union of the text fields: `fax` and `city` are in it, `emails` is not.
 */
type TextField = {
  [Name in keyof DetailFields]: DetailFields[Name] extends string ? Name : never;
}[keyof DetailFields];

/**
 * The omitted props are those that `TypedField` sets itself. The rest is spread last on the input,
 * so a caller's `inputStyle` replaces the box and the red border instead of adding to them.
 */
type Props<Fields extends DetailFields> = Omit<
  ComponentProps<typeof TextInput>,
  'label' | 'value' | 'onChangeText' | 'required'
> & {
  form: DetailsForm<Fields>;
  field: TextField | (string & keyof Fields);
  title: string;
  isRequired?: boolean;
  /** Names the field to whom it is refused, where the booking is bound. */
  lockedAs?: string;
};

/** A text, which redraws nothing else while it is typed. */
export function TypedField<Fields extends DetailFields>({
  form,
  field,
  title,
  isRequired,
  lockedAs,
  ...input
}: Props<Fields>) {
  const text = useField(form, (fields) => fields[field as TextField]);
  const isMissing = useIsMissing(form, field);
  return (
    <Field title={title} isRequired={isRequired} isMissing={isMissing}>
      <TextInput
        type="placeholder"
        label={title}
        value={text}
        onChangeText={(next) => {
          // Without `lockedAs` the form isn't asked and the text is stored at once. With it, a
          // refusal leaves the form as it was.
          if (!lockedAs || !form.refuses(lockedAs))
            form.set({ [field]: next } as Partial<DetailFields> as Partial<Fields>);
        }}
        backgroundColor="transparent"
        inputStyle={[fieldStyles.box, styles.text, isMissing && fieldStyles.wrong]}
        {...input}
      />
    </Field>
  );
}

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  field: { gap: 4 },
  title: { color: colors.darkGray, fontFamily: fonts.medium },
  // As far in as what is typed in the fields that make entries.
  text: { paddingHorizontal: 15 },
  star: { color: colors.red, fontFamily: fonts.bold },
  missing: { color: colors.red, fontFamily: fonts.medium },
});

/**
 * `wrong` holds nothing but the border colour and has to follow `box` in a style array, where the
 * later entry wins.
 */
export const fieldStyles = StyleSheet.create({
  box: {
    minHeight: 50,
    borderWidth: 1,
    borderColor: colors.gray,
    borderRadius: 10,
    color: colors.dusky,
    backgroundColor: colors.white,
  },
  wrong: { borderColor: colors.red },
});

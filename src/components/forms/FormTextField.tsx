import { useField, useIsMissing, type Form } from './form';
import { TextField, type TextFieldProps } from './TextField';

type TextFieldNames<Fields> = {
  [Name in keyof Fields]: Fields[Name] extends string | null ? Name : never;
}[keyof Fields] &
  string;

type Props<Fields extends object> = Omit<TextFieldProps, 'value' | 'isMissing'> & {
  form: Form<Fields>;
  field: TextFieldNames<Fields>;
  /** The title for the warning that appears if the user types while the field is locked. */
  lockedAs?: string;
  /** Whether the return key submits the form. */
  isLast?: boolean;
};

/** A text field of a form. Typing re-renders only this field. */
export function FormTextField<Fields extends object>({
  form,
  field,
  lockedAs,
  isWrong,
  isLast,
  ...input
}: Props<Fields>) {
  const text = useField(form, (fields) => fields[field] as string | null);
  const isMissing = useIsMissing(form, field);
  return (
    <TextField
      isMissing={isMissing}
      isWrong={isMissing || isWrong}
      value={text}
      onChangeText={(next) => {
        if (!lockedAs || !form.warnIfLocked(lockedAs))
          form.set({ [field]: next } as Partial<Record<string, string>> as Partial<Fields>);
      }}
      {...(isLast && { returnKeyType: 'go', onSubmitEditing: form.submit })}
      {...input}
    />
  );
}

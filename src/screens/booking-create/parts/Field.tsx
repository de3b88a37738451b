import { useEffect, useMemo, useRef, type ComponentProps } from 'react';
import {
  AutocompleteTags,
  Field,
  fieldStyles,
  TextField,
  useField,
  useIsMissing,
  type TagFieldHandle,
} from '@/components';
import { useStore } from '@/store/kit/useStore';
import {
  enteredAs,
  entryName,
  type EntryFieldName,
  type OrderFields,
  type OrderForm,
} from './order';

type TextField = {
  [Name in keyof OrderFields]: OrderFields[Name] extends string ? Name : never;
}[keyof OrderFields];

type TypedProps<Fields extends OrderFields> = Omit<
  ComponentProps<typeof TextField>,
  'value' | 'onChangeText' | 'isMissing'
> & {
  form: OrderForm<Fields>;
  field: TextField | (string & keyof Fields);
  title: string;
  /** Names the field to whom it is refused, where the booking is bound. */
  lockedAs?: string;
};

/** A text, which redraws nothing else while it is typed. */
export function TypedField<Fields extends OrderFields>({
  form,
  field,
  title,
  lockedAs,
  isWrong,
  ...input
}: TypedProps<Fields>) {
  const text = useField(form, (fields) => fields[field as TextField]);
  const isMissing = useIsMissing(form, field);
  return (
    <TextField
      title={title}
      isMissing={isMissing}
      isWrong={isMissing || isWrong}
      value={text}
      onChangeText={(next) => {
        if (!lockedAs || !form.refuses(lockedAs))
          form.set({ [field]: next } as Partial<OrderFields> as Partial<Fields>);
      }}
      {...input}
    />
  );
}

type EntryProps = {
  form: OrderForm;
  field: EntryFieldName;
  title: string;
  placeholder?: string;
  isRequired?: boolean;
};

type Entry = Record<string, string>;

/** Recipients, names and references, which the field suggests as they were entered before. */
export function EntryField({ form, field, title, placeholder = title, isRequired }: EntryProps) {
  const name = entryName[field];
  const entries = useField(form, (fields) => fields[field]) as Entry[];
  const isMissing = useIsMissing(form, field);
  const earlier = useStore(({ bookings }) => bookings.emailsConfirmation);
  const suggestions = useMemo(
    () =>
      [...new Set(enteredAs(name, [...form.fills, ...earlier]))].map((text) => ({ [name]: text })),
    [form, earlier, name],
  );
  const isMultiple = field === 'emails';
  // Only the recipients are bound with the booking.
  const isLocked = isMultiple && form.isLocked();
  const set = (next: Entry[]) => {
    if (!isMultiple || !form.refuses('EMAIL')) form.set({ [field]: next });
  };

  const handle = useRef<TagFieldHandle>(undefined);
  useEffect(() => {
    const { typedIn } = form;
    const own = { finish: () => handle.current?.finish() ?? true };
    typedIn.add(own);
    return () => void typedIn.delete(own);
  }, [form]);

  return (
    <Field title={title} isRequired={isRequired} isMissing={isMissing}>
      <AutocompleteTags
        onRef={(own) => void (handle.current = own)}
        name={name}
        stateName={field}
        isMultiple={isMultiple}
        // A reference may be as short as "4B".
        shortest={1}
        placeholder={placeholder}
        tags={entries}
        suggestions={suggestions}
        labelExtractor={(entry) => entry[name]}
        onChangeTags={set}
        onAddNewTag={(text) => {
          const others = isMultiple ? entries.filter((entry) => entry[name] !== text) : [];
          set([...others, { [name]: text }]);
        }}
        isDisabed={isLocked}
        showWarningModal={() => form.refuses('EMAIL')}
        inputProps={{ autoCapitalize: 'none', autoCorrect: false, 'aria-label': title }}
        customStyle={[fieldStyles.box, fieldStyles.around, isMissing && fieldStyles.wrong]}
      />
    </Field>
  );
}

import { useEffect, useMemo, useRef } from 'react';
import {
  AutocompleteTags,
  Field,
  fieldStyles,
  useField,
  useIsMissing,
  type TagFieldHandle,
} from '@/components';
import { useStore } from '@/store/kit/useStore';
import { earlierEntries, entryName, type EntryFieldName, type OrderForm } from './order';

type EntryProps = {
  form: OrderForm;
  field: EntryFieldName;
  title: string;
  placeholder?: string;
  isRequired?: boolean;
};

type Entry = Record<string, string>;

/** A field for recipients, names or references. It suggests what was entered in earlier orders. */
export function EntryField({ form, field, title, placeholder = title, isRequired }: EntryProps) {
  const name = entryName[field];
  const entries = useField(form, (fields) => fields[field]) as Entry[];
  const isMissing = useIsMissing(form, field);
  const earlier = useStore(({ bookings }) => bookings.emailsConfirmation);
  const suggestions = useMemo(
    () =>
      [...new Set(earlierEntries(name, [...form.fills, ...earlier]))].map((text) => ({
        [name]: text,
      })),
    [form, earlier, name],
  );
  const isMultiple = field === 'emails';
  // In a locked form, e-mail recipients can't be changed at all. The other fields allow removing
  // entries, but not adding any.
  const isLocked = isMultiple && form.isLocked();
  const setEntries = (next: Entry[]) => {
    if (!isMultiple || !form.warnIfLocked('EMAIL')) form.set({ [field]: next });
  };

  const handle = useRef<TagFieldHandle>(undefined);
  useEffect(() => {
    const { pendingInputs } = form;
    const own = { finish: () => handle.current?.finish() ?? true };
    pendingInputs.add(own);
    return () => void pendingInputs.delete(own);
  }, [form]);

  return (
    <Field title={title} isRequired={isRequired} isMissing={isMissing}>
      <AutocompleteTags
        onRef={(own) => void (handle.current = own)}
        name={name}
        stateName={field}
        isMultiple={isMultiple}
        // The minimum length of an entry: some references are very short.
        shortest={1}
        placeholder={placeholder}
        tags={entries}
        suggestions={suggestions}
        labelExtractor={(entry) => entry[name]}
        onChangeTags={setEntries}
        onAddNewTag={(text) => {
          if (form.warnIfLocked('EMAIL')) return;
          const others = isMultiple ? entries.filter((entry) => entry[name] !== text) : [];
          setEntries([...others, { [name]: text }]);
        }}
        isDisabed={isLocked}
        showWarningModal={() => form.warnIfLocked('EMAIL')}
        inputProps={{ autoCapitalize: 'none', autoCorrect: false, 'aria-label': title }}
        customStyle={[fieldStyles.box, fieldStyles.around, isMissing && fieldStyles.wrong]}
      />
    </Field>
  );
}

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
import { earlierEntries, serverNames, type EntryFieldName } from './entries';
import type { OrderForm } from './order';

type Props = {
  form: OrderForm;
  field: EntryFieldName;
  title: string;
  placeholder?: string;
  isRequired?: boolean;
};

type Entry = Record<string, string>;

/** A field for recipients, names or references. It suggests what was entered in earlier orders. */
export function EntryField({ form, field, title, placeholder = title, isRequired }: Props) {
  const name = serverNames[field];
  const entries = useField(form, (fields) => fields[field]) as Entry[];
  const isMissing = useIsMissing(form, field);
  const earlierOrders = useStore(({ bookings }) => bookings.emailsConfirmation);
  const suggestions = useMemo(() => {
    const texts = new Set(earlierEntries(name, [...form.fills, ...earlierOrders]));
    return [...texts].map((text) => ({ [name]: text }));
  }, [form, earlierOrders, name]);

  // A locked form still allows removing a name or reference, but not adding one. The e-mail
  // recipients can't be changed at all.
  const isMultiple = field === 'emails';
  const setEntries = (next: Entry[]) => {
    if (!isMultiple || !form.warnIfLocked('EMAIL')) form.set({ [field]: next });
  };
  const addEntry = (text: string) => {
    if (form.warnIfLocked('EMAIL')) return;
    const others = isMultiple ? entries.filter((entry) => entry[name] !== text) : [];
    form.set({ [field]: [...others, { [name]: text }] });
  };

  const input = useRef<TagFieldHandle>(undefined);
  useEffect(() => {
    const { pendingInputs } = form;
    const pendingInput = { finish: () => input.current?.finish() ?? true };
    pendingInputs.add(pendingInput);
    return () => void pendingInputs.delete(pendingInput);
  }, [form]);

  return (
    <Field title={title} isRequired={isRequired} isMissing={isMissing}>
      <AutocompleteTags
        onRef={(handle) => void (input.current = handle)}
        name={name}
        isMultiple={isMultiple}
        minLength={1}
        placeholder={placeholder}
        tags={entries}
        suggestions={suggestions}
        labelExtractor={(entry) => entry[name]}
        onChangeTags={setEntries}
        onAddNewTag={addEntry}
        isDisabed={isMultiple && form.isLocked()}
        showWarningModal={() => form.warnIfLocked('EMAIL')}
        inputProps={{ autoCapitalize: 'none', autoCorrect: false, 'aria-label': title }}
        customStyle={[fieldStyles.box, fieldStyles.around, isMissing && fieldStyles.wrong]}
      />
    </Field>
  );
}

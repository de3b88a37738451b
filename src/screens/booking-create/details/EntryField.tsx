/*
 * Draws a form field whose value is a list of tags and keeps that list in the form. The tags come
 * from the form through `useField`, and changes go back through `set`. While it is mounted, the
 * field also keeps a `finish` callback in `form.typedIn`, through which text still being typed can
 * be completed.
 */
import { useEffect, useMemo, useRef } from 'react';
import { AutocompleteTags, type TagFieldHandle } from '@/components';
import type { ConfirmationFill } from '@/store/bookings/records';
import { useStore } from '@/store/kit/useStore';
import { useField } from '../parts/formRecord';
import { Field, fieldStyles } from './Field';
import { nameOf, useIsMissing, type DetailsForm, type TagField } from './form';

type Props = {
  form: DetailsForm;
  field: TagField;
  title: string;
  placeholder?: string;
  isRequired?: boolean;
};

type Entry = Record<string, string>;

/** What was entered earlier, each once. */
const suggestionsOf = (fills: ConfirmationFill[], name: keyof ConfirmationFill): Entry[] =>
  [...new Set(fills.flatMap((fill) => fill[name]?.trim() || []))].map((text) => ({ [name]: text }));

/** Recipients, names and references, which the field suggests as they were entered before. */
export function EntryField({ form, field, title, placeholder = title, isRequired }: Props) {
  const name = nameOf[field];
  const entries = useField(form, (fields) => fields[field]) as Entry[];
  const isMissing = useIsMissing(form, field);
  const earlier = useStore(({ bookings }) => bookings.emailsConfirmation);
  // Texts are compared trimmed, so "4B" and " 4B" give one suggestion, and blank ones flatten away
  // to nothing. The memo goes by `form` itself: fills changed inside the same form don't refresh
  // it by themselves.
  const suggestions = useMemo(
    () => suggestionsOf([...form.fills, ...earlier], name),
    [form, earlier, name],
  );
  const isMultiple = field === 'emails';
  // Only the recipients are bound with the booking.
  const isLocked = isMultiple && form.isLocked();
  // For the other fields `refuses` isn't even called, so they can be changed on a bound booking.
  const set = (next: Entry[]) => {
    if (!isMultiple || !form.refuses('EMAIL')) form.set({ [field]: next });
  };

  const handle = useRef<TagFieldHandle>(undefined);
  useEffect(() => {
    const { typedIn } = form;
    // The handle is looked up at the time of the call, and without one the answer is true. The
    // cleanup deletes this very object, so the entries of other fields stay.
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
          // A recipient entered twice moves to the end: with a and b there, adding a gives b, a. A
          // field for one entry starts from an empty list, so the new text replaces the old.
          const others = isMultiple ? entries.filter((entry) => entry[name] !== text) : [];
          set([...others, { [name]: text }]);
        }}
        isDisabed={isLocked}
        showWarningModal={() => form.refuses('EMAIL')}
        inputProps={{ autoCapitalize: 'none', autoCorrect: false, 'aria-label': title }}
        customStyle={[fieldStyles.box, { marginBottom: 0 }, isMissing && fieldStyles.wrong]}
      />
    </Field>
  );
}

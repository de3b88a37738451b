import { useSyncExternalStore } from 'react';

/** What a form holds, beside the screen: it outlives whatever draws it, and each field is drawn alone. */
export type FormRecord<Fields extends object> = {
  get(): Fields;
  set(changes: Partial<Fields>): void;
  subscribe(hear: () => void): () => void;
};

export const createForm = <Fields extends object>(start: Fields): FormRecord<Fields> => {
  let fields = start;
  const listeners = new Set<() => void>();
  return {
    get: () => fields,
    set(changes) {
      fields = { ...fields, ...changes };
      for (const hear of listeners) hear();
    },
    subscribe(hear) {
      listeners.add(hear);
      return () => void listeners.delete(hear);
    },
  };
};

/**
 * One value of a form. What uses it is drawn anew only when that value changes, so that `select` gives
 * what the form holds, or a text, a number or a flag made of it; never a new list or record.
 */
export const useField = <Fields extends object, Value>(
  form: FormRecord<Fields>,
  select: (fields: Fields) => Value,
): Value => useSyncExternalStore(form.subscribe, () => select(form.get()));

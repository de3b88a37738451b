import { useSyncExternalStore } from 'react';
import type { ConfirmationFill } from '@/store/bookings/records';
import type { TagFieldHandle } from './AutocompleteTags';

/**
 * A form is one record beside the screen: it outlives whatever draws it, and each of its fields is
 * drawn alone. Its rules say what it needs and what can't be changed any more.
 */
export type Form<Fields extends object> = {
  get(): Fields;
  set(changes: Partial<Fields>): void;
  subscribe(hear: () => void): () => void;

  /** The fields that have to be filled in and aren't. */
  missingIn(fields: Fields): string[];
  /** Its button was pressed too early: what is missing is said beside its field. */
  showsMissing(): boolean;
  setTried(wasTried: boolean): void;
  /** It is too late to change what an interpreter has agreed to. */
  isLocked(): boolean;
  /** Whether the field of that title can't be changed, which the customer is told. */
  warnIfLocked(title: string): boolean;
  /** Entered earlier, to be suggested. */
  fills: ConfirmationFill[];

  /** Fields in which something may stand that is no entry yet. */
  pendingInputs: Set<TagFieldHandle>;
  /** How far down the page the fields stand. */
  fieldOffsets: Map<string, number>;
  /** Presses the button of its page, which says by `submitBy` what that does. */
  submit(): void;
  setSubmitHandler(press: () => void): void;
};

export type Rules<Fields extends object> = Partial<
  Pick<Form<Fields>, 'missingIn' | 'isLocked' | 'warnIfLocked' | 'fills'>
>;

/** The same record on another page, which has fields and rules of its own. */
export const deriveForm = <Fields extends object>(
  { get, set, subscribe }: Pick<Form<Fields>, 'get' | 'set' | 'subscribe'>,
  rules: Rules<Fields>,
): Form<Fields> => {
  let submit = () => {};
  let wasTried = false;
  return {
    get,
    set,
    subscribe,
    missingIn: () => [],
    isLocked: () => false,
    warnIfLocked: () => false,
    fills: [],
    ...rules,
    showsMissing: () => wasTried,
    setTried(next) {
      if (next === wasTried) return;
      wasTried = next;
      // Nothing was entered, but the fields look different.
      set({});
    },
    pendingInputs: new Set(),
    fieldOffsets: new Map(),
    submit: () => submit(),
    setSubmitHandler(press) {
      submit = press;
    },
  };
};

export const createForm = <Fields extends object>(
  start: Fields,
  rules: Rules<Fields> = {},
): Form<Fields> => {
  let fields = start;
  const listeners = new Set<() => void>();
  const record: Pick<Form<Fields>, 'get' | 'set' | 'subscribe'> = {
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
  return deriveForm(record, rules);
};

/**
 * One value of a form. What uses it is drawn anew only when that value changes, so that `select` gives
 * what the form holds, or a text, a number or a flag made of it; never a new list or record.
 */
export const useField = <Fields extends object, Value>(
  form: Pick<Form<Fields>, 'get' | 'subscribe'>,
  select: (fields: Fields) => Value,
): Value => useSyncExternalStore(form.subscribe, () => select(form.get()));

/** Whether that is to be said beside its field. */
export const useIsMissing = <Fields extends object>(form: Form<Fields>, field: string) =>
  useField(form, (fields) => form.showsMissing() && form.missingIn(fields).includes(field));

/** For a row that opens a list or a picker: once its field is locked, it says so instead. */
export const lockedRowProps = (
  form: Pick<Form<never>, 'isLocked' | 'warnIfLocked'>,
  title: string,
) => (form.isLocked() ? { onPress: () => void form.warnIfLocked(title) } : {});

/** Takes what still stands in a field for its value. False when that can't be one, as the field then says. */
export const commitPendingInputs = ({ pendingInputs }: Pick<Form<never>, 'pendingInputs'>) =>
  [...pendingInputs].map((field) => field.finish()).every(Boolean);

import equal from 'fast-deep-equal';
import { useSyncExternalStore, type RefObject } from 'react';
import type { HostInstance } from 'react-native';
import type { ConfirmationFill } from '@/store/bookings/records';
import type { TagFieldHandle } from './AutocompleteTags';

/** The values of a form. They live outside of its components, and each field re-renders alone. */
type FormValues<Fields extends object> = {
  get(): Fields;
  set(changes: Partial<Fields>): void;
  subscribe(listener: () => void): () => void;

  /** What the form was created with. A restored draft keeps it, though its defaults change. */
  original(): Fields;
  /** The fields that differ from what the form started with. */
  changes(): Partial<Fields>;
  /** Sets what these fields start with. Fields that the user has changed keep their values. */
  setDefaults(defaults: Partial<Fields>): void;
};

type Anchor = { y: number; view: RefObject<HostInstance | null> };

/** A form: its values, its rules, and the state of the page that shows it. */
export type Form<Fields extends object> = FormValues<Fields> & {
  /** The required fields that are still empty. */
  missingIn(fields: Fields): string[];
  /** True after the button was pressed too early: each empty required field is marked. */
  showsMissing(): boolean;
  setTried(wasTried: boolean): void;
  /** An interpreter has accepted the booking, and it is too late to change what they agreed to. */
  isLocked(): boolean;
  /** If the field with this title is locked, tells the customer so and returns true. */
  warnIfLocked(title: string): boolean;
  /** Earlier entries, offered as suggestions. */
  fills: ConfirmationFill[];

  /** Tag fields that may hold typed text that isn't a tag yet. */
  pendingInputs: Set<TagFieldHandle>;
  /** Where each required field is on the page. */
  anchors: Map<string, Anchor>;
  /** Does the same as the button of the page, which sets this with `setSubmitHandler`. */
  submit(): void;
  setSubmitHandler(press: () => void): void;
};

export type Rules<Fields extends object> = Partial<
  Pick<Form<Fields>, 'missingIn' | 'isLocked' | 'warnIfLocked' | 'fills'>
>;

/** Shows the values of a form on another page, which has its own fields and rules. */
export const deriveForm = <Fields extends object>(
  { get, set, subscribe, original, changes, setDefaults }: FormValues<Fields>,
  rules: Rules<Fields>,
): Form<Fields> => {
  let submit = () => {};
  let wasTried = false;
  return {
    get,
    set,
    subscribe,
    original,
    changes,
    setDefaults,
    missingIn: () => [],
    isLocked: () => false,
    warnIfLocked: () => false,
    fills: [],
    ...rules,
    showsMissing: () => wasTried,
    setTried(next) {
      if (next === wasTried) return;
      wasTried = next;
      // Re-render the fields: they show whether they are missing.
      set({});
    },
    pendingInputs: new Set(),
    anchors: new Map(),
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
  let defaults = start;
  let fields = start;
  const listeners = new Set<() => void>();
  const values: FormValues<Fields> = {
    get: () => fields,
    set(changes) {
      fields = { ...fields, ...changes };
      for (const listener of listeners) listener();
    },
    subscribe(listener) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    original: () => start,
    changes() {
      const names = Object.keys(fields) as (keyof Fields)[];
      const changed = names.filter((name) => !equal(fields[name], defaults[name]));
      return Object.fromEntries(changed.map((name) => [name, fields[name]])) as Partial<Fields>;
    },
    setDefaults(next) {
      const wanted = { ...fields, ...next, ...values.changes() };
      defaults = { ...defaults, ...next };
      if (!equal(wanted, fields)) values.set(wanted);
    },
  };
  return deriveForm(values, rules);
};

/**
 * One value of a form. The component re-renders only when this value changes, so `select` must
 * return something that the form holds, or a string, number or boolean; never a new array or
 * object.
 */
export const useField = <Fields extends object, Value>(
  form: Pick<Form<Fields>, 'get' | 'subscribe'>,
  select: (fields: Fields) => Value,
): Value => useSyncExternalStore(form.subscribe, () => select(form.get()));

/** Whether the field is to be marked as missing. */
export const useIsMissing = <Fields extends object>(form: Form<Fields>, field: string) =>
  useField(form, (fields) => form.showsMissing() && form.missingIn(fields).includes(field));

/**
 * Props for a row that opens a list or a picker. If its field is locked, a press shows the reason
 * instead.
 */
export const lockedRowProps = (
  form: Pick<Form<never>, 'isLocked' | 'warnIfLocked'>,
  title: string,
) => (form.isLocked() ? { onPress: () => void form.warnIfLocked(title) } : {});

/**
 * Turns text that is still typed in tag fields into tags. False if one of them is invalid; its
 * field says why.
 */
export const commitPendingInputs = ({ pendingInputs }: Pick<Form<never>, 'pendingInputs'>) =>
  [...pendingInputs].map((field) => field.finish()).every(Boolean);

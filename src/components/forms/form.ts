import equal from 'fast-deep-equal';
import { useSyncExternalStore, type RefObject } from 'react';
import type { HostInstance } from 'react-native';
import type { ConfirmationFill } from '@/store/bookings/records';
import type { TagFieldHandle } from './AutocompleteTags';

/**
 * The values of a form. They are stored outside of React, so that only the changed field
 * re-renders.
 */
type FormValues<Fields extends object> = {
  /**
   * Identifies the form when its values are saved. A restored draft keeps its id, so that a retry
   * after a lost response doesn't save the record twice.
   */
  id: string;
  get(): Fields;
  set(changes: Partial<Fields>): void;
  subscribe(listener: () => void): () => void;

  /** The values that the form was created with. Unlike the defaults, they never change. */
  original(): Fields;
  /** The fields that the user has changed, compared with the defaults. */
  changes(): Partial<Fields>;
  markAsSaved(): void;
  /** Updates the defaults. Fields that the user has changed keep their values. */
  setDefaults(defaults: Partial<Fields>): void;
};

type Anchor = { y: number; view: RefObject<HostInstance | null> };

export type Form<Fields extends object> = FormValues<Fields> & {
  missingIn(fields: Fields): string[];
  /** Whether missing fields are marked: only after the user has tried to submit the form. */
  showsMissing(): boolean;
  setShowsMissing(isShown: boolean): void;
  /**
   * True if an interpreter has accepted the booking and it is too late to cancel. Some fields are
   * locked then.
   */
  isLocked(): boolean;
  /** If the field with this title is locked, shows a message and returns true. */
  warnIfLocked(title: string): boolean;
  /** Values from the customer's earlier orders, offered as suggestions. */
  fills: ConfirmationFill[];

  /**
   * The form's tag fields, such as email addresses. Before the form is sent, `commitPendingInputs`
   * turns their unfinished text into tags.
   */
  pendingInputs: Set<TagFieldHandle>;
  anchors: Map<string, Anchor>;
  /**
   * Submits the form, for example when the user presses the return key. The page sets this
   * function.
   */
  submit(): void;
  setSubmitHandler(press: () => void): void;
};

export type Rules<Fields extends object> = Partial<
  Pick<Form<Fields>, 'missingIn' | 'isLocked' | 'warnIfLocked' | 'fills'>
>;

/** Returns a form for another page. It shares the values, but has its own rules. */
export const deriveForm = <Fields extends object>(
  { id, get, set, subscribe, original, changes, markAsSaved, setDefaults }: FormValues<Fields>,
  rules: Rules<Fields>,
): Form<Fields> => {
  let submit = () => {};
  let showsMissing = false;
  return {
    id,
    get,
    set,
    subscribe,
    original,
    changes,
    markAsSaved,
    setDefaults,
    missingIn: () => [],
    isLocked: () => false,
    warnIfLocked: () => false,
    fills: [],
    ...rules,
    showsMissing: () => showsMissing,
    setShowsMissing(next) {
      if (next === showsMissing) return;
      showsMissing = next;
      // No value has changed, but the fields must re-render: they mark missing values only while
      // this flag is set.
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

let createdForms = 0;

export const createForm = <Fields extends object>(
  start: Fields,
  rules: Rules<Fields> = {},
): Form<Fields> => {
  let defaults = start;
  let fields = start;
  const listeners = new Set<() => void>();
  const values: FormValues<Fields> = {
    id: `form ${++createdForms}`,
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
    markAsSaved() {
      defaults = fields;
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
 * Returns one value of a form. The component only re-renders when this value changes, so `select`
 * must not create a new array or object.
 */
export const useField = <Fields extends object, Value>(
  form: Pick<Form<Fields>, 'get' | 'subscribe'>,
  select: (fields: Fields) => Value,
): Value => useSyncExternalStore(form.subscribe, () => select(form.get()));

export const useIsMissing = <Fields extends object>(form: Form<Fields>, field: string) =>
  useField(form, (fields) => form.showsMissing() && form.missingIn(fields).includes(field));

/**
 * Props for a row that opens a picker: while the form is locked, a press shows a message instead.
 */
export const lockedRowProps = (
  form: Pick<Form<never>, 'isLocked' | 'warnIfLocked'>,
  title: string,
) => (form.isLocked() ? { onPress: () => void form.warnIfLocked(title) } : {});

/**
 * Turns the typed text in tag fields into tags. Returns false if a field shows an error instead.
 */
export const commitPendingInputs = ({ pendingInputs }: Pick<Form<never>, 'pendingInputs'>) =>
  [...pendingInputs].map((field) => field.finish()).every(Boolean);

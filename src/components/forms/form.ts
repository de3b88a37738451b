import equal from 'fast-deep-equal';
import { useSyncExternalStore, type RefObject } from 'react';
import type { HostInstance } from 'react-native';
import type { ConfirmationFill } from '@/store/bookings/records';
import type { TagFieldHandle } from './AutocompleteTags';

/**
 * The values of a form. They are stored outside of its components, so that each field re-renders
 * alone.
 */
type FormValues<Fields extends object> = {
  /** Identifies the form. A restored draft keeps it, so that its data isn't saved twice. */
  id: string;
  get(): Fields;
  set(changes: Partial<Fields>): void;
  subscribe(listener: () => void): () => void;

  /**
   * The values that the form was created with. Unlike the defaults, they never change, not even
   * when a draft is restored.
   */
  original(): Fields;
  /** The fields that the user has changed, compared with the defaults. */
  changes(): Partial<Fields>;
  /** Makes the current values the defaults, so that they no longer count as changed. */
  markAsSaved(): void;
  /** Updates the defaults. Fields that the user has changed keep their values. */
  setDefaults(defaults: Partial<Fields>): void;
};

type Anchor = { y: number; view: RefObject<HostInstance | null> };

/** A form: its values, its rules, and the state of the page that shows it. */
export type Form<Fields extends object> = FormValues<Fields> & {
  /** The required fields that are still empty. */
  missingIn(fields: Fields): string[];
  /**
   * Whether empty required fields are marked. True after the submit button was pressed too early.
   */
  showsMissing(): boolean;
  setShowsMissing(isShown: boolean): void;
  /**
   * Whether some fields are locked, because an interpreter has accepted the booking and it is too
   * late to cancel.
   */
  isLocked(): boolean;
  /** If the field with this title is locked, shows a message and returns true. */
  warnIfLocked(title: string): boolean;
  /** Values from the customer's earlier orders, offered as suggestions. */
  fills: ConfirmationFill[];

  /** Tag fields, which may contain typed text that isn't a tag yet. */
  pendingInputs: Set<TagFieldHandle>;
  /** The position of each required field on the page. */
  anchors: Map<string, Anchor>;
  /**
   * Submits the form, like a press on its submit button. The page sets this function with
   * `setSubmitHandler`.
   */
  submit(): void;
  setSubmitHandler(press: () => void): void;
};

export type Rules<Fields extends object> = Partial<
  Pick<Form<Fields>, 'missingIn' | 'isLocked' | 'warnIfLocked' | 'fills'>
>;

/** Returns a form for another page, which shares the values but has its own rules. */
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
      // Re-render the fields.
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
 * must not create a new array or object: return one that the form contains, or a string, number or
 * boolean.
 */
export const useField = <Fields extends object, Value>(
  form: Pick<Form<Fields>, 'get' | 'subscribe'>,
  select: (fields: Fields) => Value,
): Value => useSyncExternalStore(form.subscribe, () => select(form.get()));

/** Whether to mark the field as missing. */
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
 * Turns the typed text in tag fields into tags. Returns false if a text is invalid; its field then
 * shows why.
 */
export const commitPendingInputs = ({ pendingInputs }: Pick<Form<never>, 'pendingInputs'>) =>
  [...pendingInputs].map((field) => field.finish()).every(Boolean);

import equal from 'fast-deep-equal';

/** Stands for the value of a field that the server accepts but never returns. */
export const WRITE_ONLY = Symbol('write-only');

export type Values = Record<string, unknown>;

/**
 * - `untouched`: the user hasn't edited the field. The server's value stays.
 * - `saved`: the server has the desired value.
 * - `pending`: the desired value still has to be sent.
 * - `conflict`: the server has a value that the user must see before it is replaced.
 */
export type FieldStatus = 'untouched' | 'saved' | 'pending' | 'conflict';

type Versions = {
  /** The record as the form showed it. Without it, all fields count as edited. */
  base?: Values;
  /** The record on the server, if there is one. */
  current?: Values;
  /** The record as the user wants it. */
  desired: Values;
  /** Values that the user has sent before, or has seen in a message about a conflict. */
  known?: Values[];
  /** Other people can change the record, too. */
  isShared?: boolean;
  /** The server accepts the record only once. */
  isFinal?: boolean;
};

/**
 * Compares two values of a field. Null equals an empty text, because servers may store it as null.
 */
const isSame = (one: unknown, other: unknown) => equal(one ?? '', other ?? '');

const pick = (values: Values, fields: string[]): Values =>
  Object.fromEntries(fields.map((field) => [field, values[field]]));

/**
 * Merges three versions of a record: as the form showed it, as the server has it, and as the user
 * wants it.
 */
export const merge = ({
  base,
  current,
  desired,
  known = [],
  isShared = false,
  isFinal = false,
}: Versions) => {
  const fields = Object.keys(desired);
  const isEdited = (field: string) =>
    !base || !isSame(desired[field], base[field]) || known.some((values) => field in values);
  const edited = fields.filter(isEdited);
  // If the user sends a shared record without edits, they confirm all the values shown: check every
  // field for conflicts.
  const checked = edited.length || !isShared ? edited : fields;

  const wasSeen = (field: string) =>
    [base ?? {}, ...known].some(
      (values) => field in values && isSame(values[field], current?.[field]),
    );

  const statusOf = (field: string): FieldStatus => {
    if (!current) return 'pending';
    if (!checked.includes(field)) return 'untouched';
    if (isSame(desired[field], current[field])) return 'saved';
    if (isFinal) return 'conflict';
    if (!isShared || current[field] === WRITE_ONLY || wasSeen(field)) return 'pending';
    return 'conflict';
  };
  const statuses = Object.fromEntries(fields.map((field) => [field, statusOf(field)]));
  const untouched = fields.filter((field) => statuses[field] === 'untouched');

  return {
    statuses,
    /** The desired values of the fields that the user has edited. */
    edits: pick(desired, edited),
    /** The server's values of all fields that were checked for conflicts. */
    theirs: current
      ? pick(
          current,
          checked.filter((field) => current[field] !== WRITE_ONLY),
        )
      : {},
    /** The record to send. */
    merged: { ...desired, ...(current && pick(current, untouched)) },
  };
};

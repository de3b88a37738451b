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
  current?: Values;
  desired: Values;
  /** Values that the user has sent before, or has seen in a message about a conflict. */
  seen?: Values[];
  /** Whether other people can also change the record. */
  isShared?: boolean;
  /** Whether the record can't be changed any more once the server has saved it. */
  isFinal?: boolean;
};

/** Null equals an empty text, because servers may store an empty text as null. */
const isSame = (one: unknown, other: unknown) => equal(one ?? '', other ?? '');

const pick = (values: Values, fields: string[]): Values =>
  Object.fromEntries(fields.map((field) => [field, values[field]]));

/** Merges the user's edits into the server's record, and finds the conflicts between them. */
export const merge = ({
  base,
  current,
  desired,
  seen = [],
  isShared = false,
  isFinal = false,
}: Versions) => {
  const fields = Object.keys(desired);

  const isEdited = (field: string) => {
    if (!base || !isSame(desired[field], base[field])) return true;
    // An earlier attempt may have saved another value for this field: send the field, even if the
    // user has changed it back to the value in `base`.
    return seen.some((values) => field in values);
  };
  const editedFields = fields.filter(isEdited);

  // If the user sends a shared record without edits, they confirm all its values. If another person
  // has changed one of them meanwhile, this is a conflict.
  const confirmsAll = isShared && editedFields.length === 0;
  const confirmedFields = confirmsAll ? fields : editedFields;

  const hasSeen = (field: string, value: unknown) =>
    [base ?? {}, ...seen].some((values) => field in values && isSame(values[field], value));

  const statusOf = (field: string): FieldStatus => {
    if (!current) return 'pending';
    if (!confirmedFields.includes(field)) return 'untouched';
    const theirValue = current[field];
    if (isSame(desired[field], theirValue)) return 'saved';
    if (isFinal) return 'conflict';
    const isReplaceable = !isShared || theirValue === WRITE_ONLY || hasSeen(field, theirValue);
    return isReplaceable ? 'pending' : 'conflict';
  };
  const statuses = Object.fromEntries(fields.map((field) => [field, statusOf(field)]));

  const untouchedFields = fields.filter((field) => statuses[field] === 'untouched');
  const readableFields = confirmedFields.filter((field) => current?.[field] !== WRITE_ONLY);
  return {
    statuses,
    edits: pick(desired, editedFields),
    theirs: current ? pick(current, readableFields) : {},
    merged: { ...desired, ...(current && pick(current, untouchedFields)) },
  };
};

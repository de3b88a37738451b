import { hasFields } from './hasFields';

// The server sends the same kind of value in several forms. These functions accept all of them.

/** Whether a flag is on. Some flags are sent as text: "0" is off, although it is truthy. */
export const isFlagOn = (flag: unknown): boolean =>
  typeof flag === 'string' ? flag === '1' : !!flag;

/** A text written by a user. Some servers send "null" if there is none. */
export const writtenText = (text: string | null | undefined) =>
  text === 'null' ? '' : (text ?? '');

/** The record in a field that contains either the record or a list with the record. */
export const firstRecord = <Fields extends object>(
  value: Fields | Fields[] | null | undefined,
): Fields | null => {
  if (!hasFields(value)) return null;
  return Array.isArray(value) ? value[0] : value;
};

const isEntry = (entry: unknown) => (typeof entry === 'object' ? hasFields(entry) : !!entry);

/**
 * A list as an array without empty entries. Some empty lists are sent as `{}` or null, and other
 * lists as objects with numeric keys.
 */
export const toList = <Entry>(list: Entry[] | Record<string, Entry> | null | undefined): Entry[] =>
  Object.values(list ?? {}).filter(isEntry);

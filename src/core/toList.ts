import { hasFields } from './hasFields';

const isEntry = (entry: unknown) => (typeof entry === 'object' ? hasFields(entry) : !!entry);

/**
 * A list from the server, as an array without empty entries. The server sends some empty lists as
 * `{}` or null, and others as objects with numeric keys.
 */
export const toList = <Entry>(list: Entry[] | Record<string, Entry> | null | undefined): Entry[] =>
  Object.values(list ?? {}).filter(isEntry);

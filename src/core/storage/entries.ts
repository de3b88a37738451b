/** A list with one entry for that key, at its end. */
export const withEntry = <Entry extends Record<string, any>>(
  entries: Entry[],
  key: string,
  entry: Entry,
) => [...entries.filter((other) => other[key] !== entry[key]), entry];

/** Lookups never reject: what stopped one is its answer, and whoever asked has to tell it from a record. */
export const orFailure = async <Found>(lookup: () => Promise<Found>): Promise<Found | Error> => {
  try {
    return await lookup();
  } catch (cause) {
    return new Error('Nothing is stored', { cause });
  }
};

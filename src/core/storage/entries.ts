/** A list with one entry for that key, at its end. */
export const withEntry = <Entry extends Record<string, any>>(
  entries: Entry[],
  key: string,
  entry: Entry,
) => [...entries.filter((other) => other[key] !== entry[key]), entry];

/** Lookups never reject: an error without any of the fields asked for stands for what stopped them. */
export const orFailure = async <Found>(lookup: () => Promise<Found>): Promise<Found> => {
  try {
    return await lookup();
  } catch (cause) {
    return new Error('Nothing is stored', { cause }) as Found;
  }
};

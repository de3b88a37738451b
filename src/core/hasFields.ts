/**
 * Whether a value is an object or list that isn't empty. False for missing items in the storage,
 * which are read as empty lists, and for the `Error` of a failed read.
 */
export const hasFields = <Value>(
  value: Value,
): value is Exclude<NonNullable<Value>, never[] | Record<string, never> | Error> =>
  typeof value === 'object' &&
  value !== null &&
  !(value instanceof Error) &&
  Object.keys(value).length > 0;

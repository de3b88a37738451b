/**
 * Whether a value is an object or list that isn't empty. Missing items in the storage are read as
 * empty lists, and failed reads return an `Error`.
 */
export const hasFields = <Value>(
  value: Value,
): value is Exclude<NonNullable<Value>, never[] | Record<string, never> | Error> =>
  typeof value === 'object' &&
  value !== null &&
  !(value instanceof Error) &&
  Object.keys(value).length > 0;

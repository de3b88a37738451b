/**
 * Whether a value holds anything: absent items read as empty lists, and a failed lookup answers
 * with an error in place of a record.
 */
export const hasFields = <Value>(
  value: Value,
): value is Exclude<NonNullable<Value>, never[] | Record<string, never> | Error> =>
  typeof value === 'object' &&
  value !== null &&
  !(value instanceof Error) &&
  Object.keys(value).length > 0;

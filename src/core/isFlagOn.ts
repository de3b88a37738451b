/**
 * Whether a flag from the server is on. Some flags are sent as text: "0" is off, although it is
 * truthy.
 */
export const isFlagOn = (flag: unknown): boolean =>
  typeof flag === 'string' ? flag === '1' : !!flag;

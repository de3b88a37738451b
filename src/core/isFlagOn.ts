/** The back-end may say "0" for a switch that is off, which is a text like any other. */
export const isFlagOn = (flag: unknown): boolean =>
  typeof flag === 'string' ? flag === '1' : !!flag;

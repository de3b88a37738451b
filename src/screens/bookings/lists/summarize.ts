/** Returns the first name and the number of the others, such as "Arabic, +2". */
export const summarize = ([first, ...others]: string[]): string | undefined =>
  others.length ? `${first}, +${others.length}` : first;

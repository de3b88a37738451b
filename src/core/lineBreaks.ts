/** Replaces spaces and hyphens by non-breaking ones, for example in phone numbers. */
export const preventLineBreaks = (text: string) =>
  text.replaceAll(' ', '\u00a0').replaceAll('-', '-\u2060');

/**
 * Replaces non-breaking spaces by normal ones. Some texts have so many that lines on small screens
 * would break inside of words.
 */
export const allowLineBreaks = (text: string) => text.split(/\s+/).join(' ');

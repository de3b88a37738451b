/** Tells one secret from another, such as a link's token, and is of no use to who finds it. */
export const hashOf = (secret = '') =>
  [...secret].reduce((mark, letter) => (Math.imul(mark, 31) + letter.codePointAt(0)!) | 0, 0);

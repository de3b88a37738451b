/** A short hash, to compare secrets such as tokens in links without storing them. */
export const hashOf = (secret = '') =>
  [...secret].reduce((mark, letter) => (Math.imul(mark, 31) + letter.codePointAt(0)!) | 0, 0);

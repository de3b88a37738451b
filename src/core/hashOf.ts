/** A short hash, to compare secrets such as tokens in links without storing them. */
export const hashOf = (secret = '') =>
  [...secret].reduce((hash, char) => (Math.imul(hash, 31) + char.codePointAt(0)!) | 0, 0);

/** How wide a word is, in its size. Measured on the long ones of all languages: none is wider. */
const widths = {
  regular: (word: string) => 0.42 * word.length + 1.6,
  bold: (word: string) => 0.52 * word.length + 0.9,
};

/** A label's size: as the user has it, but never so large that a word breaks in its room. */
export const labelSize = (
  label: string,
  size: number,
  room: number,
  weight: keyof typeof widths = 'regular',
) => Math.min(size, room / Math.max(...label.split(/[\s-]+/).map(widths[weight])));

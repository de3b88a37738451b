/**
 * The signs of the editions, as shapes in a box of 100 by 100. A shape is filled, or drawn as a
 * line of the given width. scripts/draw-icons.mjs makes the app's icons of them as well.
 */
type Shape = { tint: 'main' | 'accent'; d: string; line?: number };

/** Two people speak, and what they share stands out. */
const vantorel: Shape[] = [
  {
    tint: 'main',
    d: 'M50 16.5A30 30 0 0 0 15 63L10 82L29 72.6A30 30 0 0 0 50 71.5A30 30 0 0 1 50 16.5z',
  },
  {
    tint: 'accent',
    d: 'M50 16.5A30 30 0 0 1 85 63L90 82L71 72.6A30 30 0 0 1 50 71.5A30 30 0 0 0 50 16.5z',
  },
];

/** Two people whose arms close to one ring. */
const olven: Shape[] = [
  { tint: 'main', line: 13, d: 'M50 84A32 32 0 0 1 26.5 30.3' },
  { tint: 'accent', line: 13, d: 'M50 20A32 32 0 0 1 73.5 73.7' },
  { tint: 'main', d: 'M41 15a9 9 0 1 1-18 0a9 9 0 1 1 18 0z' },
  { tint: 'accent', d: 'M77 89a9 9 0 1 1-18 0a9 9 0 1 1 18 0z' },
];

/** A word spoken, and the same word understood. */
const pelmar: Shape[] = [
  { tint: 'main', line: 13, d: 'M22.5 90V44A30 30 0 1 1 52.5 74H40' },
  { tint: 'accent', d: 'M52.5 30a14 14 0 1 1 0 28H38.5V44a14 14 0 0 1 14-14z' },
];

/** Two languages, and the way from one to the other. */
const zeb: Shape[] = [
  {
    tint: 'main',
    d: 'M26 8H74A18 18 0 0 1 92 26V62A18 18 0 0 1 74 80H46L26 95V80A18 18 0 0 1 8 62V26A18 18 0 0 1 26 8zM28 24V33H72V24zM28 55V64H72V55z',
  },
  { tint: 'accent', d: 'M58 33H72L42 55H28z' },
];

export const marks: Record<string, Shape[]> = {
  QMAPP: vantorel,
  OLVENAPP: olven,
  PELMARAPP: pelmar,
  ZEBAPP: zeb,
};

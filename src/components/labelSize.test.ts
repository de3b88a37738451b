import { labelSize } from './labelSize';

test('bold words are wider', () => {
  expect(labelSize('Ausgeschlossene Kundentypen', 36, 278, 'bold')).toBeCloseTo(32, 0);
});

test.each([
  ['Übersetzerausweis', 13, 117, 13],
  ['Übersetzerausweis', 18, 117, 13.4],
  ['App-Informationen', 18, 117, 16.6],
  ['Informationen der Agentur', 13, 96, 13],
  ['Log out', 18, 117, 18],
  ['Log out', 18, Infinity, 18],
])('%s of size %d in a room of %d is written in %d', (label, size, room, expected) =>
  expect(labelSize(label, size, room)).toBeCloseTo(expected, 1),
);

/*
 * Checks the fallbacks of the theme lookups: colours by name, and font sizes by the text size in
 * the app's state.
 */
import { app } from './testing/app';
import { borderColor, color, fontSizes, textColor, theme } from './theme';

test('uses a default colour for unknown colour names', () => {
  expect(color('warning')).toBe('#FFDB56');
  // `toString` is inherited by every object, so it shows that only a table's own keys count as
  // names.
  for (const name of ['no such', '', undefined, null, 'toString'])
    expect([color(name), textColor(name), borderColor(name)]).toEqual([
      theme.colors.primary,
      '#707070',
      '#eaeaea',
    ]);
});

test('returns the font sizes for a text size, or the medium ones if the text size is unknown', () => {
  const sizeIn = (fontClass: unknown) => {
    app.state.app = { fontClass };
    return fontSizes().h1;
  };
  const [small, middle, large] = [1, 3, 5].map(sizeIn);
  expect(small).toBeLessThan(middle);
  expect(middle).toBeLessThan(large);
  expect([undefined, 0, 9, 'big'].map(sizeIn)).toEqual(Array(4).fill(middle));
});

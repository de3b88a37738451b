import { act, screen } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';
import { responsiveFontSize } from '@/core/scaling';
import { store } from '@/store';
import { render } from '../testing/render';
import { fontSizeForLabel, Text } from './Text';

const setClass = (payload: number) =>
  act(() => store.dispatch({ type: 'APP_SET_FONT_CLASS', payload }));
const sizeOf = (text: string) => StyleSheet.flatten(screen.getByText(text).props.style).fontSize;

test('shows text in the size that the user has chosen, unless `fontSize` is set', async () => {
  await setClass(3);
  await render(
    <>
      <Text>plain</Text>
      <Text tag={'h7' as 'h6'}>unknown</Text>
      <Text tag="h2">heading 2</Text>
      <Text tag="h3">heading 3</Text>
      <Text tag="h5" style={[{ fontSize: 16 }]}>
        styled
      </Text>
      <Text tag="h1" fontSize={18}>
        fixed
      </Text>
      <Text fontSize={0}>zero</Text>
    </>,
  );
  const sizes = () =>
    ['plain', 'unknown', 'heading 2', 'heading 3', 'styled', 'fixed', 'zero'].map(sizeOf);

  const scaled = responsiveFontSize;
  expect(sizes()).toEqual([
    scaled(13),
    scaled(13),
    scaled(17),
    scaled(17),
    scaled(11),
    18,
    scaled(13),
  ]);
  await setClass(5);
  expect(sizes()).toEqual([
    scaled(17),
    scaled(17),
    scaled(25),
    scaled(21),
    scaled(15),
    18,
    scaled(17),
  ]);
  await setClass(3);
});

test('reduces the font size of a long bold label to fit its width', () => {
  expect(fontSizeForLabel('Ausgeschlossene Kundentypen', 36, 278, 'bold')).toBeCloseTo(32, 0);
});

test.each([
  ['Übersetzerausweis', 13, 117, 13],
  ['Übersetzerausweis', 18, 117, 13.4],
  ['App-Informationen', 18, 117, 16.6],
  ['Informationen der Agentur', 13, 96, 13],
  ['Log out', 18, 117, 18],
  ['Log out', 18, Infinity, 18],
])(
  'shrinks "%s" only as far as needed (font size %d, width %d, result %d)',
  (label, size, width, expected) =>
    expect(fontSizeForLabel(label, size, width)).toBeCloseTo(expected, 1),
);

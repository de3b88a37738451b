import { act, fireEvent, screen } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';
import { fontSizes } from '@/core/theme';
import { store } from '@/store';
import { render } from '../testing/render';
import { Header } from './Header';

const setFontClass = (fontClass: number) =>
  act(() => store.dispatch({ type: 'APP_SET_FONT_CLASS', payload: fontClass }));
afterEach(() => setFontClass(3));

const sizeOf = async (title: string, fontSize?: number) => {
  await render(<Header title={title} fontSize={fontSize} />);
  const heading = screen.getByRole('heading');
  await fireEvent(heading.parent!, 'layout', { nativeEvent: { layout: { width: 302 } } });
  return StyleSheet.flatten(screen.getByRole('heading').props.style).fontSize;
};

test('reduces the text size of a title if a word would break or the title would take too many lines', async () => {
  await setFontClass(5);
  const { h1, h2 } = fontSizes();
  expect(await sizeOf('Profil')).toBe(h1);
  expect(await sizeOf('Spørreundersøkelse')).toBeLessThan(h1);
  expect(await sizeOf('Gesperrte Übersetzer verwalten')).toBe(h2);
  expect(await sizeOf('Gesperrte Übersetzer verwalten', 18)).toBe(18);
});

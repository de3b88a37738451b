import { fireEvent, screen } from '@testing-library/react-native';
import { Image, StyleSheet } from 'react-native';
import { theme } from '@/core/theme';
import * as links from '@/platform/links';
import { render } from '../testing/render';
import { Html } from './Html';

const styleOf = (text: string) => StyleSheet.flatten(screen.getByText(text).props.style);

test('renders paragraphs, lists and inline styles, but no scripts', async () => {
  await render(
    <Html
      html={`<style>p { color: red }</style><div style="text-align:center">
        <p style="font-size:20px"><b>Your booking</b> &amp; more</p>
        <ol><li>First</li><li>Second</li></ol>
        loose <i>words</i><br>on two lines
      </div><script>alert(1)</script>`}
    />,
  );
  expect(styleOf('Your booking & more')).toMatchObject({ fontSize: 20, textAlign: 'center' });
  expect(styleOf('Your booking').fontFamily).toBe(theme.fonts.bold);
  expect(screen.getByText('2.')).toBeTruthy();
  expect(styleOf('Second').textAlign).toBe('left');
  expect(
    screen.getByText(/^loose words\non two lines/, { normalizer: (text) => text }),
  ).toBeTruthy();
  expect(screen.queryByText(/alert|color: red/)).toBeNull();
});

test('opens links in HTML texts only if their protocol is safe', async () => {
  jest.spyOn(Image, 'getSize').mockImplementation((_, show) => void show?.(200, 100));
  const open = jest.spyOn(links, 'openLink').mockResolvedValue();
  await render(
    <Html
      html={`<a href="https://vantorel.example/a">page</a> <a href="javascript:alert(1)">trap</a>
        <a href="tel:112">call</a> <a href="file:///etc/passwd">file</a>
        <a href="https://vantorel.example/b"><p>paragraph</p></a>
        <a href="javascript:alert(1)"><p>trapped paragraph</p></a>
        <a href="https://vantorel.example/c"><img alt="Poster" src="https://vantorel.example/c.png" /></a>`}
    />,
  );
  for (const name of ['page', 'trap', 'call', 'file', 'paragraph', 'trapped paragraph'])
    await fireEvent.press(screen.getByText(name));
  await fireEvent.press(await screen.findByLabelText('Poster'));
  expect(open.mock.calls).toEqual(
    [
      'https://vantorel.example/a',
      'tel:112',
      'https://vantorel.example/b',
      'https://vantorel.example/c',
    ].map((url) => [url]),
  );
});

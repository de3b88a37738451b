import { act, fireEvent, screen } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { store } from '@/store';
import { render } from '../testing/render';
import { Button } from './Button';

const boxOf = (name: string) =>
  StyleSheet.flatten((screen.getByRole('button', { name }).children[0] as any).props.style);
const colorOf = (title: string) => StyleSheet.flatten(screen.getByText(title).props.style).color;

test('shows a disabled button in grey and ignores presses', async () => {
  const press = jest.fn();
  await render(
    <>
      <Button title="Book" onPress={press} />
      <Button title="Wait" onPress={press} disabled outline color="danger" textColor="light" />
    </>,
  );
  await fireEvent.press(screen.getByRole('button', { name: 'Wait' }));
  expect(press).not.toHaveBeenCalled();
  expect(boxOf('Wait')).toMatchObject({
    backgroundColor: 'transparent',
    borderColor: theme.colors.danger,
  });
  expect(colorOf('Wait')).toBe('#aaaaaa');

  await fireEvent.press(screen.getByRole('button', { name: 'Book' }));
  expect(press).toHaveBeenCalledTimes(1);
});

test('hides the button only if `visible` is false or null', async () => {
  await render(
    <>
      <Button title="Hidden" visible={false} />
      <Button title="Gone" visible={null} />
      <Button title="Shown" visible={undefined} />
    </>,
  );
  expect(screen.getAllByRole('button')).toHaveLength(1);
  expect(screen.getByText('Shown')).toBeTruthy();
});

test.each([
  ['a missing size', {}, { padding: 10, borderRadius: 3 }],
  ['an unknown size', { size: 'huge' as 'large' }, { padding: 10, borderRadius: 3 }],
  ['`round`', { size: 'large', round: true }, { padding: 15, borderRadius: 15 + 7.5 }],
  [
    '`round` and `noRound`',
    { size: 'small', round: true, noRound: true },
    { padding: 5, borderRadius: 0 },
  ],
] as const)(
  'sets the padding and the corner radius of a button with %s',
  async (_, props, { padding, borderRadius }) => {
    await render(<Button title="Go" {...props} />);
    const scaled = moderateScale(padding);
    expect(boxOf('Go')).toMatchObject({
      padding: scaled,
      borderRadius: borderRadius > padding ? scaled + 7.5 : borderRadius,
    });
  },
);

test('makes a `block` button at least as wide as its longest word in large text', async () => {
  const setClass = (payload: number) =>
    act(() => store.dispatch({ type: 'APP_SET_FONT_CLASS', payload }));
  const minWidth = () =>
    StyleSheet.flatten(screen.getByRole('button', { name: 'Jetzt aktualisieren' }).props.style)
      .minWidth;
  await render(<Button block title="Jetzt aktualisieren" />);
  expect(minWidth()).toBeUndefined();
  await setClass(5);
  const { fontSize } = StyleSheet.flatten(screen.getByText('Jetzt aktualisieren').props.style);
  expect(minWidth()).toBeGreaterThan(0.5 * fontSize * 'aktualisieren'.length);
  await setClass(3);
});

test('ignores the second press of a double tap when the button has changed its action', async () => {
  jest.useFakeTimers();
  const [take, giveBack] = [jest.fn(), jest.fn()];
  await render(<Button title="Take" onPress={take} />);
  await fireEvent.press(screen.getByRole('button'));
  await screen.rerender(<Button title="Give back" onPress={giveBack} />);
  await fireEvent.press(screen.getByRole('button'));
  expect([take, giveBack].map(({ mock }) => mock.calls.length)).toEqual([1, 0]);
  jest.advanceTimersByTime(400);
  await fireEvent.press(screen.getByRole('button'));
  expect(giveBack).toHaveBeenCalledTimes(1);
  jest.useRealTimers();
});

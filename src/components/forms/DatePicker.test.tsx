import { act, fireEvent, screen } from '@testing-library/react-native';
import type { ComponentProps } from 'react';
import { get, type TextKey } from '@/i18n';
import { render } from '../testing/render';
import { DatePicker, type DatePickerHandle } from './DatePicker';

const change = jest.fn();
let picker: DatePickerHandle;

const open = async (props: Partial<ComponentProps<typeof DatePicker>>) => {
  await render(
    <DatePicker
      mode="time"
      onDateChange={change}
      onRef={(handle) => {
        picker = handle;
      }}
      {...props}
    />,
  );
  await act(() => picker.onPressDate());
};

const turn = (key: TextKey, to: string) =>
  fireEvent(screen.getByRole('slider', { name: get(key) }), 'accessibilityAction', {
    nativeEvent: { actionName: to },
  });

beforeEach(() => change.mockClear());

test('reports the chosen time when OK is pressed in the time picker', async () => {
  await open({ date: '09:30' });
  await turn('HOUR', 'increment');
  await turn('MINUTES', 'decrement');
  await fireEvent.press(screen.getByText(get('OK')));
  expect(change).toHaveBeenCalledWith('10:29');
  expect(screen.queryByRole('slider')).toBeNull();
});

test('accepts typed digits as the hour, and starts over when the number is too large', async () => {
  await open({ date: '09:30' });
  const hours = screen.getByRole('slider', { name: get('HOUR') });
  for (const key of '313')
    await fireEvent(hours, 'keyDown', { nativeEvent: { key }, preventDefault() {} });
  await fireEvent.press(screen.getByText(get('OK')));
  expect(change).toHaveBeenCalledWith('13:30');
});

test.each([
  ['26:07', '26:07', ''],
  ['26:07', '01:07', '1'],
  ['00:45', '25:45', '25'],
])(
  'changes the duration %s to %s when the user types "%s" as the hours',
  async (date, length, keys) => {
    await open({ mode: 'length', date });
    const hours = screen.getByRole('slider', { name: get('HOUR') });
    for (const key of keys)
      await fireEvent(hours, 'keyDown', { nativeEvent: { key }, preventDefault() {} });
    await fireEvent.press(screen.getByText(get('OK')));
    expect(change).toHaveBeenCalledWith(length);
  },
);

test('discards the chosen date when Cancel is pressed', async () => {
  await open({ mode: 'date', date: '2026-03-31' });
  await turn('DAY', 'decrement');
  await fireEvent.press(screen.getByText(get('CANCEL')));
  expect(change).not.toHaveBeenCalled();
  expect(screen.queryByRole('slider')).toBeNull();
  await act(() => picker.onPressDate());
  await fireEvent.press(screen.getByText(get('OK')));
  expect(change).toHaveBeenCalledWith('2026-03-31');
});

test('replaces a date before the minimum by the minimum when the user confirms', async () => {
  const minimumDate = new Date(2026, 2, 15);
  await open({ mode: 'date', date: '2026-03-10', minimumDate, format: 'DD/MM/YYYY' });
  await fireEvent.press(screen.getByText(get('OK')));
  expect(change).toHaveBeenCalledWith('15/03/2026');
});

test('reports the visible time when OK is pressed while a wheel of the picker is turning', async () => {
  await open({ date: '09:30' });
  const wheel = screen.getByRole('slider', { name: get('HOUR') });
  const [scroller] = wheel.queryAll((element) => !!element.props.onScroll);
  const rowHeight = wheel.props.style[0].height / 5;
  await fireEvent.scroll(scroller, {
    nativeEvent: { contentOffset: { y: 14 * rowHeight } },
  });
  await fireEvent.press(screen.getByText(get('OK')));
  expect(change).toHaveBeenCalledWith('14:30');
});

test("doesn't open a disabled date picker when it is pressed", async () => {
  await open({ disabled: true });
  expect(screen.queryByRole('slider')).toBeNull();
});

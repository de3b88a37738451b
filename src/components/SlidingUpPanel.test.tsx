import { act, fireEvent, screen } from '@testing-library/react-native';
import { Animated } from 'react-native';
import { get } from '@/i18n';
import { SlidingUpPanel, type SlidingUpPanelHandle } from './SlidingUpPanel';
import { Text } from './Text';
import { render } from './testing/render';

const close = jest.fn();
let panel: SlidingUpPanelHandle;

const element = (visible: boolean, closeTitle?: string) => (
  <SlidingUpPanel
    visible={visible}
    height={450}
    top={100}
    closeTitle={closeTitle}
    onClose={close}
    onRef={(handle) => {
      panel = handle;
    }}
  >
    <Text>Accounts</Text>
  </SlidingUpPanel>
);

beforeEach(() => {
  jest.useFakeTimers();
  close.mockClear();
});
afterEach(() => jest.useRealTimers());

test('is there only while its owner wants it', async () => {
  await render(element(false));
  expect(screen.queryByText('Accounts')).toBeNull();
  await screen.rerender(element(true));
  expect(screen.getByText('Accounts')).toBeOnTheScreen();
});

test.each([
  ['its close row', () => fireEvent.press(screen.getByRole('button', { name: get('CLOSE') }))],
  ['its owner', () => act(() => panel.onClose())],
])('closed by %s it reports so when it is gone', async (_, act_) => {
  await render(element(true, ''));
  await act_();
  await act(() => jest.advanceTimersByTime(499));
  expect(close).not.toHaveBeenCalled();
  await act(() => jest.advanceTimersByTime(1));
  expect(close).toHaveBeenCalledTimes(1);
});

test('rises once the screen is dimmed, unless it was closed before that', async () => {
  const spring = jest.spyOn(Animated, 'spring');
  await render(element(true));
  await act(() => jest.advanceTimersByTime(300));
  expect(spring).toHaveBeenCalledWith(expect.anything(), expect.objectContaining({ toValue: 100 }));

  await screen.rerender(element(false));
  await screen.rerender(element(true));
  spring.mockClear();
  await act(() => panel.onClose());
  await act(() => jest.advanceTimersByTime(500));
  expect(close).toHaveBeenCalledTimes(1);
  expect(spring).not.toHaveBeenCalled();
});

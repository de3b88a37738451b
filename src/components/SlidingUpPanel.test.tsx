import { act, fireEvent, screen } from '@testing-library/react-native';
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
  await act(() => jest.advanceTimersByTime(1000));
  expect(screen.getByText('Accounts')).toBeVisible();
});

test.each([
  ['its close row', () => fireEvent.press(screen.getAllByRole('button')[0])],
  ['a press beside it', () => fireEvent.press(screen.getAllByRole('button')[1])],
  ["Android's back key", () => fireEvent(screen.root!, 'requestClose')],
  ['its owner', () => act(() => panel.onClose())],
])('closed by %s it reports so when it is gone', async (_, act_) => {
  await render(element(true, ''));
  await act_();
  await act(() => jest.advanceTimersByTime(499));
  expect(close).not.toHaveBeenCalled();
  await act(() => jest.advanceTimersByTime(1));
  expect(close).toHaveBeenCalledTimes(1);
});

test('is hidden by its owner without a word', async () => {
  await render(element(true));
  await screen.rerender(element(false));
  await act(() => jest.advanceTimersByTime(1000));
  expect(screen.queryByText('Accounts')).toBeNull();
  expect(close).not.toHaveBeenCalled();
});

import { act, fireEvent, screen } from '@testing-library/react-native';
import { Text } from '../basics/Text';
import { render } from '../testing/render';
import { SlidingUpPanel, type SlidingUpPanelHandle } from './SlidingUpPanel';

// Use the Android version of the layer, which handles the back key.
jest.mock('./Layer', () => jest.requireActual('./Layer.tsx'));

const onClose = jest.fn();
let panel: SlidingUpPanelHandle;

const panelElement = (visible: boolean, closeTitle?: string) => (
  <SlidingUpPanel
    label="Panel"
    visible={visible}
    height={450}
    top={100}
    closeTitle={closeTitle}
    onClose={onClose}
    onRef={(handle) => {
      panel = handle;
    }}
  >
    <Text>Accounts</Text>
  </SlidingUpPanel>
);

beforeEach(() => {
  jest.useFakeTimers();
  onClose.mockClear();
});
afterEach(() => jest.useRealTimers());

test('mounts the content of a panel only while it is visible', async () => {
  await render(panelElement(false));
  expect(screen.queryByText('Accounts')).toBeNull();
  await screen.rerender(panelElement(true));
  await act(() => jest.advanceTimersByTime(1000));
  expect(screen.getByText('Accounts')).toBeVisible();
});

test.each([
  ['its close row', () => fireEvent.press(screen.getByRole('button', { name: 'Close' }))],
  [
    'a press beside it',
    () => fireEvent.press(screen.getAllByRole('button', { includeHiddenElements: true })[1]),
  ],
  ["Android's back key", () => fireEvent(screen.root!, 'requestClose')],
  ['its parent', () => act(() => panel.onClose())],
])('calls `onClose` after the panel was closed by %s', async (_, close) => {
  await render(panelElement(true, ''));
  await close();
  await act(() => jest.advanceTimersByTime(499));
  expect(onClose).not.toHaveBeenCalled();
  await act(() => jest.advanceTimersByTime(1));
  expect(onClose).toHaveBeenCalledTimes(1);
});

test("doesn't call `onClose` when the parent hides the panel by its `visible` prop", async () => {
  await render(panelElement(true));
  await screen.rerender(panelElement(false));
  await act(() => jest.advanceTimersByTime(1000));
  expect(screen.queryByText('Accounts')).toBeNull();
  expect(onClose).not.toHaveBeenCalled();
});

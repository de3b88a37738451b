import { act, fireEvent, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { EventBus } from '@/core/eventBus';
import { get } from '@/i18n';
import { Text } from '../basics/Text';
import { render } from '../testing/render';
import {
  BottomSheet,
  SlidingUpPanel,
  type BottomSheetHandle,
  type SlidingUpPanelHandle,
} from './BottomSheet';

// Use the Android version of the layer, which handles the back key.
jest.mock('./Layer', () => jest.requireActual('./Layer.tsx'));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const settle = () => act(() => jest.advanceTimersByTime(1000));

test.each([
  ['a press beside it', () => fireEvent.press(screen.getByRole('button', { name: get('CLOSE') }))],
  ["Android's back key", () => fireEvent(screen.root!, 'requestClose')],
  ['an opened notification', () => act(() => EventBus.emit('ON_CLICKED_PUSH_NOTIFICATION', true))],
])('can be closed by %s, but not while its content is being sent', async (_, leave) => {
  const sheet = createRef<BottomSheetHandle>();
  const element = (isBusy: boolean) => (
    <BottomSheet label="Sheet" ref={sheet} isBusy={isBusy}>
      <Text>Thursday</Text>
    </BottomSheet>
  );
  await render(element(true));
  expect(screen.queryByText('Thursday')).toBeNull();
  await act(() => sheet.current!.open());
  await settle();
  await leave();
  await settle();
  expect(screen.getByText('Thursday')).toBeVisible();

  await screen.rerender(element(false));
  await leave();
  await settle();
  expect(screen.queryByText('Thursday')).toBeNull();
});

test('stays open if it is opened again while closing', async () => {
  const sheet = createRef<BottomSheetHandle>();
  await render(
    <BottomSheet label="Sheet" ref={sheet}>
      <Text>Thursday</Text>
    </BottomSheet>,
  );
  await act(() => sheet.current!.open());
  await settle();
  await act(() => sheet.current!.close());
  // Open the sheet again while it is closing: in tests, every animation takes 16 ms.
  await act(() => jest.advanceTimersByTime(5));
  await act(() => sheet.current!.open());
  await settle();
  expect(screen.getByText('Thursday')).toBeVisible();
});

test('stays closed if it is closed right after opening', async () => {
  const sheet = createRef<BottomSheetHandle>();
  await render(
    <BottomSheet label="Sheet" ref={sheet}>
      <Text>Thursday</Text>
    </BottomSheet>,
  );
  await act(() => {
    sheet.current!.open();
    sheet.current!.close();
  });
  await settle();
  expect(screen.queryByText('Thursday')).toBeNull();
  await act(() => {
    sheet.current!.close();
    sheet.current!.open();
  });
  await settle();
  expect(screen.getByText('Thursday')).toBeVisible();
});

const close = jest.fn();
let panel: SlidingUpPanelHandle;

const element = (visible: boolean, closeTitle?: string) => (
  <SlidingUpPanel
    label="Panel"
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

test('mounts the content of a `SlidingUpPanel` only while it is visible', async () => {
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
  ['its parent', () => act(() => panel.onClose())],
])('calls `onClose` after a `SlidingUpPanel` was closed by %s', async (_, act_) => {
  await render(element(true, ''));
  await act_();
  await act(() => jest.advanceTimersByTime(499));
  expect(close).not.toHaveBeenCalled();
  await act(() => jest.advanceTimersByTime(1));
  expect(close).toHaveBeenCalledTimes(1);
});

test("doesn't call `onClose` when the parent hides a `SlidingUpPanel` by its `visible` prop", async () => {
  await render(element(true));
  await screen.rerender(element(false));
  await act(() => jest.advanceTimersByTime(1000));
  expect(screen.queryByText('Accounts')).toBeNull();
  expect(close).not.toHaveBeenCalled();
});

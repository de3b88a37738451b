import { act, fireEvent, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { EventBus } from '@/core/eventBus';
import { get } from '@/i18n';
import { BottomSheet, type BottomSheetHandle } from './BottomSheet';
import { Text } from './Text';
import { render } from './testing/render';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const settle = () => act(() => jest.advanceTimersByTime(1000));

test.each([
  ['a press beside it', () => fireEvent.press(screen.getByRole('button', { name: get('CLOSE') }))],
  ["Android's back key", () => fireEvent(screen.root!, 'requestClose')],
  [
    'what a notification opens',
    () => act(() => EventBus.emit('ON_CLICKED_PUSH_NOTIFICATION', true)),
  ],
])('opens for its owner and closes by %s', async (_, leave) => {
  const sheet = createRef<BottomSheetHandle>();
  await render(
    <BottomSheet ref={sheet}>
      <Text>Thursday</Text>
    </BottomSheet>,
  );
  expect(screen.queryByText('Thursday')).toBeNull();
  await act(() => sheet.current!.open());
  await settle();
  expect(screen.getByText('Thursday')).toBeVisible();

  await leave();
  await settle();
  expect(screen.queryByText('Thursday')).toBeNull();
});

test('opened again on its way down it stays', async () => {
  const sheet = createRef<BottomSheetHandle>();
  await render(
    <BottomSheet ref={sheet}>
      <Text>Thursday</Text>
    </BottomSheet>,
  );
  await act(() => sheet.current!.open());
  await settle();
  await act(() => sheet.current!.close());
  // Every movement takes 16 ms in a test.
  await act(() => jest.advanceTimersByTime(5));
  await act(() => sheet.current!.open());
  await settle();
  expect(screen.getByText('Thursday')).toBeVisible();
});

test('opened and closed in one moment it ends closed', async () => {
  const sheet = createRef<BottomSheetHandle>();
  await render(
    <BottomSheet ref={sheet}>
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

import { act, fireEvent, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { EventBus } from '@/core/eventBus';
import { get } from '@/i18n';
import { Text } from '../basics/Text';
import { render } from '../testing/render';
import { BottomSheet, type BottomSheetHandle } from './BottomSheet';

// Test with the Android version of `Layer`, which handles the back key.
jest.mock('./Layer', () => jest.requireActual('./Layer.tsx'));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const settle = () => act(() => jest.advanceTimersByTime(1000));

test.each([
  ['a press beside it', () => fireEvent.press(screen.getByRole('button', { name: get('CLOSE') }))],
  ["Android's back key", () => fireEvent(screen.root!, 'requestClose')],
  ['an opened notification', () => act(() => EventBus.emit('ON_CLICKED_PUSH_NOTIFICATION', true))],
])('closes a sheet with %s, but not while its content is being sent', async (_, leave) => {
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

test('keeps a sheet open if it is opened again while closing', async () => {
  const sheet = createRef<BottomSheetHandle>();
  await render(
    <BottomSheet label="Sheet" ref={sheet}>
      <Text>Thursday</Text>
    </BottomSheet>,
  );
  await act(() => sheet.current!.open());
  await settle();
  await act(() => sheet.current!.close());
  // In tests, every animation takes 16 ms: open the sheet again while it is still closing.
  await act(() => jest.advanceTimersByTime(5));
  await act(() => sheet.current!.open());
  await settle();
  expect(screen.getByText('Thursday')).toBeVisible();
});

test('keeps a sheet closed if it is closed right after opening', async () => {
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

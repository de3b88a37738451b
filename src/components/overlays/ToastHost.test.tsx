import { act, fireEvent, screen } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';
import { showToast } from '@/core/toast';
import { Text } from '../basics/Text';
import { SubmitBar } from '../forms/SubmitBar';
import { render } from '../testing/render';
import { ToastHost } from './ToastHost';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('shows a toast above the buttons at the bottom of the screen', async () => {
  await render(
    <>
      <SubmitBar>
        <Text>Cancel</Text>
      </SubmitBar>
      <ToastHost />
    </>,
  );
  const bottom = async () => {
    await act(() => showToast('Saved'));
    const style = StyleSheet.flatten(screen.getByRole('alert').parent!.props.style);
    await act(() => jest.advanceTimersByTime(5000));
    return style.bottom;
  };
  const before = await bottom();
  await fireEvent(screen.getByText('Cancel').parent!, 'layout', {
    nativeEvent: { layout: { height: 130 } },
  });
  expect(await bottom()).toBe(before + 130);
});

test('hides a toast after a few seconds, or when the next toast is shown', async () => {
  await render(<ToastHost />);
  const pass = (seconds: number) => act(() => jest.advanceTimersByTime(seconds * 1000));
  await act(() => showToast('Saved'));
  await pass(3);
  await act(() => showToast('The network is down'));
  await pass(3);
  expect(screen.getByRole('alert')).toHaveTextContent('The network is down');
  await pass(1);
  expect(screen.queryByRole('alert')).toBeNull();
});

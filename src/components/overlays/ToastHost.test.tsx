import { act, screen } from '@testing-library/react-native';
import { showToast } from '@/core/toast';
import { render } from '../testing/render';
import { ToastHost } from './ToastHost';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('a toast goes by itself, or for the next one, which has its own time', async () => {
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

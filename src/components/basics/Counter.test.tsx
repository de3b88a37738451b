import { act, screen } from '@testing-library/react-native';
import { EventBus } from '@/core/eventBus';
import { render } from '../testing/render';
import { Counter, remainingText } from './Counter';

const reachEnd = jest.fn();
const announce = jest.fn();

beforeEach(() => {
  jest.useFakeTimers();
  jest.clearAllMocks();
  EventBus.on('CounterReachedToEnd', announce);
});
afterEach(() => {
  EventBus.removeListener('CounterReachedToEnd', announce);
  jest.useRealTimers();
});

const count = (milliseconds: number) =>
  render(<Counter fromDate={0} toDate={milliseconds} onReachEnd={reachEnd} />);
const pass = (milliseconds: number) => act(() => jest.advanceTimersByTime(milliseconds));

test('counts down and tells of its end once', async () => {
  await count(90_000);
  expect(screen.getByText('01:30')).toBeVisible();
  await pass(1000);
  expect(screen.getByText('01:29')).toBeVisible();
  await pass(88_000);
  expect(announce).not.toHaveBeenCalled();
  await pass(5000);
  expect(screen.getByText('00:00')).toBeVisible();
  expect(announce.mock.calls).toEqual([[true]]);
  expect(reachEnd).toHaveBeenCalledTimes(1);
});

test.each([
  ['switched off', () => EventBus.emit('turnOffCounter')],
  ['removed', () => screen.unmount()],
])('a counter that is %s tells nothing any more', async (_, stop) => {
  await count(10_000);
  await pass(3000);
  await act(async () => void (await stop()));
  await pass(20_000);
  expect(announce).not.toHaveBeenCalled();
  expect(reachEnd).not.toHaveBeenCalled();
});

test.each([
  [125 * 60_000, '05:00'],
  [1500, '00:01'],
  [-3000, '00:00'],
])('%i ms are shown as %s', (time, text) => expect(remainingText(time)).toBe(text));

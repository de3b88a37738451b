import { act, screen } from '@testing-library/react-native';
import { EventBus } from '@/core/eventBus';
import { render } from '../testing/render';
import { Counter, remainingText } from './Counter';

const onReachEnd = jest.fn();
const onEndEvent = jest.fn();

beforeEach(() => {
  jest.useFakeTimers();
  jest.clearAllMocks();
  EventBus.on('CounterReachedToEnd', onEndEvent);
});
afterEach(() => {
  EventBus.removeListener('CounterReachedToEnd', onEndEvent);
  jest.useRealTimers();
});

const count = (milliseconds: number) =>
  render(<Counter fromDate={0} toDate={milliseconds} onReachEnd={onReachEnd} />);
const advance = (milliseconds: number) => act(() => jest.advanceTimersByTime(milliseconds));

test('counts down to 00:00, and emits the end event only once', async () => {
  await count(90_000);
  expect(screen.getByText('01:30')).toBeVisible();
  await advance(1000);
  expect(screen.getByText('01:29')).toBeVisible();
  await advance(88_000);
  expect(onEndEvent).not.toHaveBeenCalled();
  await advance(5000);
  expect(screen.getByText('00:00')).toBeVisible();
  expect(onEndEvent.mock.calls).toEqual([[true]]);
  expect(onReachEnd).toHaveBeenCalledTimes(1);
});

test.each([
  ['switched off', () => EventBus.emit('turnOffCounter')],
  ['removed', () => screen.unmount()],
])("doesn't report the end of a countdown that was %s", async (_, stop) => {
  await count(10_000);
  await advance(3000);
  await act(async () => void (await stop()));
  await advance(20_000);
  expect(onEndEvent).not.toHaveBeenCalled();
  expect(onReachEnd).not.toHaveBeenCalled();
});

test.each([
  [125 * 60_000, '05:00'],
  [1500, '00:01'],
  [-3000, '00:00'],
])('formats the minutes and seconds of a remaining time of %i ms as %s', (time, text) =>
  expect(remainingText(time)).toBe(text),
);

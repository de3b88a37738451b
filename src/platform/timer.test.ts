import { startTimer } from './timer';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('ticks once a period, and makes up for the time it was held back', () => {
  const onTick = jest.fn();
  startTimer(1000, onTick);
  jest.advanceTimersByTime(3000);
  expect(onTick).toHaveBeenCalledTimes(3);
  // The system stops timers for a minute, but not the clock.
  jest.setSystemTime(Date.now() + 60_000);
  jest.advanceTimersByTime(1000);
  expect(onTick).toHaveBeenCalledTimes(64);
});

test('stops at once, also in the middle of making up', () => {
  const onTick = jest.fn(() => stop());
  const stop = startTimer(1000, onTick);
  jest.setSystemTime(Date.now() + 60_000);
  jest.advanceTimersByTime(5000);
  expect(onTick).toHaveBeenCalledTimes(1);
});

import { startTimer } from './timer';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test("calls a timer's handler for every period, even those in which the app was paused", () => {
  const onTick = jest.fn();
  startTimer(1000, onTick);
  jest.advanceTimersByTime(3000);
  expect(onTick).toHaveBeenCalledTimes(3);
  // The system pauses timers for a minute, but the clock continues.
  jest.setSystemTime(Date.now() + 60_000);
  jest.advanceTimersByTime(1000);
  expect(onTick).toHaveBeenCalledTimes(64);
});

test('makes no more delayed calls after the timer was stopped', () => {
  const onTick = jest.fn(() => stop());
  const stop = startTimer(1000, onTick);
  jest.setSystemTime(Date.now() + 60_000);
  jest.advanceTimersByTime(5000);
  expect(onTick).toHaveBeenCalledTimes(1);
});

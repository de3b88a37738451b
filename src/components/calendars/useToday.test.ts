import { act, renderHook } from '@testing-library/react-native';
import { useToday } from './useToday';

afterEach(() => jest.useRealTimers());

test.each([
  ['daylight saving time begins', '2027-03-28', '2027-03-29'],
  ['daylight saving time ends', '2027-10-31', '2027-11-01'],
  ['the year ends', '2026-12-31', '2027-01-01'],
])('returns the next day after midnight on the day on which %s', async (_what, day, nextDay) => {
  jest.useFakeTimers({ now: new Date(`${day}T00:30:00`) });
  const { result } = await renderHook(useToday);
  const untilMidnight = new Date(`${nextDay}T00:00:00`).getTime() - Date.now();
  await act(() => jest.advanceTimersByTime(untilMidnight - 1000));
  expect(result.current).toBe(day);
  await act(() => jest.advanceTimersByTime(3000));
  expect(result.current).toBe(nextDay);
});

/*
 * Checks the calculation of the end and the duration under a fixed clock, and then the dialog
 * against a simulated server. Tests that fake the clock restore the real one at their end, because
 * others wait for requests. `openBox` collects the callbacks in the order of their calls, which
 * shows whether the dialog ended as finished or cancelled.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { setUpInterpreter } from '../testing/interpreterSession';
import { Availability, hoursUntil, isAllowedDuration, nextAt } from './Availability';

const session = setUpInterpreter();
const PATH = 'translators/availability';

// The clock stands at 14:20:40 and begun minutes count in full: until 14:26 there are 5 minutes
// and 20 seconds, hence "0:6", the shortest duration allowed. 14:20 has already passed within the
// current minute and gives zero, while 14:19 means tomorrow.
test.each([
  ['09:00', '18:40', true],
  ['15:20', '1:0', true],
  ['14:26', '0:6', true],
  ['14:25', '0:5', false],
  ['14:20', '0:0', false],
  ['14:19', '23:59', true],
])(
  'calculates that an availability from 14:20 to %s lasts %s hours (can be chosen: %s)',
  (time, hours, isAllowed) => {
    jest.useFakeTimers({ now: new Date('2026-03-05T14:20:40') });
    const until = nextAt(time);
    expect(hoursUntil(until)).toBe(hours);
    expect(isAllowedDuration(hours)).toBe(isAllowed);
    // The chosen end can pass while the form is open: the remaining time is then zero.
    jest.setSystemTime(until.add(1, 'minute').toDate());
    expect(hoursUntil(until)).toBe('0:0');
    jest.useRealTimers();
  },
);

// From 22:00 to 08:00 the clock face advances ten hours. The skipped hour in March makes that nine
// real hours, and the repeated one in October eleven.
test.each([
  ['begins', '2030-03-30T22:00:00+01:00', '9:0'],
  ['ends', '2030-10-26T22:00:00+02:00', '11:0'],
])(
  'counts the real hours of an availability in the night when summer time %s',
  (_title, now, hours) => {
    jest.useFakeTimers({ now: new Date(now) });
    expect(hoursUntil(nextAt('08:00'))).toBe(hours);
    jest.useRealTimers();
  },
);

const openBox = async () => {
  const outcomes: string[] = [];
  // Puts the dialog's scene on the stack first, so that the tests can see it being closed.
  app.scenes.push({ key: 'availability' });
  const { unmount } = await render(
    <Availability
      onFinished={() => outcomes.push('finished')}
      onCancelled={() => outcomes.push('cancelled')}
    />,
    session.store,
  );
  return { outcomes, unmount };
};

test('saves one hour of availability by default, even at the second attempt', async () => {
  const { outcomes, unmount } = await openBox();
  const confirm = () => fireEvent.press(screen.getByRole('button', { name: 'Confirm' }));
  // Fails a single request, so the second attempt succeeds.
  session.server.fail(PATH, 500, { message: 'Not now' }, 1);
  await confirm();
  await session.until(() => session.scenes().includes('notificationModal'));
  expect(outcomes).toEqual([]);

  await confirm();
  await session.until(() => outcomes.length);
  // Unmounting is what reports a cancellation, so it must happen before the check that only
  // "finished" was recorded.
  await unmount();
  expect(outcomes).toEqual(['finished']);
  expect(session.scenes()).not.toContain('availability');
  expect(session.requests(PATH).at(-1)!.body).toEqual({
    available: true,
    available_for_hours: '01:00',
  });
});

test('proposes an end in one real hour when summer time begins within that hour', async () => {
  // One real hour after 01:30 the clock shows 03:30, since it jumps from 02:00 to 03:00.
  // `advanceTimers` keeps the fake clock running along with real time.
  jest.useFakeTimers({ now: new Date('2030-03-31T01:30:00'), advanceTimers: true });
  const { unmount } = await openBox();
  screen.getByRole('button', { name: /03:30$/ });
  await unmount();
  jest.useRealTimers();
});

test('updates the default end of the availability as time passes', async () => {
  jest.useFakeTimers({ now: new Date('2026-03-05T14:20:40') });
  await openBox();
  screen.getByRole('button', { name: /15:20$/ });
  // Twenty seconds take the clock from 14:20:40 to 14:21:00, the moment at which the proposed end
  // must change.
  await act(() => jest.advanceTimersByTime(20_000));
  screen.getByRole('button', { name: /15:21$/ });
  jest.useRealTimers();
});

test('sends no availability when the interpreter presses Cancel', async () => {
  const { outcomes, unmount } = await openBox();
  await fireEvent.press(screen.getByRole('button', { name: 'Cancel' }));
  // Pressing Cancel only closes the scene; the callback follows when the component is unmounted.
  expect(session.scenes()).toEqual([]);
  await unmount();
  expect([outcomes, session.requestLines(PATH)]).toEqual([['cancelled'], []]);
});

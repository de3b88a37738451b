import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { app } from '@/core/testing/app';
import { AvailabilityRow } from '../offers/PotentialBooking';
import { setUpInterpreter } from '../testing/interpreterSession';
import { Availability, hoursUntil, isAllowedDuration, nextAt } from './Availability';

const session = setUpInterpreter();
const PATH = 'translators/availability';

test.each([
  ['09:00', '18:40', true],
  ['15:20', '1:0', true],
  ['14:26', '0:6', true],
  ['14:25', '0:5', false],
  ['14:20', '0:0', false],
  ['14:19', '23:59', true],
])('at 14:20, until %s is %s hours', (time, hours, isLongEnough) => {
  jest.useFakeTimers({ now: new Date('2026-03-05T14:20:40') });
  const until = nextAt(time);
  expect(hoursUntil(until)).toBe(hours);
  expect(isAllowedDuration(hours)).toBe(isLongEnough);
  // Nobody is taken for available until tomorrow who thought about it for too long.
  jest.setSystemTime(until.add(1, 'minute').toDate());
  expect(hoursUntil(until)).toBe('0:0');
  jest.useRealTimers();
});

test.each([
  ['begins', '2030-03-30T22:00:00+01:00', '9:0'],
  ['ends', '2030-10-26T22:00:00+02:00', '11:0'],
])(
  'in the night when summer time %s, what is stored ends as the clock shows it',
  (_, now, hours) => {
    jest.useFakeTimers({ now: new Date(now) });
    expect(hoursUntil(nextAt('08:00'))).toBe(hours);
    jest.useRealTimers();
  },
);

const openBox = async () => {
  const outcomes: string[] = [];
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

test('an hour is stored untouched; after a failure it can be tried again', async () => {
  const { outcomes, unmount } = await openBox();
  const confirm = () => fireEvent.press(screen.getByRole('button', { name: 'Confirm' }));
  session.server.fail(PATH, 500, { message: 'Not now' }, 1);
  await confirm();
  await session.until(() => session.scenes().includes('notificationModal'));
  expect(outcomes).toEqual([]);

  await confirm();
  await session.until(() => outcomes.length);
  await unmount();
  expect(outcomes).toEqual(['finished']);
  expect(session.scenes()).not.toContain('availability');
  expect(session.requests(PATH).at(-1)!.body).toEqual({
    available: true,
    available_for_hours: '01:00',
  });
});

test('the hour that nobody changed goes on with the clock', async () => {
  jest.useFakeTimers({ now: new Date('2026-03-05T14:20:40') });
  await openBox();
  screen.getByRole('button', { name: /15:20$/ });
  await act(() => jest.advanceTimersByTime(20_000));
  screen.getByRole('button', { name: /15:21$/ });
  jest.useRealTimers();
});

test('however it is left, the switch hears that nothing was stored', async () => {
  const { outcomes, unmount } = await openBox();
  await fireEvent.press(screen.getByRole('button', { name: 'Cancel' }));
  expect(session.scenes()).toEqual([]);
  await unmount();
  expect([outcomes, session.requestLines(PATH)]).toEqual([['cancelled'], []]);
});

describe('the switch', () => {
  const toggle = () => fireEvent.press(screen.getByRole('switch'));
  const isOn = () => screen.getByRole('switch').props.accessibilityState?.checked;
  const show = async (available: boolean) => {
    Config.AVAILABILITY = 'true';
    session.server.data.people.find(({ id }) => id === 201)!.translator_data!.available = available;
    await session.signIn(201);
    await render(<AvailabilityRow />, session.store);
  };

  test('goes on while it is asked for how long, and back when that is left', async () => {
    await show(false);
    await toggle();
    expect([isOn(), session.scenes()]).toEqual([true, ['availability']]);
    await act(async () => app.scenes[0].params!.onCancelled());
    expect(isOn()).toBe(false);
    expect(session.requestLines(PATH)).toEqual([]);
  });

  test('shows what is stored when the answer was lost, which is no failure', async () => {
    await show(true);
    session.server.dropResponses(PATH, 1);
    await toggle();
    await session.until(() => session.requests(PATH).length && !session.state().user.loading);
    expect([isOn(), session.scenes()]).toEqual([false, []]);
  });

  test.each([
    ['goes off', false],
    ['goes back on when that was not stored', true],
  ])('%s', async (_what, isRefused) => {
    await show(true);
    if (isRefused) session.server.fail(PATH, 500);
    await toggle();
    expect(isOn()).toBe(false);
    await session.until(() => session.requests(PATH).length && !session.state().user.loading);
    expect(isOn()).toBe(isRefused);
    expect(session.requests(PATH)[0].body).toEqual({ available: false, available_for_hours: 0 });
  });
});

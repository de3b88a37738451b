/*
 * Checks that the switch shows the requested state at once and falls back to the saved one when
 * the request ends or the choice is cancelled. The simulated server can reject a request or lose
 * its response, so the tests cover both a change that wasn't stored and one that was stored
 * without an answer.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { app } from '@/core/testing/app';
import '@/store/testing/fastTimers';
import { setUpInterpreter } from '../testing/interpreterSession';
import { AvailabilityRow } from './AvailabilityRow';

const session = setUpInterpreter();
const PATH = 'translators/availability';

const toggle = () => fireEvent.press(screen.getByRole('switch'));
const isOn = () => screen.getByRole('switch').props.accessibilityState?.checked;
/**
 * The order matters: the server's record is set before signing in, so the loaded profile contains
 * it. The row renders nothing unless the setting is the text "true".
 */
const show = async (available: boolean) => {
  Config.AVAILABILITY = 'true';
  session.server.data.people.find(({ id }) => id === 201)!.translator_data!.available = available;
  await session.signIn(201);
  await render(<AvailabilityRow />, session.store);
};

test('switches the availability off again when the interpreter cancels the choice of hours', async () => {
  await show(false);
  await toggle();
  expect([isOn(), session.scenes()]).toEqual([true, ['availability']]);
  // Calls what the dialog would call on closing, since the scene is only recorded here.
  await act(async () => app.scenes[0].params!.onCancelled());
  expect(isOn()).toBe(false);
  expect(session.requestLines(PATH)).toEqual([]);
});

test('shows the availability as saved when only the response was lost', async () => {
  await show(true);
  // The server stores the change but its answer gets lost, so the switch has to end up off.
  session.server.dropResponses(PATH, 1);
  await toggle();
  // Nothing is loading before the request starts either, so the wait also requires that the
  // request has arrived.
  await session.until(() => session.requests(PATH).length && !session.state().user.loading);
  expect([isOn(), session.scenes()]).toEqual([false, []]);
});

test.each([
  ['turns the availability off when its switch is pressed', false],
  ['turns the availability on again when the server rejects the change', true],
])('%s', async (_title, isRejected) => {
  await show(true);
  if (isRejected) session.server.fail(PATH, 500);
  await toggle();
  // Checked before the answer is awaited: the switch is off already, even in the case that is
  // rejected later.
  expect(isOn()).toBe(false);
  await session.until(() => session.requests(PATH).length && !session.state().user.loading);
  expect(isOn()).toBe(isRejected);
  expect(session.requests(PATH)[0].body).toEqual({ available: false, available_for_hours: 0 });
});

test('shows the saved availability soon after the response was lost and the profile failed to load', async () => {
  jest.spyOn(Math, 'random').mockReturnValue(0);
  await show(true);
  await session.sendWithLostResponse(/PUT .*availability/, toggle);
  await session.until(() => 'USER_GET_USER_DETAILS' in session.state().loads.failed);
  // With neither an answer nor a fresh profile, the row can only show the last state it loaded.
  // Once the faults are cleared, the stored change must appear without another press.
  expect(isOn()).toBe(true);
  session.server.clearFaults();
  await session.until(() => !isOn());
});

/*
 * Tests the call overlay together with the store, a test server and a simulated phone line. A test
 * changes the state by actions, by requests to the server or by reports of the line, and then
 * reads texts, roles and styles from the screen. The store and the line are shared by the tests,
 * so `beforeEach` resets the line, signs in again and renders a new overlay.
 */
import { act, fireEvent, render, renderHook, screen } from '@testing-library/react-native';
import { Provider } from 'react-redux';
import type { Action } from '@/core/appStore';
import { theme } from '@/core/theme';
import type { SipCall, SipCallState } from '@/platform/sip';
import { sipLine } from '@/platform/testing/sip';
import { languageLine } from '@/store/languageLine';
import { socketio } from '@/store/socketio';
import { setUpSession, until, untilConnected } from '@/store/testing/session';
import { CallProvider, LanguageLineCallOverlay, useCallContext } from '.';

// Jest moves this call above the imports, so the store already loads the simulated line. `sipLine`
// comes from the same module, which is why its reports reach the calls that the app makes.
jest.mock('@/platform/sip', () => jest.requireActual('@/platform/testing/sip'));

/**
 * The customer is the user of the app. The interpreter acts only through a request with her own
 * token.
 */
const [CUSTOMER, INTERPRETER] = [101, 201];
const { actions } = languageLine;
const session = setUpSession();
/**
 * A function and not a value: each call reads the latest state, so that a condition can wait for a
 * change.
 */
const line = () => session.store.getState().languageLine;
const dispatch = (action: Action) => act(() => session.store.dispatch(action));
/**
 * Takes seconds: `advance(182)` moves the fake clock by 182,000 ms.
 */
const advance = (seconds: number) => act(() => jest.advanceTimersByTime(seconds * 1000));
const untilRendered = (condition: () => unknown) => act(() => until(condition));
const button = (name: string) => screen.getByRole('button', { name });

/**
 * Renders several overlays at once, as when more than one screen is open.
 */
const screens = (count: number) => (
  <Provider store={session.store as never}>
    {Array.from({ length: count }, (_, index) => (
      <LanguageLineCallOverlay key={index} />
    ))}
  </Provider>
);

// The listed functions stay real so that promises and requests to the test server go on while the
// clock stands still.
beforeAll(() =>
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask', 'performance'] }),
);
beforeEach(async () => {
  // Timers that the previous test has left would otherwise fire when this one advances the clock.
  jest.clearAllTimers();
  sipLine.reset();
  await session.signIn(CUSTOMER);
  session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' } as never);
  await render(screens(1));
});

/**
 * Leaves the overlay in the search for an interpreter. The result is the server's record of the
 * booking, on which the first test later waits for a field to be filled.
 */
const bookNow = async () => {
  const order = {
    type: 'phone',
    from_language_id: 3,
    to_language_id: 72,
    date: '2030-01-01',
    time: '10:00:00',
    duration: 30,
    is_immediate: true,
  } as const;
  await dispatch(actions.startConfirmBooking(order));
  screen.getByText('Confirming your booking...');
  // The waiting time is only set once the booking is confirmed and the search has begun.
  await untilRendered(() => line().waitingTime);
  screen.getByText('Finding Interpreter...');
  screen.getByText(`Booking #${line().bookingInfo!.id}`);
  return session.server.data.bookings.at(-1)!;
};

test("calls the partner's phone line when none of the agency's interpreters accepts the booking", async () => {
  const booking = await bookNow();
  // Nobody accepts the booking during this time, so the app goes on to dial the partner.
  await advance(182);
  await untilRendered(() => line().sipCall);
  screen.getByText('1740');
  expect(screen.queryByText('Calling...')).toBeNull();

  // This state has the same phase, 'calling', as the one before it. The text appears now because
  // the panel hides the status only in `PJSIP_INV_STATE_CALLING`.
  await act(() => sipLine.report('PJSIP_INV_STATE_EARLY'));
  screen.getByText('Calling...');
  expect(screen.getByRole('switch', { name: 'Speaker' })).toBeDisabled();

  await act(() => sipLine.report('PJSIP_INV_STATE_CONFIRMED'));
  screen.getByText('Connected');
  // The second press must send the opposite action, such as 'useEarpiece' after 'useSpeaker'. The
  // switch is looked up again each time to read its current state.
  for (const name of ['Speaker', 'Mute microphone']) {
    const control = () => screen.getByRole('switch', { name });
    await fireEvent.press(control());
    expect(control()).toBeChecked();
    await fireEvent.press(control());
    expect(control()).not.toBeChecked();
  }
  await untilRendered(() => booking.partner_interpreter);
  // Wait for all five requests, one for each reported state of the call: late requests would reach
  // the next test.
  await untilRendered(() => session.requestLines('/assign-to').length === 5);

  await fireEvent.press(button('Hang up'));
  screen.getByText('Call ended');
  expect(screen.queryByRole('button', { name: 'Hang up' })).toBeNull();
  // The ended call stays on the screen for a moment, then the overlay closes by itself.
  await advance(1);
  expect(screen.toJSON()).toBeNull();
});

test('shows in the bar of a minimized call that an interpreter has accepted the booking', async () => {
  // Connect the customer's socket before booking, so that events from the server can reach the
  // app.
  await dispatch(socketio.actions.init());
  await act(() => untilConnected(() => session.server.emit(CUSTOMER, 'hello')));
  // The interpreter can't accept the booking while she has another one: complete her current
  // booking.
  session.server.advance(5002, 'completed');
  const { id } = await bookNow();
  await fireEvent.press(button('Minimize'));
  // The bar shows no booking number, so its absence proves that the full view is gone.
  expect(screen.queryByText(`Booking #${id}`)).toBeNull();
  screen.getByText('Finding Interpreter...');

  // A plain request, because the store in this test belongs to the customer.
  const accept = () =>
    fetch(`${session.server.url}api/v3/core/bookings/${id}/accept?locale=se`, {
      method: 'POST',
      headers: {
        Authorization: `Bearer token-${INTERPRETER}`,
        'Content-Type': 'application/json',
      },
      body: JSON.stringify({ created_via: 'qm-mobile-ios', accepted_via: 'qm-mobile-ios' }),
    });
  // The request and the wait share one `act`, so that the resulting changes are rendered before
  // the texts are read. The waiting time becomes null when the search ends.
  await act(async () => {
    expect((await accept()).status).toBe(200);
    await until(() => line().waitingTime === null);
  });
  screen.getByText('Booking accepted:');
  // The name has no handler of its own: the press goes up to the bar, which opens the full view.
  await fireEvent.press(screen.getByText('Samira Haddad'));
  screen.getByText(`#${id}`);
  screen.getByText('Interpreter: Samira Haddad');
  screen.getByText(/^Reachable by number: 07/);
  await fireEvent.press(button('OK'));
  // Closing must also clear the booking in the store, not just hide the overlay. The partner gets
  // no request, since the agency's own interpreter took the booking.
  expect([screen.toJSON(), line().bookingInfo]).toEqual([null, null]);
  expect(session.requestLines('partner')).toEqual([]);
});

/**
 * Puts a call straight into the store, without a booking or a reported state. Apart from the two
 * given fields, it is the current call of the simulated line.
 */
const callIn = (state: SipCallState, lastStatusCode: SipCall['lastStatusCode'] = null) =>
  actions.setSIPCall({ ...sipLine.current, state, lastStatusCode });

// The undefined colour stands for a bar without an edge: while the call is still 'calling', the
// moving line takes its place.
test.each<[SipCallState, string, string | undefined]>([
  ['PJSIP_INV_STATE_CALLING', 'Calling...', undefined],
  ['PJSIP_INV_STATE_CONFIRMED', 'Connected...', '#24BD8E'],
  ['PJSIP_INV_STATE_DISCONNECTED', 'Call ended...', theme.colors.danger],
])(
  'shows the call state %s as "%s" in the bar of a minimized call',
  async (state, title, edgeColor) => {
    await dispatch(actions.setOpen(true));
    await dispatch(actions.setMinimized(true));
    await dispatch(callIn(state));
    screen.getByText(title);
    expect(screen.getByRole('button')).toHaveStyle({ borderTopColor: edgeColor });
  },
);

test('shows "The line is busy" when the called number is busy', async () => {
  await dispatch(actions.setOpen(true));
  // Both values are needed: `isBusy` ignores the status code unless the call has ended.
  await dispatch(callIn('PJSIP_INV_STATE_DISCONNECTED', 'PJSIP_SC_BUSY_HERE'));
  screen.getByText('Call ended');
  screen.getByText('The line is busy');
});

test('requests the call permission only once each time the call overlay opens', async () => {
  sipLine.permission = false;
  // Two overlays are mounted when the call opens, and a third joins while it is open. They share
  // one flag, so a single request is expected. Minimizing doesn't count as closing, so it causes
  // no second request.
  await screen.rerender(screens(2));
  await dispatch(actions.setOpen(true));
  await screen.rerender(screens(3));
  await dispatch(actions.setMinimized(true));
  expect(sipLine.rationales).toEqual([
    expect.objectContaining({ title: 'App permission', buttonNeutral: 'Ask me later' }),
  ]);
  expect(line().callPermission).toBe(false);

  sipLine.permission = true;
  // The reset closes the overlay, which clears the shared flag. The next opening may then ask
  // again, so the count goes from 1 to 2.
  await dispatch(actions.reset());
  await dispatch(actions.setOpen(true));
  expect([sipLine.rationales.length, line().callPermission]).toEqual([2, true]);
});

test('provides the state of a call screen, and throws an error outside of `CallProvider`', async () => {
  const { result } = await renderHook(useCallContext, { wrapper: CallProvider });
  const flags = () => [result.current.isOpen, result.current.isMinimized];
  expect(flags()).toEqual([true, false]);
  await act(() => result.current.onMinimize());
  await act(() => result.current.setOpen(false));
  expect(flags()).toEqual([false, true]);
  await act(() => result.current.onFullView());
  await act(() => result.current.openCall());
  expect(flags()).toEqual([true, false]);

  // The hook throws on purpose here: keep the error that React logs out of the test output.
  const failure = jest.spyOn(console, 'error').mockImplementation(() => {});
  await expect(renderHook(useCallContext)).rejects.toThrow(
    'useCallContext must be used within a CallProvider',
  );
  failure.mockRestore();
});

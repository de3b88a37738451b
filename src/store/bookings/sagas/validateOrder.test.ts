/*
 * Checks what happens between sending an order form and opening its confirmation: the validation,
 * the question about similar bookings, and the errors that keep the form open. The tests dispatch
 * `validateBooking` against a simulated server and then look at the front scene and the loading
 * flag. Holding the `/validate` request lets them change the scenes while the saga waits.
 */
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { until } from '../../testing/session';
import {
  actions,
  createRequest,
  openBookingsRequest,
  takeMessage,
  open,
  order,
  session,
  press,
  scenes,
  state,
} from './testing/customer';

const dispatch = (action: any) => session.store.dispatch(action);
const inFront = () => app.scenes.at(-1)!;
/**
 * `form` is just handed on to the confirmation, so an empty object will do; the first test checks
 * that it arrives there.
 */
const draft = { data: order(), form: {} as never };

beforeEach(() => void open('subCustomerMyBooking', 'editBooking'));

test.each([
  ['a single booking', undefined],
  ['a series', { isRecurring: true, isAdd: true }],
])('opens the confirmation of %s if the order is valid', async (_, advanceBooking) => {
  // A daily series that starts and ends on the same day has exactly one date, which the check of
  // `recurring_dates` below relies on.
  const series = {
    repeat_frequency: 'daily',
    start_on_date: order().date,
    end_on_date: order().date,
  };
  const data = advanceBooking ? { ...order(), ...series } : order();
  dispatch(actions.validateBooking({ ...draft, data }, advanceBooking));
  // Checked without waiting: the spinner has to show as soon as the action is dispatched.
  expect(state().loading).toBe(true);
  await until(() => inFront().key === 'bookingConfirmation');
  const { validationResponse, ...rest } = inFront().params!;
  expect(rest).toEqual({ advanceBooking, booking: data, form: draft.form });
  expect(validationResponse).toMatchObject({ status: 'success' });
  expect(validationResponse.recurring_dates).toEqual(advanceBooking && [order().date]);
  expect(state().loading).toBe(false);
});

test('doesn’t open the confirmation of an order when the user has left its form', async () => {
  const release = session.server.hold('/validate');
  dispatch(actions.validateBooking(draft));
  app.scenes.pop();
  release();
  // The end of loading shows that the validation is over, so a confirmation would have had its
  // chance to open.
  await until(() => !state().loading);
  expect(scenes()).toEqual(['subCustomerMyBooking']);
});

test.each([
  ['before', true],
  ['during', false],
])(
  'opens no order confirmation over a notification that appeared %s the validation',
  async (_when, isEarly) => {
    const release = session.server.hold('/validate');
    if (isEarly) open('bookingNotificationModal');
    dispatch(actions.validateBooking(draft));
    if (!isEarly) open('bookingNotificationModal');
    release();
    await until(() => !state().loading);
    expect(inFront().key).toBe('bookingNotificationModal');
    // The confirmation is postponed, not dropped: it follows once the notification is closed.
    app.scenes.pop();
    await until(() => inFront().key === 'bookingConfirmation');
  },
);

test('asks before a similar booking is ordered', async () => {
  const { date, time } = order();
  // Has the same start as the order, which makes the two similar.
  const { id } = session.addBooking({
    customer_id: 101,
    from_language_id: 3,
    due: `${date} ${time}`,
  });
  const ask = async () => {
    dispatch(actions.validateBooking(draft));
    await until(() => inFront().key === 'notificationModal');
    expect(inFront().params!.label).toContain(String(id));
  };
  await ask();
  press(get('NO'));
  expect(inFront().key).toBe('editBooking');
  // Declining leaves the form open and isn't remembered, so the same order leads to the same
  // question again.
  await ask();
  press(get('YES'));
  expect(scenes().slice(-2)).toEqual(['editBooking', 'bookingConfirmation']);
});

test('opens the wait for an immediate booking that was lost long ago if no other is wanted', async () => {
  const immediate = (time: string) => order({ is_immediate: 1, time });
  session.server.dropResponses(createRequest, 1);
  // Together with the dropped response, this leaves the app unable to tell whether the order was
  // placed, so it remembers the order as unconfirmed.
  session.server.fail(openBookingsRequest, 0, '', 1);
  dispatch(actions.createBooking(immediate('10:00:00')));
  await takeMessage();
  // Starts 30 minutes later than the lost order. Immediate bookings are matched without their
  // start, so the one from 10:00 is still found.
  dispatch(actions.validateBooking({ ...draft, data: immediate('10:30:00') }));
  await until(() => inFront().key === 'notificationModal');
  press(get('NO'));
  // Declining a second booking leads to the counter for the one that already exists.
  await until(() => inFront().key === 'bookingCounter');
});

test.each([
  ['in the past', { date: '2020-01-01' }, 'CANT_CREATE_BOOKING_IN_PAST'],
  ['sent without a network', {}, 'NETWORK_ERROR'],
])('keeps the order form open when the order is %s', async (_why, changes, key) => {
  // The expected text also selects the fault: the order in the past needs none.
  if (key === 'NETWORK_ERROR') session.server.fail('/validate', 0);
  dispatch(actions.validateBooking({ ...draft, data: order(changes) }));
  expect((await takeMessage()).label).toBe(get(key));
  expect([state().loading, inFront().key]).toEqual([false, 'editBooking']);
});

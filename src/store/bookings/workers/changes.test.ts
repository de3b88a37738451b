import { app } from '@/core/testing/app';
import type { LocalFile } from '@/core/http/httpClient';
import { get } from '@/i18n';
import { bookingChange } from '../../testing/bookingChange';
import { until } from '../../testing/session';
import type { Booking } from '../records';
import {
  actions,
  takeMessage,
  open,
  order,
  session,
  createFile,
  press,
  scenes,
  state,
} from './testing/customer';

const dispatch = (action: any) => session.store.dispatch(action);
const inFront = () => app.scenes.at(-1)!;
const draft = { data: order(), form: {} as never };

beforeEach(() => void open('subCustomerMyBooking', 'editBooking'));

test.each([undefined, { isRecurring: true, isAdd: true }])(
  'a checked order goes on to its confirmation (%j)',
  async (advanceBooking) => {
    const series = {
      repeat_frequency: 'daily',
      start_on_date: order().date,
      end_on_date: order().date,
    };
    const data = advanceBooking ? { ...order(), ...series } : order();
    dispatch(actions.validateBooking({ ...draft, data }, advanceBooking));
    expect(state().loading).toBe(true);
    await until(() => inFront().key === 'bookingConfirmation');
    const { validationResponse, ...rest } = inFront().params!;
    expect(rest).toEqual({ advanceBooking, booking: data, form: draft.form });
    expect(validationResponse).toMatchObject({ status: 'success' });
    expect(validationResponse.recurring_dates).toEqual(advanceBooking && [order().date]);
    expect(state().loading).toBe(false);
  },
);

test('whoever has left the form before the answer stays where they are', async () => {
  const answer = session.server.hold('/validate');
  dispatch(actions.validateBooking(draft));
  app.scenes.pop();
  answer();
  await until(() => !state().loading);
  expect(scenes()).toEqual(['subCustomerMyBooking']);
});

test.each([true, false])(
  'a notification over the form can be read before its order goes on (%s)',
  async (isEarly) => {
    const answer = session.server.hold('/validate');
    if (isEarly) open('bookingNotificationModal');
    dispatch(actions.validateBooking(draft));
    if (!isEarly) open('bookingNotificationModal');
    answer();
    await until(() => !state().loading);
    expect(inFront().key).toBe('bookingNotificationModal');
    app.scenes.pop();
    await until(() => inFront().key === 'bookingConfirmation');
  },
);

test('an order like another is asked about first', async () => {
  const { date, time } = order();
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
  await ask();
  press(get('YES'));
  expect(scenes().slice(-2)).toEqual(['editBooking', 'bookingConfirmation']);
});

test.each([
  ['in the past', { date: '2020-01-01' }, 'CANT_CREATE_BOOKING_IN_PAST'],
  ['without a network', {}, 'NETWORK_ERROR'],
])('an order %s is not confirmed, and the form stays', async (_why, changes, key) => {
  if (key === 'NETWORK_ERROR') session.server.fail('/validate', 0);
  dispatch(actions.validateBooking({ ...draft, data: order(changes) }));
  expect((await takeMessage()).label).toBe(get(key));
  expect([state().loading, inFront().key]).toEqual([false, 'editBooking']);
});

/** A booking whose form is open. */
const booked = (changes = {}) => {
  const booking = session.addBooking({ customer_id: 101, from_language_id: 3, ...changes });
  app.scenes[1].params = { booking };
  return booking;
};
const change = (booking: object, more: Partial<Booking> = {}, files: LocalFile[] = []) =>
  bookingChange(booking, { duration: 90, ...more }, files);

const saving = /PUT .*\/core\/bookings\/\d+$/;

test('a change with consequences is confirmed before it is saved, and then shown and told', async () => {
  const due = `${order().date} 08:00:00`;
  const booking = booked({ status_id: 2, translator_id: 201, due });
  const few = change(booking, { from_language_id: 40 }, [createFile('map.txt')]);
  dispatch(actions.validateEditBooking(few, 2));
  await until(() => inFront().key === 'editConfirmationModal');
  const { proceed, ...consequences } = inFront().params!;
  expect(consequences).toEqual({ isPassedLateCancellation: false, isFewTranslatorsMatching: true });
  expect(booking.duration).not.toBe(90);
  app.scenes.pop();
  proceed();
  await until(() => inFront().key === 'bookingDetails');
  expect(inFront().params!.booking).toMatchObject({ id: booking.id, duration: 90 });
  expect(await takeMessage()).toMatchObject({
    notificationType: 'success',
    bookingIds: [booking.id],
  });
  expect(scenes()).toEqual(['subCustomerMyBooking', 'bookingDetails']);
});

test('the answer to a change leaves the form of another booking open', async () => {
  const [saved] = [booked(), booked()];
  dispatch(actions.updateBooking(change(saved)));
  expect((await takeMessage()).notificationType).toBe('success');
  expect(scenes()).toEqual(['subCustomerMyBooking', 'editBooking']);
});

test('a form that a letter lies over closes all the same: its files would be attached again', async () => {
  const booking = booked();
  dispatch(actions.updateBooking(change(booking)));
  open('thread');
  expect((await takeMessage()).notificationType).toBe('success');
  expect(scenes()).toEqual(['subCustomerMyBooking', 'thread']);
});

test('whoever opens a letter while a change is checked goes on reading it', async () => {
  const booking = booked();
  const answer = session.server.hold('/validate');
  dispatch(actions.validateEditBooking(change(booking), 1));
  open('thread');
  answer();
  expect((await takeMessage()).notificationType).toBe('success');
  expect(scenes()).toEqual(['subCustomerMyBooking', 'thread']);
});

test('a change of what nobody has yet is saved at once', async () => {
  const booking = booked();
  dispatch(actions.validateEditBooking(change(booking, { from_language_id: 40 }), 1));
  expect((await takeMessage()).notificationType).toBe('success');
  expect(booking.duration).toBe(90);
});

test('a change that was saved stays so without its details', async () => {
  const booking = booked();
  const answer = session.server.hold(saving);
  dispatch(actions.updateBooking(change(booking)));
  await until(() => session.server.requests(saving).length > 0);
  session.server.fail(/GET .*\/core\/bookings\/\d+/, 500);
  answer();
  expect(await takeMessage()).toMatchObject({
    notificationType: 'success',
    bookingIds: [booking.id],
  });
  expect([booking.duration, state().loading, scenes()]).toEqual([
    90,
    false,
    ['subCustomerMyBooking'],
  ]);
});

test('whoever signs in right after a change doesn’t see its booking', async () => {
  dispatch(actions.updateBooking(change(booked())));
  await until(() => scenes().length === 1);
  // At once: a whole sign-in may take longer than the booking does to open.
  session.store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails: { id: 102 } });
  await new Promise((done) => setTimeout(done, 3000));
  expect(scenes()).toEqual(['subCustomerMyBooking']);
});

const WRONG_ADDRESS = 'Vänligen ange en giltig mailadress.';
test.each<[string, Partial<Booking>, string]>([
  [
    'a wrong address',
    { notification_types: [{ type: 'email', recipient: 'karin' }] },
    WRONG_ADDRESS,
  ],
  ['another fault', { duration: 0 }, 'The booking must end after it starts.'],
])('a change with %s keeps the form', async (_what, changes, label) => {
  dispatch(actions.updateBooking(change(booked(), changes)));
  expect((await takeMessage()).label).toBe(label);
  expect([state().loading, inFront().key]).toEqual([false, 'editBooking']);
});

test('a change whose file can’t be uploaded is not sent', async () => {
  session.server.fail('PUT /storage', 403);
  const booking = booked();
  dispatch(actions.updateBooking(change(booking, {}, [createFile('map.txt')])));
  expect(await takeMessage()).toMatchObject({
    notificationType: 'warning',
    label: get('NETWORK_ERROR'),
  });
  expect(booking.duration).not.toBe(90);
});

test('a file that the agency can’t find goes up anew with the next try', async () => {
  const booking = booked();
  const saved = change(booking, {}, [createFile('map.txt')]);
  const answer = session.server.hold(saving);
  dispatch(actions.updateBooking(saved));
  await until(() => session.server.requests(saving).length > 0);
  session.server.data.files.pop();
  answer();
  expect((await takeMessage()).label).toContain('was not uploaded');
  dispatch(actions.updateBooking(saved));
  expect((await takeMessage()).notificationType).toBe('success');
  expect(booking.messages!.files).toHaveLength(1);
});

test('a file whose change lost its answer isn’t attached twice, and one that is picked then comes too', async () => {
  const booking = booked();
  const [map, letter] = ['map.txt', 'letter.txt'].map((name) => createFile(name));
  const first = change(booking, {}, [map]);
  await session.sendWithLostResponse(saving, () => dispatch(actions.updateBooking(first)));
  expect((await takeMessage()).label).toBe(get('NETWORK_ERROR'));
  session.server.clearFaults();
  const second = change(booking, { duration: 60 }, [map, letter]);
  dispatch(actions.updateBooking({ ...second, booking: first.booking }));
  expect((await takeMessage()).notificationType).toBe('success');
  expect([booking.messages!.files.length, booking.duration]).toEqual([2, 60]);
});

test.each([0, 1])(
  'a file whose change lost its answer goes again when it is taken out of the form (%i stay)',
  async (staying) => {
    const booking = booked();
    const files = [createFile('right.pdf', 'application/pdf'), createFile('wrong.txt')];
    const first = change(booking, {}, files.slice(1 - staying));
    await session.sendWithLostResponse(saving, () => dispatch(actions.updateBooking(first)));
    expect((await takeMessage()).label).toBe(get('NETWORK_ERROR'));
    session.server.clearFaults();
    dispatch(actions.updateBooking({ ...first, files: files.slice(0, staying) }));
    expect((await takeMessage()).notificationType).toBe('success');
    expect(booking.messages!.files.map(({ extension }) => extension)).toEqual(
      staying ? ['pdf'] : [],
    );
  },
);

test('a booking that was called off isn’t called changed, though it stands as its form says', async () => {
  const booking = booked();
  const left = change(booking, { duration: booking.duration });
  booking.status_id = 5;
  dispatch(actions.updateBooking(left));
  expect((await takeMessage()).label).toBe(get('BOOKING_NOT_AVAILABLE'));
});

test('what was said in a form that was left doesn’t undo what others say later', async () => {
  const booking = booked();
  const { duration } = booking;
  session.server.fail(saving, 0, '');
  dispatch(actions.updateBooking(change(booking)));
  expect((await takeMessage()).notificationType).toBe('warning');
  session.server.clearFaults();
  const next = change(booking, { duration, from_language_id: 40 });
  booking.duration = 75;
  dispatch(actions.updateBooking({ ...next, scene: 'another' }));
  expect((await takeMessage()).notificationType).toBe('success');
  expect(booking).toMatchObject({ duration: 75, from_language_id: 40 });
});

test.each([
  ['that came is saved, though its answer was lost', 'lose', 'success'],
  ['that didn’t come is not', 'fail', 'warning'],
] as const)('a change %s', async (_what, lever, outcome) => {
  const booking = booked();
  for (const files of [[], [createFile('map.txt')]]) {
    open('editBooking');
    if (lever === 'lose') session.server.dropResponses(saving, 1);
    else session.server.fail(saving, 0, '');
    dispatch(actions.updateBooking(change(booking, { duration: 70 + files.length }, files)));
    expect((await takeMessage()).notificationType).toBe(outcome);
  }
});

test('the address of a meeting is changed from its details', async () => {
  const booking = booked({ type: 'physical' });
  dispatch(actions.updatePhysicalVideo({ ...booking, address: 'Ny gata 1' } as never));
  expect(await takeMessage()).toMatchObject({ notificationType: 'success' });
  expect(booking.address).toBe('Ny gata 1');
});

test.each([
  [{ to_languages: [72, '15'] }, 1101],
  [{ toLanguages: [{ id: '72' }, { id: 15 }], customer_id: 102 }, 102],
])('who looked at a price of %j and left is remembered', async (changes, customer_id) => {
  dispatch(actions.storeBookingAttempt(order(changes)));
  await until(() => session.server.data.forms.length);
  expect(session.server.data.forms[0]).toMatchObject({
    body: { from_language_id: 3, to_language_ids: [72, 15], customer_id },
  });
});

/*
 * Checks that a customer doesn't get a booking twice, or lose one, when the app can't tell whether
 * an order reached the server. Most tests first let an order arrive while its response is lost,
 * then send the same or a changed order and count with `added()` how many bookings the server
 * really has. Between the attempts, the app remembers the order in `unconfirmedOrders`, searches
 * the server's bookings for it, and asks the user if the match is uncertain. The answer to that
 * question decides whether another booking may be created.
 */
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { minutesFromNow, formatDateTime } from '../../../../dev-server/clock';
import { until } from '../../testing/session';
import {
  actions,
  countNew,
  createFile,
  createRequest,
  latestBookings,
  open,
  openBookingsRequest,
  order,
  press,
  scenes,
  session,
  state,
  takeMessage,
  translation,
  ways,
} from './testing/customer';

const { createBooking, createMultipleBooking, createRecurringBooking } = actions;
const dispatch = (action: any) => session.store.dispatch(action);

const onFinish = jest.fn();
// The expected scene stacks below start from these two scenes, and the call counts of `onFinish`
// from zero.
beforeEach(() => {
  onFinish.mockClear();
  open('dashboard', 'bookingConfirmation');
});

describe.each(ways)('%s whose response was lost', (_what, nextScene, send) => {
  test.each([
    ['finds an order on the server at once after its response was lost', 0],
    ['finds an order on the server at the next attempt if the first search fails', 1],
  ])('%s', async (_when, failures) => {
    const added = countNew();
    // The order is placed, but the app doesn't hear of it. The limit of 1 leaves later create
    // requests intact, so a mistaken second order would show up in `added()`.
    session.server.dropResponses(createRequest, 1);
    if (failures) session.server.fail(openBookingsRequest, 0, '', 1);
    // Keep the action in a variable: the retry has to repeat exactly the same order.
    const action = send({ ...order(), onFinish });
    dispatch(action);
    if (failures) {
      expect((await takeMessage()).label).toBe(get('NETWORK_ERROR'));
      expect(scenes()).toEqual(['dashboard', 'bookingConfirmation']);
      dispatch(action);
    }
    const { notificationType, label } = await takeMessage();
    expect([notificationType, added()]).toEqual(['success', 1]);
    expect(label).toContain(String(latestBookings()[0].id));
    expect([state().loading, scenes()]).toEqual([false, ['dashboard', nextScene]]);
    // The form is told about the end of each attempt, also the failed one: 1 call if the first
    // search finds the order, 2 if it takes a second attempt.
    expect(onFinish).toHaveBeenCalledTimes(1 + failures);
  });
});

// The server places the order after the user has been signed out. What the app remembers about it
// has to outlast the sign-out, or the same order after the next sign-in would create a second
// booking.
test('doesn’t place an order again if the session expired while it was sent', async () => {
  const added = countNew();
  const action = createBooking(order());
  const release = session.server.hold(createRequest);
  dispatch(action);
  // Sign out only once the server has the request; otherwise the order might never have been sent.
  await until(() => session.requests('POST').length);
  dispatch({ type: 'ACCOUNT_LEFT' });
  dispatch({ type: 'USER_LOGOUT' });
  release();
  await until(() => added() === 1);
  await session.signIn(101);
  dispatch(action);
  expect((await takeMessage()).notificationType).toBe('success');
  expect(added()).toBe(1);
});

/** Places an order whose response is lost. The check whether it was placed fails as well. */
const loseResponse = async (action: unknown) => {
  session.server.dropResponses(createRequest, 1);
  session.server.fail(openBookingsRequest, 0, '', 1);
  dispatch(action);
  // Take the warning here, so that the next `takeMessage` of the test gets the message of the
  // following attempt.
  await takeMessage();
};

// The last column counts the bookings after the answer: “Yes” adds a second one to the lost order,
// “No” leaves 1 and reports the earlier booking as the result.
test.each<[string, string, object, number]>([
  ['the message was changed, and places both after “Yes”', 'YES', { message: 'Hej' }, 2],
  ['the proposed start has moved with the clock', 'NO', { time: '10:20:00' }, 1],
])('asks whether to order again if %s', async (_what, answer, changes, count) => {
  const added = countNew();
  await loseResponse(createBooking(order()));
  dispatch(createBooking(order(changes)));
  await until(() => scenes().at(-1) === 'notificationModal');
  expect(app.scenes.at(-1)!.params!.label).toContain(String(latestBookings()[0].id));
  // Nothing may be sent while the question is open, and the form must not be stuck in its loading
  // state.
  expect([added(), state().loading]).toEqual([1, false]);
  press(get(answer));
  const { notificationType, label } = await takeMessage();
  expect([notificationType, added()]).toEqual(['success', count]);
  expect(label).toContain(String(latestBookings()[0].id));
  expect([scenes(), state().unconfirmedOrders]).toEqual([['dashboard', 'bookingDetails'], []]);
});

// After “No”, the existing booking stands, but the typed “Hej” isn't part of it. A plain success
// would hide that, so the user gets a warning and keeps the form.
test('keeps the form open with the typed message if the booking was placed without it', async () => {
  const added = countNew();
  const forColleague = { customer_id: 102 };
  await loseResponse(createBooking(order(forColleague), true));
  // The second round shows that the first “No” settled nothing: the same order leads to the same
  // question and still creates no booking.
  for (const _attempt of [1, 2]) {
    dispatch(createBooking({ ...order({ ...forColleague, message: 'Hej' }), onFinish }, true));
    await until(() => scenes().at(-1) === 'notificationModal');
    press(get('NO'));
    const { notificationType, label } = await takeMessage();
    const bookingId = latestBookings()[0].id;
    expect(notificationType).toBe('warning');
    expect(label).toContain(get('ORDERED_WITHOUT_CHANGES', { bookingId }));
    expect([added(), scenes()]).toEqual([1, ['dashboard', 'bookingConfirmation']]);
    expect(onFinish).toHaveBeenLastCalledWith(false);
  }
});

test('asks again whether to repeat an order if the question was closed without an answer', async () => {
  const added = countNew();
  await loseResponse(createBooking(order()));
  const changed = createBooking(order({ message: 'Hej' }));
  dispatch(changed);
  await until(() => scenes().at(-1) === 'notificationModal');
  // Closing the question calls `onClosed` without an answer. The order has to stay unconfirmed, so
  // that the next attempt asks again instead of sending or dropping it.
  app.scenes.pop()!.params!.onClosed();
  dispatch(changed);
  await until(() => scenes().at(-1) === 'notificationModal');
  press(get('YES'));
  expect([(await takeMessage()).notificationType, added()]).toEqual(['success', 2]);
});

test('asks before it repeats an order while the server can’t tell whether it was placed', async () => {
  const added = countNew();
  await loseResponse(createBooking(order()));
  // This fault has no limit, so every search in this test fails and the app can't rule out that
  // the order was placed.
  session.server.fail(openBookingsRequest, 500);
  for (const time of ['10:15:00', '10:20:00']) {
    dispatch(createBooking(order({ time })));
    await until(() => scenes().at(-1) === 'notificationModal');
    press(get('NO'));
    expect([added(), scenes().at(-1)]).toEqual([1, 'bookingConfirmation']);
  }
  // Another language makes this a different order. It can't be a repetition of the unconfirmed
  // one, so it is sent without a question.
  dispatch(createBooking(order({ from_language_id: 15 })));
  expect([(await takeMessage()).notificationType, added()]).toEqual(['success', 2]);
});

test('doesn’t place an order again that the server has, even if the user confirms it', async () => {
  const added = countNew();
  await loseResponse(createBooking(order()));
  session.server.fail(openBookingsRequest, 500);
  dispatch(createBooking(order()));
  await until(() => scenes().at(-1) === 'notificationModal');
  // The search works again by the time the user answers. The app therefore has to look once more
  // after “Yes”; it then finds the booking and the count stays at 1.
  session.server.clearFaults();
  press(get('YES'));
  expect([(await takeMessage()).notificationType, added()]).toEqual(['success', 1]);
});

const upload = '/storage/signed-storage-url';

// Each fault strikes before the create request. Such an order must not be remembered as
// unconfirmed, or the next attempt would ask about a booking that can't exist.
test.each([
  ['a file is too large', upload, 413, { message: 'Too large' }, 'Too large'],
  ['an upload fails', upload, 500, '', get('SOMETHING_WENT_WRONG')],
  ['the check for maintenance fails', '/core/settings', 0, '', get('NETWORK_ERROR')],
])('doesn’t look for an order that was never sent, because %s', async (...row) => {
  const [, path, status, body, label] = row;
  session.server.fail(path, status, body);
  // Only an order with a file makes the app upload anything, so the other row does without one.
  const message_files = path === upload ? [createFile('letter.txt')] : undefined;
  dispatch(createBooking(order({ message_files })));
  expect((await takeMessage()).label).toBe(label);
  expect(state().unconfirmedOrders).toEqual([]);
});

test.each([0, 1])(
  'finds both bookings of an order for two interpreters after %i failed searches',
  async (failures) => {
    const added = countNew();
    const both = createMultipleBooking({ bookings: [order(), order()] });
    session.server.dropResponses(createRequest, 1);
    session.server.fail(openBookingsRequest, 0, '', failures);
    let label = '';
    // With 0 failures the loop runs once, with 1 it runs twice. Only the last message is kept, and
    // it has to name both bookings.
    for (let tries = 0; tries <= failures; tries += 1) {
      dispatch(both);
      ({ label } = await takeMessage());
    }
    for (const { id } of latestBookings(2)) expect(label).toContain(String(id));
    expect(added()).toBe(2);
  },
);

// The first two languages are placed by the lost attempt, which makes 2 bookings. The retry
// contains the first again and a third: after “No”, just the third may be sent, which gives 3.
test('orders only the new booking if the others were placed by an earlier attempt', async () => {
  const added = countNew();
  const [first, second, third] = [3, 15, 40].map((id) => order({ from_language_id: id }));
  await loseResponse(createMultipleBooking({ bookings: [first, second] }));
  const orderAndDecline = async () => {
    // Repeat the first order with a later start, as the form would: its default start moves with
    // the clock.
    dispatch(createMultipleBooking({ bookings: [{ ...first, time: '10:20:00' }, third] }));
    await until(() => scenes().at(-1) === 'notificationModal');
    press(get('NO'));
    return (await takeMessage()).notificationType;
  };
  // Rejects the third booking once. The following attempt has to ask about the first one again and
  // must not have lost track of it.
  session.server.fail(createRequest, 500, '', 1);
  expect([await orderAndDecline(), added()]).toEqual(['warning', 2]);
  expect(await orderAndDecline()).toBe('success');
  expect(added()).toBe(3);
  expect(latestBookings(3).map(({ from_language_id }) => from_language_id)).toEqual([3, 15, 40]);
});

// The user answers “No” in each row. A changed message or duration still counts as the same
// booking, so 2 remain. Another day makes the second booking a new one, which is sent despite the
// “No” about the first: 3.
test.each<[string, object, object, number]>([
  ['neither of two bookings again if the second was changed', {}, { message: 'Hej' }, 2],
  ['neither of two bookings again if the first was changed', { message: 'Hej' }, {}, 2],
  ['neither of two bookings again if both were changed', { duration: 60 }, { duration: 60 }, 2],
  ['only the one of two bookings that was moved to another day', {}, { date: '2039-01-05' }, 3],
])('orders %s after a lost response', async (...row) => {
  const [, firstChange, secondChange, count] = row;
  const added = countNew();
  const [first, second] = ['10:15:00', '14:00:00'].map((time) => order({ time }));
  await loseResponse(createMultipleBooking({ bookings: [first, second] }));
  const changed = [
    { ...first, ...firstChange },
    { ...second, ...secondChange },
  ];
  dispatch(createMultipleBooking({ bookings: changed }));
  await until(() => scenes().at(-1) === 'notificationModal');
  press(get('NO'));
  await takeMessage();
  expect(added()).toBe(count);
});

// The times match the earlier order, but the bookings on the server lack the wish for one
// interpreter. After “Yes”, both are placed again with it: 2 + 2 = 4.
test('asks before it reports an order as placed if only “same interpreter” was added', async () => {
  const added = countNew();
  const both = ['10:15:00', '14:00:00'].map((time) => order({ time }));
  await loseResponse(createMultipleBooking({ bookings: both, same_translator: false }));
  dispatch(createMultipleBooking({ bookings: both, same_translator: true }));
  await until(() => scenes().at(-1) === 'notificationModal');
  press(get('YES'));
  expect([(await takeMessage()).notificationType, added()]).toEqual(['success', 4]);
  expect(latestBookings(2)).toMatchObject([{ same_translator: true }, { same_translator: true }]);
});

// With one of the two bookings cancelled, the series on the server no longer equals the order, so
// the app has to ask. “No” keeps the count at 2, and “Yes” orders both days again: 2 + 2 = 4.
test.each([
  ['keeps the rest of a series after “No”', 'NO', 2],
  ['repeats a series after “Yes”', 'YES', 4],
] as const)('%s if one of its bookings was cancelled', async (_outcome, answer, count) => {
  const added = countNew();
  const days = ['2039-01-05', '2039-01-06'];
  const series = createRecurringBooking({
    ...order({ date: days[0] }),
    repeat_frequency: 'daily',
    start_on_date: days[0],
    end_on_date: days[1],
    recurring_dates: days,
  });
  await loseResponse(series);
  // Changes the server's own record, as if the booking had been cancelled between the two
  // attempts.
  latestBookings()[0].status_id = 5;
  dispatch(series);
  await until(() => scenes().at(-1) === 'notificationModal');
  press(get(answer));
  expect([(await takeMessage()).notificationType, added()]).toEqual(['success', count]);
  await until(() => scenes().at(-1) === 'customerMyBooking');
});

// The “No” concerns `last` alone. The order with `collected` must still be matched with its
// booking on the server, so the count stays at 2.
test('doesn’t order a collected booking again after a question about another one', async () => {
  const added = countNew();
  const [collected, last] = ['10:15:00', '14:00:00'].map((time) => order({ time }));
  await loseResponse(createMultipleBooking({ bookings: [collected, last] }));
  dispatch(actions.validateBooking({ data: last }, { isMultiple: true }));
  await until(() => scenes().at(-1) === 'notificationModal');
  press(get('NO'));
  dispatch(createMultipleBooking({ bookings: [collected] }));
  expect([(await takeMessage()).notificationType, added()]).toEqual(['success', 2]);
});

// The older booking has the same customer and language as the new order, which never reaches the
// server. Taking it for the new one would report a success, and the customer would wait for an
// interpreter nobody ordered.
test.each([
  ['while the lists are loading', undefined],
  ['if it was ordered for a colleague', 102],
])('doesn’t mistake an older immediate booking for the new one %s', async (_what, customer_id) => {
  session.addBooking({ customer_id: customer_id ?? 101, is_immediate: true, from_language_id: 3 });
  if (!customer_id) dispatch(actions.reset());
  session.server.fail(createRequest, 0);
  dispatch(createBooking(order({ is_immediate: 1, customer_id }), !!customer_id));
  expect((await takeMessage()).notificationType).toBe('warning');
});

/**
 * Builds a new order on each call, so that repeated attempts don't share an object.
 */
const orderNow = () => createBooking(order({ is_immediate: 1 }));

test('places an immediate order without waiting for the lists of bookings', async () => {
  const added = countNew();
  dispatch(actions.reset());
  // Success has to arrive while the lists are still held back; they are released only at the end.
  // An immediate order that waited for them would never finish here.
  const release = session.server.hold(openBookingsRequest);
  dispatch(orderNow());
  expect((await takeMessage()).notificationType).toBe('success');
  expect(added()).toBe(1);
  release();
});

// After “No”, the customer is taken to the booking that already exists, although the start of the
// new order is five minutes later.
test('opens the earlier immediate booking if the customer doesn’t want to order another one', async () => {
  await loseResponse(orderNow());
  dispatch(actions.validateBooking({ data: order({ is_immediate: 1, time: '10:20:00' }) }));
  await until(() => scenes().at(-1) === 'notificationModal');
  press(get('NO'));
  await until(() => scenes().at(-1) === 'bookingCounter');
  expect(app.scenes.at(-1)!.params!.booking.id).toBe(latestBookings()[0].id);
});

// The “No” settles the unconfirmed order. If it were still remembered, the immediate order would
// lead to another question instead of a success.
test('doesn’t ask again about an unconfirmed order after the customer has answered', async () => {
  const added = countNew();
  await loseResponse(createBooking(order()));
  dispatch(actions.validateBooking({ data: order() }));
  await until(() => scenes().at(-1) === 'notificationModal');
  press(get('NO'));
  dispatch(orderNow());
  expect([(await takeMessage()).notificationType, added()]).toEqual(['success', 2]);
});

// The two orders are for different days, so they can't be the same one. An urgent order must not
// be held up by a question about the other.
test('places an immediate order although one for another day got no response', async () => {
  const added = countNew();
  await loseResponse(createBooking(order()));
  const [date, time] = formatDateTime(minutesFromNow(1)).split(' ');
  dispatch(createBooking(order({ is_immediate: 1, date, time })));
  expect([(await takeMessage()).notificationType, added()]).toEqual(['success', 2]);
});

// The lists are emptied and the search fails once, so the first attempt has nothing to compare
// with and ends in a warning. At the second attempt the search works again, which is how the
// question can name the booking.
test('asks before it repeats an immediate order that the server may already have', async () => {
  const added = countNew();
  dispatch(actions.reset());
  session.server.fail(openBookingsRequest, 0, '', 1);
  session.server.dropResponses(createRequest, 1);
  dispatch(orderNow());
  expect((await takeMessage()).notificationType).toBe('warning');
  dispatch(orderNow());
  await until(() => scenes().at(-1) === 'notificationModal');
  expect(added()).toBe(1);
  expect(app.scenes.at(-1)!.params!.label).toContain(String(latestBookings()[0].id));
});

test('doesn’t mistake an earlier translation for a new order that never reached the server', async () => {
  const added = countNew();
  const text = (additional_text: string) =>
    createBooking({ ...order(), ...translation, additional_text, toLanguages: [{ id: 72 }] });
  // Let the request for the list of bookings fail: if the app knew the id of the first translation,
  // it couldn't mistake it for the second one.
  session.server.fail(/GET .*\/core\/bookings\?(?!sort=due&filter)/, 500);
  dispatch(text('Hej'));
  expect((await takeMessage()).notificationType).toBe('success');
  open('bookingConfirmation');
  session.server.fail(createRequest, 0, '');
  dispatch(text('Another letter'));
  // The two orders differ only in their text. The second never arrived, so the first translation
  // must not be presented as its result: a warning, and still 1 booking.
  expect([(await takeMessage()).notificationType, added()]).toEqual(['warning', 1]);
});

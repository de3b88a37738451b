/*
 * Sends orders through the store against a simulated server, and checks what the user is told,
 * which scene is in front and how many bookings were really added. Most tests follow one pattern:
 * take a count, make the server fail, drop or hold certain requests, dispatch, then wait for the
 * message. The table of roads runs the same checks over each way to order. Much of the rest is
 * about orders whose answer was lost: they stand on the server while the app can't know it, and
 * must be found or asked about instead of placed twice.
 */
import { client } from '@/core/http/client';
import { app, navigator } from '@/core/testing/app';
import { get } from '@/i18n';
import { until } from '../../testing/session';
import type { OrderForm } from '../forms';
import {
  actions,
  countNew,
  latestBookings,
  takeMessage,
  open,
  order,
  session,
  createFile,
  press,
  scenes,
  state,
} from './testing/customer';

const { createBooking, createMultipleBooking, createRecurringBooking } = actions;
const dispatch = (action: any) => session.store.dispatch(action);

const date = order().date!;
/**
 * The series starts, ends and recurs on one and the same day, so it makes a single booking. That
 * lets the tests over all roads expect a count of 1.
 */
const days = { start_on_date: date, end_on_date: date, recurring_dates: [date] };
const series = { repeat_frequency: 'daily', ...days };
/**
 * Spread over an ordinary order, these fields turn it into a message or a translation.
 */
const spoken = { type: 'convey', convey: { message: 'Hej', phone: '0701234567' } } as const;
const written = { type: 'text_translation', additional_text: 'Hej' } as const;

/** Each way to order, and where it leads. */
const roads: [string, string, (form: OrderForm) => unknown][] = [
  ['a booking', 'bookingDetails', (form) => createBooking(form)],
  [
    'a colleague’s',
    'customerMyBooking',
    (form) => createBooking({ ...form, customer_id: 102 }, true),
  ],
  ['a series', 'customerMyBooking', (form) => createRecurringBooking({ ...form, ...series })],
  [
    'several',
    'customerMyBooking',
    ({ onFinish, ...form }) => createMultipleBooking({ bookings: [form], onFinish }),
  ],
  ['a message', 'bookingDetails', (form) => createBooking({ ...form, ...spoken })],
  [
    'a translation',
    'bookingDetails',
    (form) => createBooking({ ...form, ...written, toLanguages: [{ id: 72 }] }),
  ],
];

/**
 * Shared by all tests, so its calls are cleared before each. The stack always starts as dashboard
 * with the confirmation on top, which the expected scenes build on.
 */
const onFinish = jest.fn();
beforeEach(() => {
  onFinish.mockClear();
  open('dashboard', 'bookingConfirmation');
});

test.each(roads)(
  '%s is ordered once by a double tap, shown and told',
  async (_what, next, send) => {
    // Taken before the dispatch, since added() tells how many bookings have come since this call.
    const added = countNew();
    const message_files = [createFile('letter.txt')];
    // send() runs for each tap, so the two actions are separate objects with equal content. The
    // second must leave no trace: one booking, one message and one onFinish().
    for (const _tap of [1, 2]) dispatch(send({ ...order({ message_files }), onFinish }));
    expect(state().loading).toBe(true);
    expect(await takeMessage()).toMatchObject({ notificationType: 'success' });
    expect([added(), state().loading, scenes()]).toEqual([1, false, ['dashboard', next]]);
    expect(onFinish).toHaveBeenCalledTimes(1);
    expect(session.store.types()).toContain('BOOKING_GET_MY_BOOKING');
    expect(latestBookings()[0].messages).toMatchObject({ files: [{ extension: 'txt' }] });
  },
);

test('what was ordered stands in the list, whatever was filtered there', async () => {
  dispatch({ type: 'USER_SET_BOOKING_USER_VIEW_PREFERENCE', payload: { bookingTypes: ['video'] } });
  dispatch(createMultipleBooking({ bookings: [order()] }));
  // The list is read only after this action; right after the dispatch it couldn't hold the new
  // booking yet.
  await session.store.waitForAction('CALENDAR_SET_MYBOOKINGS_TO_CALENDAR');
  expect(state().myBookings.normal.map(({ id }) => id)).toContain(latestBookings()[0].id);
});

/**
 * One row for each request that an order with a file depends on, in the order they go out. Status
 * 0 stands for no answer at all.
 */
const lost: [string, string | RegExp, number][] = [
  ['the wish to upload', '/storage/signed-storage-url', 0],
  ['the upload', 'PUT /storage', 403],
  ['the order', /POST .*\/core\/(recurring-bookings\/|bookings(\/multiple)?)$/, 0],
];

// Six roads times three lost requests make 18 cases.
test.each(roads.flatMap((road) => lost.map((request) => [...road, ...request] as const)))(
  '%s leaves its form open and free, and says why, when the network takes %5$s',
  async (_what, _next, send, _request, path, status) => {
    const added = countNew();
    session.server.fail(path, status, '', 1);
    // Built once and dispatched twice, so the second try is exactly the same order with the same
    // file.
    const action = send({ ...order({ message_files: [createFile('letter.txt')] }), onFinish });
    dispatch(action);
    // The user is told of the network in all three cases, also where the storage answers the
    // upload with 403.
    expect(await takeMessage()).toMatchObject({
      notificationType: 'warning',
      label: get('NETWORK_ERROR'),
    });
    expect([added(), state().loading]).toEqual([0, false]);
    expect(scenes()).toEqual(['dashboard', 'bookingConfirmation']);
    expect(onFinish).toHaveBeenCalledTimes(1);

    // Only one request was made to fail, so this try gets through. A count of 1 after it shows
    // that the first left nothing behind.
    dispatch(action);
    expect(await takeMessage()).toMatchObject({ notificationType: 'success' });
    expect(added()).toBe(1);
  },
);

/**
 * Matches the three addresses that orders are posted to. The $ keeps out longer paths:
 * /core/bookings/multiple matches, /core/bookings/12 doesn't.
 */
const placing = /POST .*\/core\/(recurring-bookings\/|bookings(\/multiple)?)$/;
/** Where the app looks what came of an order. */
const looking = /GET .*\/core\/bookings\?sort=due&filter/;

describe.each(roads)('%s whose answer was lost', (_what, next, send) => {
  // blind is the number of lookups that fail. With 0 the order is found within the first try; with
  // 1 that try ends in a warning and the second one finds it.
  test.each([
    ['is found, and goes on', 0],
    ['is found by the next try, as soon as it can be looked for', 1],
  ])('%s', async (_when, blind) => {
    const added = countNew();
    // Unlike fail(), this lets the order reach the server and loses only the answer. The booking
    // therefore exists, and a count of 2 would mean that it was placed again.
    session.server.dropResponses(placing, 1);
    if (blind) session.server.fail(looking, 0, '', 1);
    const action = send({ ...order(), onFinish });
    dispatch(action);
    if (blind) {
      expect((await takeMessage()).label).toBe(get('NETWORK_ERROR'));
      expect(scenes()).toEqual(['dashboard', 'bookingConfirmation']);
      dispatch(action);
    }
    const { notificationType, label } = await takeMessage();
    expect([notificationType, added()]).toEqual(['success', 1]);
    expect(label).toContain(String(latestBookings()[0].id));
    expect([state().loading, scenes()]).toEqual([false, ['dashboard', next]]);
    // Once for each try: 1 when the order is found at once, 2 when it takes another dispatch.
    expect(onFinish).toHaveBeenCalledTimes(1 + blind);
  });
});

test.each(roads)(
  '%s isn’t called ordered by an answer that says nothing of it',
  async (...road) => {
    const [, , send] = road;
    // A success status with an empty body: without a booking in it, the answer proves nothing.
    session.server.fail(placing, 200, {}, 1);
    dispatch(send(order()));
    expect((await takeMessage()).notificationType).toBe('warning');
  },
);

/** An order that stands, of which the app knows no more than that its answer didn't come. */
const loseSight = async (action: unknown) => {
  // Both are needed. With the answer alone lost, the lookup would find the order and the try would
  // end in success.
  session.server.dropResponses(placing, 1);
  session.server.fail(looking, 0, '', 1);
  dispatch(action);
  // Takes the warning away, so that the next takeMessage() of a test gets the message about its
  // own order.
  await takeMessage();
};

// Each row has the button pressed, what differs from the lost order, and the bookings there are in
// the end. "No" keeps the count at 1, and "Yes" brings it to 2.
test.each<[string, string, object, number]>([
  ['keeps the earlier order after “No”', 'NO', { message: 'Hej' }, 1],
  ['places another one after “Yes”', 'YES', { message_files: [createFile('right.txt')] }, 2],
  ['also asks if only the proposed start has moved', 'NO', { time: '10:20:00' }, 1],
])('a changed order after a lost response: %s', async (_what, answer, changes, count) => {
  const added = countNew();
  await loseSight(createBooking(order({ message_files: [createFile('wrong.txt')] })));
  dispatch(createBooking(order(changes)));
  await until(() => scenes().at(-1) === 'notificationModal');
  expect(app.scenes.at(-1)!.params!.label).toContain(String(latestBookings()[0].id));
  // Checked while the question is still open: nothing has been placed a second time, and the
  // spinner is gone so that the user can answer.
  expect([added(), state().loading]).toEqual([1, false]);
  press(get(answer));
  const { notificationType, label } = await takeMessage();
  expect([notificationType, added()]).toEqual(['success', count]);
  expect(label).toContain(String(latestBookings()[0].id));
  // Either answer settles the matter, so no unconfirmed order is left to ask about later.
  expect([scenes(), state().unconfirmedOrders]).toEqual([['dashboard', 'bookingDetails'], []]);
});

test('can send the order again after something else has closed the question', async () => {
  const added = countNew();
  await loseSight(createBooking(order()));
  const changed = createBooking(order({ message: 'Hej' }));
  dispatch(changed);
  await until(() => scenes().at(-1) === 'notificationModal');
  // Takes the question off the stack without pressing a button, and calls onClosed() as its
  // closing would. The order must still be unsettled, so the same dispatch asks once more.
  app.scenes.pop()!.params!.onClosed();
  dispatch(changed);
  await until(() => scenes().at(-1) === 'notificationModal');
  press(get('YES'));
  expect([(await takeMessage()).notificationType, added()]).toEqual(['success', 2]);
});

test('asks before repeating an order while the server can’t tell whether it was placed', async () => {
  const added = countNew();
  await loseSight(createBooking(order()));
  // No count is given, so the lookup goes on failing and both rounds below have to ask.
  session.server.fail(looking, 500);
  for (const time of ['10:15:00', '10:20:00']) {
    dispatch(createBooking(order({ time })));
    await until(() => scenes().at(-1) === 'notificationModal');
    press(get('NO'));
    expect([added(), scenes().at(-1)]).toEqual([1, 'bookingConfirmation']);
  }
  // Another language makes it another order, which is placed without a question even though the
  // lookup still fails. The count goes from 1 to 2.
  dispatch(createBooking(order({ from_language_id: 15 })));
  expect([(await takeMessage()).notificationType, added()]).toEqual(['success', 2]);
});

const upload = '/storage/signed-storage-url';

// Each row fails a request that comes before the order itself, and ends with the text expected. A
// message from the server is shown as it is; an empty body with status 500 gives the general one.
test.each([
  ['the storage takes no file of its size', upload, 413, { message: 'Too large' }, 'Too large'],
  ['nobody knows why a file isn’t taken', upload, 500, '', get('SOMETHING_WENT_WRONG')],
  ['the network takes what is asked before it', '/core/settings', 0, '', get('NETWORK_ERROR')],
])('an order that never went out isn’t looked for: %s', async (...row) => {
  const [, path, status, body, label] = row;
  session.server.fail(path, status, body);
  // A file is attached only where the upload is to fail; without one, that request wouldn't be
  // made.
  const message_files = path === upload ? [createFile('letter.txt')] : undefined;
  dispatch(createBooking(order({ message_files })));
  expect((await takeMessage()).label).toBe(label);
  // It is certain that this order doesn't stand, so it isn't kept as unconfirmed and a later try
  // needn't ask.
  expect(state().unconfirmedOrders).toEqual([]);
});

test.each([0, 1])('two interpreters for one meeting are both found, by try %i', async (blind) => {
  const added = countNew();
  // Two equal orders in one request: finding a single booking isn't enough, as each order needs
  // one of its own.
  const both = createMultipleBooking({ bookings: [order(), order()] });
  session.server.dropResponses(placing, 1);
  session.server.fail(looking, 0, '', blind);
  let label = '';
  // Runs blind + 1 times. With blind at 1 the first round ends in a warning and the second finds
  // both; the label kept is that of the last round.
  for (let tries = 0; tries <= blind; tries += 1) {
    dispatch(both);
    ({ label } = await takeMessage());
  }
  for (const { id } of latestBookings(2)) expect(label).toContain(String(id));
  expect(added()).toBe(2);
});

test('of several that stand, none is ordered again beside a new one', async () => {
  const added = countNew();
  const [first, second, third] = [3, 15, 40].map((id) => order({ from_language_id: id }));
  // Languages 3 and 15 now stand unheard, while 40 hasn't been ordered.
  await loseSight(createMultipleBooking({ bookings: [first, second] }));
  const leaveThat = async () => {
    // The start that a form proposes goes with the clock.
    dispatch(createMultipleBooking({ bookings: [{ ...first, time: '10:20:00' }, third] }));
    await until(() => scenes().at(-1) === 'notificationModal');
    press(get('NO'));
    return (await takeMessage()).notificationType;
  };
  // Makes the order for the third language fail once, after the question has been answered.
  session.server.fail(placing, 500, '', 1);
  // The first "No" orders only the third, which fails, so the count stays at 2. The second call
  // has to get its question again and then adds just that one: 3 in all.
  expect([await leaveThat(), added()]).toEqual(['warning', 2]);
  expect(await leaveThat()).toBe('success');
  expect(added()).toBe(3);
  expect(latestBookings(3).map(({ from_language_id }) => from_language_id)).toEqual([3, 15, 40]);
});

// The two objects are the changes to the first and second order, and the number is the final
// count. 2 means that nothing was added; only the move to another day makes a new order, and so 3.
test.each<[string, object, object, number]>([
  ['the second was changed', {}, { message: 'Hej' }, 2],
  ['the first was changed', { message: 'Hej' }, {}, 2],
  ['both were changed', { duration: 60 }, { duration: 60 }, 2],
  ['one for another day took the place of the second', {}, { date: '2039-01-05' }, 3],
])('two for one language that stand are not ordered again when %s', async (...row) => {
  const [, changeOfFirst, changeOfSecond, count] = row;
  const added = countNew();
  // Same language and different hours, so the language alone can't tell which booking belongs to
  // which order.
  const [first, second] = ['10:15:00', '14:00:00'].map((time) => order({ time }));
  await loseSight(createMultipleBooking({ bookings: [first, second] }));
  const changed = [
    { ...first, ...changeOfFirst },
    { ...second, ...changeOfSecond },
  ];
  dispatch(createMultipleBooking({ bookings: changed }));
  await until(() => scenes().at(-1) === 'notificationModal');
  press(get('NO'));
  await until(() => scenes().at(-1) === 'customerMyBooking');
  expect(added()).toBe(count);
});

test('the answer to an order leaves the confirmation of the next one open', async () => {
  const [first, second] = [order(), order({ from_language_id: 15 })];
  // Replaces the scene above the dashboard with a new one of the same key, as if another order had
  // been opened for confirmation.
  const confirm = (booking: object) =>
    void (app.scenes[1] = { key: 'bookingConfirmation', params: { booking } });
  const answer = session.server.hold(/POST .*\/core\/bookings$/);
  confirm(first);
  dispatch(createBooking(first));
  confirm(second);
  // The answer to the first order comes only now, when its confirmation is gone. The success is
  // told, but the scene in front belongs to the second order and must stay.
  answer();
  expect((await takeMessage()).notificationType).toBe('success');
  expect(scenes()).toEqual(['dashboard', 'bookingConfirmation']);
});

test.each(roads)(
  '%s that is refused says what is wrong, field by field',
  async (_what, _next, send) => {
    // Two fields are wrong at once, an unknown language and a recipient that is no mail address.
    // The label must have one line for each.
    dispatch(
      send({
        ...order({
          from_language_id: 9999,
          notification_types: [{ type: 'email', recipient: 'karin' }],
        }),
        onFinish,
      }),
    );
    const { label } = await takeMessage();
    expect(label.split('\n')).toEqual([
      'The language is unknown.',
      'Vänligen ange en giltig mailadress.',
    ]);
    // A refusal also frees the form: the spinner is off and onFinish() has run once.
    expect([state().loading, onFinish.mock.calls.length]).toEqual([false, 1]);
    // It surely doesn't stand.
    expect(state().unconfirmedOrders).toEqual([]);
  },
);

/**
 * A single booking by its number. The lookup after a lost answer has "?" where this has "/", so
 * the two patterns don't catch each other's requests.
 */
const details = /GET .*\/core\/bookings\/\d+/;

test.each(
  roads.flatMap(([what, , send]) => [
    [what, 'can’t be read', send, () => session.server.fail(details, 500)] as const,
    [what, 'are late', send, () => session.server.hold(details)] as const,
  ]),
)('%s is told of when its details %s', async (_what, _how, send, trouble) => {
  // Called here and not in the table, so that the trouble is set up within its own test.
  trouble();
  dispatch(send(order()));
  expect(await takeMessage()).toMatchObject({ notificationType: 'success' });
  // Without details there is no booking to open, so each road ends at the list, also those that
  // otherwise lead to bookingDetails.
  expect(scenes()).toEqual(['dashboard', 'customerMyBooking']);
});

describe('a translation into three languages', () => {
  // One form for three languages. The changes are spread last, so they can replace any field,
  // toLanguages included.
  const text = (changes = {}) => ({
    ...order({ type: 'text_translation', additional_text: 'Hej' }),
    toLanguages: [{ id: 72 }, { id: 15 }, { id: 40 }],
    ...changes,
  });
  // The numbers as the label writes them, separated by a comma and a space.
  const numbers = (count: number) =>
    latestBookings(count)
      .map(({ id }) => id)
      .join(', ');
  // sort() compares as text, which for these two-digit ids gives the same order as by number: 15,
  // 40, 72.
  const languages = () =>
    latestBookings(3)
      .map((booking) => booking.to_language_id)
      .sort();
  /** One language is refused, or lost on its way. */
  const lackOne = (status = 422) =>
    session.server.fail(
      placing,
      status,
      status === 422 ? { message: 'Come back later' } : { data: {} },
      1,
    );

  test('is express only into languages whose price has an express fee', async () => {
    // Language 72 has a fee of 0 and 15 one of 100. The order asks for express, but only the
    // booking into 15 may be marked so.
    const toLanguages = [0, 100].map((express_fee, index) => ({
      id: [72, 15][index],
      cost_estimation: { express_fee } as never,
    }));
    dispatch(createBooking(text({ is_express: 1, toLanguages })));
    await takeMessage();
    // Pairs of language and flag, turned into an object below, so that it doesn't matter which
    // booking was made first.
    const express = latestBookings(2).map((booking) => [
      booking.to_language_id,
      Number(booking.text_translation!.is_express),
    ]);
    expect(Object.fromEntries(express)).toEqual({ 72: 0, 15: 1 });
  });

  test.each([
    ['is refused', 422],
    ['gets no answer', 0],
    ['gets one that says nothing', 200],
  ])('of which one %s: its next try orders that one alone', async (_what, status) => {
    const added = countNew();
    lackOne(status);
    const action = createBooking({ ...text(), onFinish });
    dispatch(action);
    const { notificationType, label } = await takeMessage();
    expect([notificationType, added(), scenes().at(-1)]).toEqual([
      'warning',
      2,
      'bookingConfirmation',
    ]);
    expect(label).toContain(numbers(2));
    // There is no entry for 200, so the reason is undefined there and the general text is
    // expected.
    const reason = { 422: 'Come back later', 0: get('NETWORK_ERROR') }[status];
    expect(label.split('\n')[1]).toBe(`Language Missing: ${reason ?? get('SOMETHING_WENT_WRONG')}`);

    // The same form again. Only the missing language may go out, taking the count from 2 to 3, yet
    // the message names all three bookings.
    dispatch(action);
    expect((await takeMessage()).label).toContain(`${get('BOOKING_ID')}: ${numbers(3)}`);
    expect(languages()).toEqual([15, 40, 72]);
    expect([added(), scenes(), state().unconfirmedOrders]).toEqual([
      3,
      ['dashboard', 'customerMyBooking'],
      [],
    ]);
    expect(onFinish).toHaveBeenCalledTimes(2);
  });

  test('of which a part stands isn’t ordered twice when a file of its next try gets lost', async () => {
    const added = countNew();
    const action = createBooking(text({ message_files: [createFile('letter.txt')] }));
    lackOne();
    dispatch(action);
    await takeMessage();
    // Set only after the first try, so that its upload succeeds and the second try loses the file.
    session.server.fail('PUT /storage', 500, '', 1);
    dispatch(action);
    // The failed second try must not wipe out what is known of the two that stand. Otherwise the
    // third would order all the languages and bring the count to 5.
    expect([(await takeMessage()).notificationType, added()]).toEqual(['warning', 2]);
    dispatch(action);
    expect((await takeMessage()).notificationType).toBe('success');
    expect([added(), languages()]).toEqual([3, [15, 40, 72]]);
  });

  test('that was changed after a part of it stood asks whether to order that again', async () => {
    const added = countNew();
    lackOne();
    dispatch(createBooking(text()));
    await takeMessage();
    dispatch(createBooking({ ...text({ reference: '4B' }), onFinish }));
    await until(() => scenes().at(-1) === 'notificationModal');
    // "No" leaves the two that stand and orders the missing language alone: 2 + 1 = 3.
    press(get('NO'));
    await takeMessage();
    expect([added(), languages()]).toEqual([3, [15, 40, 72]]);
  });
});

test('two orders at once both reach their end', async () => {
  const added = countNew();
  for (const time of ['10:15:00', '13:00:00']) dispatch(createBooking(order({ time })));
  // Each order gives a message of its own, so two have to be taken before the count.
  await takeMessage();
  await takeMessage();
  expect(added()).toBe(2);
});

test('a new booking is told by number, language and time, and an immediate one is waited for at once', async () => {
  // The details are held back for the whole test, so the text and the counter have to do with the
  // answer to the order.
  session.server.hold(details);
  dispatch(createBooking(order({ is_immediate: 1 })));
  const { label, voLabel } = await takeMessage();
  expect(scenes()).toEqual(['dashboard', 'bookingCounter']);
  const [{ id, due }] = latestBookings();
  // Only the first space is replaced, the one between date and time, which gives the form used in
  // the label.
  const when = due.replace(' ', ' at ');
  expect(label.split('\n')).toEqual([
    `Booking id: ${id}`,
    'Select language: Arabic',
    'Date and time:',
    when,
    '',
    get('EMERGENCY_BOOKING_DETAIL_NOTIFICATION_PLACEHOLDER'),
  ]);
  // A screen reader is given the digits one by one: 123 is expected as "1 2 3".
  expect(voLabel).toContain(`${[...String(id)].join(' ')}`);
});

test('whoever leaves the form meanwhile stays where they are, and is told all the same', async () => {
  dispatch(createBooking(order()));
  // Opened while the order is under way. The answer must not move the user, though the message
  // still comes.
  open('subProfile');
  await takeMessage();
  expect(scenes().at(-1)).toBe('subProfile');
});

test('a copy leads back to the list that it was made from', async () => {
  // Empties the same array that the app holds, because this test needs another stack than the one
  // set up before each.
  app.scenes.length = 0;
  open('subHistoricBooking', 'subBookingClone', 'createBookingFromClone', 'bookingConfirmation');
  dispatch(createBooking(order()));
  await takeMessage();
  // The confirmation and both scenes of the copy are gone. Had one stayed, going back from the
  // details would lead into a form already used.
  expect(scenes()).toEqual(['subHistoricBooking', 'bookingDetails']);
});

test('leaves a message about something else open until the user has read it', async () => {
  const release = session.server.hold(/POST .*\/core\/bookings$/);
  dispatch(createBooking(order()));
  // This message has no formId, so it isn't tied to the order's form and must not be closed along
  // with it.
  app.scenes.push({ key: 'notificationModal', params: { label: 'Cancelled' } });
  release();
  // Waits for the action and not for a message, since none may appear while the other is open.
  await session.store.waitForAction('BOOKING_SET_CREATE_BOOKING_RESULT');
  expect(scenes()).toEqual(['dashboard', 'bookingConfirmation', 'notificationModal']);
  // Stands for the user closing it. Only then may the form give way to the details and the success
  // be told.
  app.scenes.pop();
  expect((await takeMessage()).notificationType).toBe('success');
  expect(scenes()).toEqual(['dashboard', 'bookingDetails']);
});

test('an order in the past is refused in the user’s own words', async () => {
  dispatch(createBooking(order({ date: '2020-01-01' })));
  expect((await takeMessage()).label).toBe(get('CANT_CREATE_BOOKING_IN_PAST'));
});

test('closes a message about an earlier attempt together with the form', async () => {
  const release = session.server.hold(/POST .*\/core\/bookings$/);
  dispatch(createBooking(order()));
  // The id is read before the message is pushed, while the form is still in front. It ties the
  // message to that form, so both close together.
  const params = { label: get('NETWORK_ERROR'), formId: navigator.sceneId() };
  app.scenes.push({ key: 'notificationModal', params });
  release();
  await until(() => scenes().includes('bookingDetails'));
  expect(scenes()).toEqual(['dashboard', 'bookingDetails']);
});

test.each([
  ['one’s own, before the lists have come', undefined],
  ['a colleague’s, whose bookings they don’t show', 102],
])('an interpreter who was not ordered is not waited for: %s', async (_what, customer_id) => {
  // An immediate booking that was there before. If it were taken for the new order, the user would
  // wait for an interpreter who wasn't ordered.
  session.addBooking({ customer_id: customer_id ?? 101, is_immediate: true, from_language_id: 3 });
  if (!customer_id) dispatch(actions.reset());
  // The order doesn't arrive at all, in contrast to a dropped answer, so a warning is the only
  // right end.
  session.server.fail(placing, 0);
  dispatch(createBooking(order({ is_immediate: 1, customer_id }), !!customer_id));
  expect((await takeMessage()).notificationType).toBe('warning');
});

const now = (changes = {}) => createBooking(order({ is_immediate: 1, ...changes }));

test('a call at once is ordered also while the lists are slow to come', async () => {
  const added = countNew();
  dispatch(actions.reset());
  // Nor does a time limit end the wait for them.
  const limit = jest.replaceProperty(client.defaults, 'timeout', 0);
  // The lookup is held until after the checks, so success before release() shows that the order
  // didn't wait for it.
  const release = session.server.hold(looking);
  dispatch(now());
  expect((await takeMessage()).notificationType).toBe('success');
  expect(added()).toBe(1);
  release();
  // The client is shared, so its time limit is put back for the tests that follow.
  limit.restore();
});

test('a call at once that stands unheard is waited for by whoever wants no other', async () => {
  await loseSight(now());
  // Only validated, not ordered: the question about the earlier call comes already at this step,
  // even though the start has moved.
  dispatch(actions.validateBooking({ data: order({ is_immediate: 1, time: '10:20:00' }) }));
  await until(() => scenes().at(-1) === 'notificationModal');
  press(get('NO'));
  await until(() => scenes().at(-1) === 'bookingCounter');
  // "No" leads to the counter of the booking that stands, not of a new one.
  expect(app.scenes.at(-1)!.params!.booking.id).toBe(latestBookings()[0].id);
});

test('a call at once that can’t be told from earlier ones is asked about by the next try', async () => {
  const added = countNew();
  // With the lists reset and the first lookup failing, the app has no earlier bookings to compare
  // with.
  dispatch(actions.reset());
  session.server.fail(looking, 0, '', 1);
  session.server.dropResponses(placing, 1);
  dispatch(now());
  expect((await takeMessage()).notificationType).toBe('warning');
  dispatch(now());
  // An ordinary order found by the next try goes on by itself. Here the user has to decide, as the
  // booking found might be an older one.
  await until(() => scenes().at(-1) === 'notificationModal');
  expect(added()).toBe(1);
  expect(app.scenes.at(-1)!.params!.label).toContain(String(latestBookings()[0].id));
});

test('an order that didn’t arrive isn’t taken for the one before it, which no list has shown yet', async () => {
  const added = countNew();
  const text = (additional_text: string) =>
    createBooking({ ...order(), ...written, additional_text, toLanguages: [{ id: 72 }] });
  // The list may also be narrowed to others.
  session.server.fail(/GET .*\/core\/bookings\?(?!sort=due&filter)/, 500);
  dispatch(text('Hej'));
  expect((await takeMessage()).notificationType).toBe('success');
  // The success closed the form, so it is opened again for the second letter.
  open('bookingConfirmation');
  session.server.fail(placing, 0, '');
  dispatch(text('Another letter'));
  // Both letters go to the same language and differ only in their text. The first booking must not
  // pass for the second, so the result is a warning and the count stays at 1.
  expect([(await takeMessage()).notificationType, added()]).toEqual(['warning', 1]);
});

/*
 * Runs the interpreter's report actions through the store of a test session, then checks what the
 * user sees and what the server keeps. A test adds a booking, sets up server faults, dispatches an
 * action and waits for its message; a fault must be in place before the request it is meant for.
 * `session.addBooking` returns the server's own record, so later expectations on `booking` read
 * what was really saved, while `asShown(booking)` supplies the app's view of it. The scene stack
 * tells whether a form was closed after success or left open for a retry.
 */
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { until } from '../../testing/session';
import { actions, open, waitForScene, scenes, session } from './testing/interpreter';
import {
  asShown,
  completed,
  isIdle,
  takeMessageText,
  sendUnconfirmed,
  sessionTime,
  success,
} from './testing/reports';

/**
 * The journey has no `id`, so it counts as new unless the server already holds one for the
 * booking. Tests that need a change pass other minutes, such as 55 instead of 40.
 */
const travelTime = ({ id }: { id: number }, minutes = 40) => ({
  by_user_id: 201,
  entity_id: id,
  entity_type: 'bookings' as const,
  travel_distance: 0,
  travel_time: minutes,
  traveled_by: 'transit' as const,
  comment: '',
  manual: true as const,
  created_via: 'qm-mobile-ios',
});
/**
 * Needs just an id, so a fee can be built before its booking exists. `quantity` is the value that
 * `feeReport` treats as hours.
 */
const inconvenienceTime = ({ id }: { id: number }) => ({
  bookingId: id,
  type: 'inconvenience-travel-time-fee',
  name: 'Restid, obekväm tid',
  description: '',
  price: 90,
  quantity: 1.5,
  unit: 'h',
});

test('names the booking in the error message when its travel report fails', async () => {
  // Use a new id: `reconcile` remembers failed requests by id, also in the next tests.
  const booking = session.addBooking({ ...completed, id: 7001 });
  session.server.fail('/travel', 500);
  session.store.dispatch(actions.sendTravelTime({ travelTime: travelTime(booking) }));
  // This payload contains no booking object, so the id in the message has to come from the
  // journey's `entity_id`.
  expect(await waitForScene('notificationModal')).toMatchObject({
    notificationType: 'warning',
    bookingIds: [booking.id],
  });
});

// Traces three attempts: the first saves the session time and 40 minutes of travel but not the
// fee, the second changes the journey to 55 minutes and fails at the fee again, and the third has
// only the fee left to send.
test('retries only the failed and changed parts of a session and travel report', async () => {
  const booking = session.addBooking(completed);
  const payload = {
    booking: asShown(booking),
    sessionTime: sessionTime(booking),
    travelTime: travelTime(booking),
    inconvenienceTime: inconvenienceTime(booking),
  };
  open('bookingDetails', asShown(booking));
  open('sessionAndTravelTime', asShown(booking));
  // The limit of 2 uses up the fault with the second attempt, so that the third can succeed.
  session.server.fail('/prefill-salary-items', 500, { message: 'Not now' }, 2);
  session.store.dispatch(actions.saveSessionAndTravelTime(payload));
  expect(await takeMessageText()).toEqual(['warning', 'Not now']);
  // The form has to stay open after a failure, or the user would have nothing to correct and send
  // again.
  expect(scenes().at(-1)).toBe('sessionAndTravelTime');
  expect(isIdle()).toBe(true);

  // The first attempt has saved the journey: this request changes it.
  const changed = { ...payload, travelTime: travelTime(booking, 55) };
  session.store.dispatch(actions.saveSessionAndTravelTime(changed));
  expect(await takeMessageText()).toEqual(['warning', 'Not now']);
  const done = jest.fn();
  session.store.dispatch(actions.saveSessionAndTravelTime(changed, done));
  expect(await takeMessageText()).toEqual(success());
  expect(done).toHaveBeenCalledTimes(1);
  // One request for three attempts: the session time was saved by the first and must not be sent
  // again.
  expect(session.requestLines('/end')).toHaveLength(1);
  // The first attempt creates the journey and the second edits it. A second `POST` would mean that
  // the saved record was overlooked, a second `PUT` that an unchanged journey was sent again.
  expect(session.requestLines('/travel-calculation').map((line) => line.split(' ')[0])).toEqual([
    'POST',
    'PUT',
  ]);
  expect(booking).toMatchObject({
    travel_time: { travel_time: 55 },
    salary_items: [{ quantity: 1.5 }],
  });
  expect(scenes()).toEqual(['bookingDetails']);
  // The details scene was opened before the report, so this time can only come from the refresh
  // after saving.
  expect(app.scenes[0].params!.booking.session_time).toBe('01:10:00');
});

test('keeps the report form of another booking open after a travel report was saved', async () => {
  // Both bookings start from the same data, so only their identity can tell whose form is open.
  // Closing by scene name alone would throw away what the user is typing for `next`.
  const [booking, next] = [session.addBooking(completed), session.addBooking(completed)];
  open('sessionAndTravelTime', asShown(next));
  const report = { booking: asShown(booking), sessionTime: sessionTime(booking) };
  session.store.dispatch(actions.saveSessionAndTravelTime(report));
  expect(await takeMessageText()).toEqual(success());
  expect(scenes()).toEqual(['sessionAndTravelTime']);
});

// The fee follows the journey, so its rejection leaves 40 minutes on the server although the user
// saw a warning. The second report still has no `id`, yet it has to become an edit that replaces
// 40 with 55.
test('updates a saved journey when it is sent again after its travel fee was rejected', async () => {
  const booking = session.addBooking(completed);
  const send = (minutes: number) =>
    session.store.dispatch(
      actions.sendTravelTime({
        travelTime: travelTime(booking, minutes),
        inconvenienceTime: inconvenienceTime(booking),
      }),
    );
  session.server.fail('/prefill-salary-items', 500, { message: 'Not now' }, 1);
  send(40);
  expect(await takeMessageText()).toEqual(['warning', 'Not now']);
  send(55);
  expect(await takeMessageText()).toEqual(success('MODE_OF_TRANSPORT_SUCCESS'));
  expect(booking.travel_time).toMatchObject({ travel_time: 55 });
});

// The booking starts with a proposed fee that equals the reported one. If the app took that entry
// as proof of saving, the rejection would be reported as a success.
test('reports a failure when a travel fee is rejected, although the server proposes the same one', async () => {
  const fee = { ...inconvenienceTime({ id: 0 }), isProposed: true };
  const booking = session.addBooking({ ...completed, salary_items: [fee] as never });
  const send = () =>
    session.store.dispatch(
      actions.sendTravelTime({
        travelTime: travelTime(booking),
        inconvenienceTime: inconvenienceTime(booking),
      }),
    );
  session.server.fail('/prefill-salary-items', 422, { message: 'Not for this journey' }, 1);
  send();
  expect(await takeMessageText()).toEqual(['warning', 'Not for this journey']);
  send();
  expect(await takeMessageText()).toEqual(success('MODE_OF_TRANSPORT_SUCCESS'));
  // Exactly one entry may remain: the saved fee takes the place of the proposed one instead of
  // being added next to it.
  expect(booking.salary_items).toEqual([expect.not.objectContaining({ isProposed: true })]);
});

// The server refuses 02:00:00 because this booking already has a reported and corrected time. The
// journey doesn't depend on the session time, so its 40 minutes are saved in the same attempt
// despite the warning.
test('saves the journey although a second correction of the session time is rejected', async () => {
  const booking = session.addBooking({
    ...completed,
    session_time: '01:10:00',
    translator_reported_session_time: 1,
    session_time_report_counter: 1,
  });
  const report = (time: string) =>
    actions.saveSessionAndTravelTime({
      booking: asShown(booking),
      sessionTime: sessionTime(booking, time),
      travelTime: travelTime(booking),
    });
  session.store.dispatch(report('02:00:00'));
  expect(await takeMessageText()).toEqual(['warning', get('SESSION_TIME_DID_REPORTED')]);
  expect(booking.travel_time).toMatchObject({ travel_time: 40 });
  // Going back to 01:10:00 matches the stored time and the journey is saved already, so nothing is
  // left that could be refused.
  session.store.dispatch(report('01:10:00'));
  expect(await takeMessageText()).toEqual(success());
});

test('reports success when only the responses to a combined report were lost', async () => {
  const booking = session.addBooking(completed);
  // The server carries out these requests, but the app gets no answer. It has to compare the
  // server's record with the report to learn that both parts arrived.
  session.server.dropResponses(/POST .*(\/end|travel-calculation)/);
  const payload = {
    booking: asShown(booking),
    sessionTime: sessionTime(booking),
    travelTime: travelTime(booking),
  };
  session.store.dispatch(actions.saveSessionAndTravelTime(payload));
  expect(await takeMessageText()).toEqual(success());
  // Both counters at 1 show that neither part was sent twice.
  expect(booking).toMatchObject({
    session_time_report_counter: 1,
    travel_time: { travel_time: 40, travel_time_update_counter: 1 },
  });
});

test('reports a failure when the request with a session time was lost', async () => {
  const lost = session.addBooking(completed);
  // Status 0 stands for a request without any response. Unlike a dropped response, nothing was
  // saved here, so the check of the server's record can't turn this into a success.
  session.server.fail('/end', 0);
  session.store.dispatch(
    actions.updateSessionTime({ ...sessionTime(lost), booking: asShown(lost) }),
  );
  expect(await takeMessageText()).toEqual(['warning', get('NETWORK_ERROR')]);
  expect(isIdle()).toBe(true);
});

// The last two columns are the minutes of the retry and the expected number of updates. The first
// attempt stores 40 and counts 1; repeating 40 leaves the counter at 1, while 55 needs another
// request and raises it to 2.
test.each([
  ['sends nothing', 'is unchanged', 40, 1],
  ['corrects the server’s record', 'has changed', 55, 2],
])(
  '%s on a retry after a lost response if the journey %s',
  async (_outcome, _change, minutes, updateCount) => {
    const booking = session.addBooking(completed);
    const send = (time: number) =>
      session.store.dispatch(actions.sendTravelTime({ travelTime: travelTime(booking, time) }));
    await sendUnconfirmed(/travel-calculation/, () => send(40));
    send(minutes);
    expect(await takeMessageText()).toEqual(success('MODE_OF_TRANSPORT_SUCCESS'));
    expect(booking.travel_time).toMatchObject({
      travel_time: minutes,
      travel_time_update_counter: updateCount,
    });
  },
);

test('saves a journey although the booking can’t be loaded', async () => {
  const booking = session.addBooking(completed);
  // The pattern requires a query right after the id, so it hits the loading of a single booking
  // and not the requests for lists. The fault has no limit and therefore also covers the refresh
  // after saving, which must not turn a saved journey into a warning.
  session.server.fail(/GET .*\/core\/bookings\/\d+\?/, 500);
  session.store.dispatch(actions.sendTravelTime({ travelTime: travelTime(booking) }));
  expect(await takeMessageText()).toEqual(success('MODE_OF_TRANSPORT_SUCCESS'));
  expect(booking.travel_time).toMatchObject({ travel_time: 40 });
});

// Covers `needsPrevious` in `feeReport`: without it, the interpreter would be paid a fee for a
// journey that the server doesn't have.
test('saves no travel fee if the server rejects the journey', async () => {
  const booking = session.addBooking(completed);
  session.server.fail('/travel-calculation', 422, { message: 'Too far' });
  session.store.dispatch(
    actions.sendTravelTime({
      travelTime: travelTime(booking),
      inconvenienceTime: inconvenienceTime(booking),
    }),
  );
  expect(await takeMessageText()).toEqual(['warning', 'Too far']);
  expect(booking.salary_items).toEqual([]);
});

// The form showed an empty comment and sends an empty comment, so the user didn't change it and
// “Snow” has to survive. The minutes went from 20 to 40, which is a real change and is saved.
test('keeps the comment on a journey that was added on another device', async () => {
  const stored = { id: 7, traveled_by: 'transit', travel_distance: 0, comment: '' } as const;
  const travel_time = { ...stored, travel_time: 20, travel_time_update_counter: 1 };
  const booking = session.addBooking({ ...completed, travel_time });
  // Clone the record before the comment is added below, or the form's data could change along with
  // the server's.
  const shown = asShown(structuredClone(booking));
  booking.travel_time!.comment = 'Snow';
  const report = { booking: shown, travelTime: { ...travelTime(booking), id: 7 } };
  session.store.dispatch(actions.saveSessionAndTravelTime(report));
  expect(await takeMessageText()).toEqual(success());
  expect(booking.travel_time).toMatchObject({ travel_time: 40, comment: 'Snow' });
});

// A new journey closes both travel scenes, an edited one just the form, so that the user returns
// to the journey. The notification on top belongs to neither and has to stay.
test.each([
  ['new', 'sendTravelTime', undefined, ['bookingDetails', 'customNotificationModal']],
  ['changed', 'editTravelTime', 7, ['bookingDetails', 'travelTime', 'customNotificationModal']],
] as const)(
  'closes the forms of a %s journey after saving, although a notification covers them',
  async (_kind, action, id, remainingScenes) => {
    const saved = { id: 7, traveled_by: 'walking' as const, travel_time: 5, travel_distance: 0 };
    const booking = session.addBooking({
      ...completed,
      travel_time: id ? { ...saved, comment: '', travel_time_update_counter: 1 } : null,
    });
    for (const scene of ['bookingDetails', 'travelTime', 'travelTimeForm'] as const)
      open(scene, asShown(booking));
    open('customNotificationModal');
    const release = session.server.hold('/travel-calculation');
    session.store.dispatch(actions[action]({ travelTime: { ...travelTime(booking), id } }));
    // Wait until the server has the request before the fault is added, so that the fault can only
    // affect what the app loads after sending.
    await until(() => session.requestLines('/travel-calculation').length);
    // The journey counts as saved, although the booking can't be reloaded.
    session.server.fail(/GET .*\/core\/bookings\/\d+\?/, 500);
    release();
    expect(await takeMessageText()).toEqual(success('MODE_OF_TRANSPORT_SUCCESS'));
    expect(scenes()).toEqual(remainingScenes);
    expect(booking.travel_time!.travel_time).toBe(40);
  },
);

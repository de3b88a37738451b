/*
 * Runs the report actions of the booking store against a test server and checks both what the user
 * sees and what the server has stored. A test adds a booking, which is the server's own record,
 * and gives the app a copy made by `asShown`. Changing the record after the copy plays the part of
 * the other party, and faults set on the server stand for lost or rejected requests. Sagas finish
 * later than the dispatch, so tests wait with `until` or `message` before they compare scenes,
 * toasts, requests and the record. Toasts and viewed files are emptied before each test.
 */
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { plugInButtons, type ModalButton } from '@/core/modalButtons';
import type { SceneKey } from '@/core/sceneKeys';
import { app } from '@/core/testing/app';
import { plugInToast } from '@/core/toast';
import { get } from '@/i18n';
import * as files from '@/platform/files';
import { mockDevice } from '@/platform/testing/mockDevice';
import type { pendingPhoneBooking } from '../../../../dev-server/seed/booking';
import '../../testing/fastTimers';
import { setUpSession, until } from '../../testing/session';
import { bookings as bookingsModule } from '..';
import type { Booking } from '../records';

const { actions } = bookingsModule;
const session = setUpSession({ modules: [bookingsModule] });
/**
 * A function, because the store's state must be read anew after each dispatch; a stored value
 * would go stale.
 */
const state = () => session.store.getState().bookings;

/** A copy of the server's booking, as the screens have it: later changes don't reach it. */
const asShown = (booking: ReturnType<typeof pendingPhoneBooking>) =>
  ({ ...booking }) as unknown as Booking;

const open = (key: SceneKey, params: object = {}) => void app.scenes.push({ key, params });
const scenes = () => app.scenes.map(({ key }) => key);
/** Waits for a message, closes it, and returns its type and text. */
const message = async () => {
  // Only the topmost scene counts, so a message that lies under another scene isn't taken for a
  // new one.
  await until(() => scenes().at(-1) === 'notificationModal');
  // Popping uncovers the scene below. Tests can therefore check `scenes()` right after a message
  // without finding the modal in it, and a second wait can't return the same message again.
  const { notificationType, label } = app.scenes.pop()!.params!;
  return [notificationType, label];
};
const success = (key = 'SUCCESS') => ['success', get(key)];
const isIdle = () => !state().loading;

const toasts: string[] = [];
beforeEach(() => {
  // Emptied in place: the array is a constant that the toast callback and the tests share.
  toasts.length = 0;
  mockDevice.viewed = [];
  plugInToast((text) => void toasts.push(text));
  Config.TRAVEL_TIME_REPORT = 'true';
});

/**
 * A session that has ended: status 4, while 3 stands for a running one. A meeting in person with a
 * paid journey is the default, so tests for other cases override `type` or `pays_travel`.
 */
const completed = {
  status_id: 4,
  translator_id: 201,
  type: 'physical',
  pays_travel: true,
} as const;
/**
 * A running session whose start lies the given minutes back. At 12:00:00, `startedAgo(64)` gives a
 * `due` of 10:56:00 on the same day, so ending it at once registers about 01:04.
 */
const startedAgo = (minutes: number) => ({
  ...completed,
  status_id: 3,
  due: dayjs().subtract(minutes, 'minutes').format('YYYY-MM-DD HH:mm:ss'),
});

/**
 * With `break_minutes` null, `sessionReport` compares the break the booking already has, or 0, and
 * sends null on to the server.
 */
const sessionTime = ({ id }: { id: number }, time = '01:10:00') => ({
  bookingId: id,
  session_time: time,
  break_minutes: null,
  comment: '',
});
/**
 * Has no `id`, as for a journey that is new to the app. Tests that change a known journey add the
 * id themselves. The user is the interpreter of `completed`, 201.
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
const inconvenienceTime = ({ id }: { id: number }) => ({
  bookingId: id,
  type: 'inconvenience-travel-time-fee',
  name: 'Restid, obekväm tid',
  description: '',
  price: 90,
  quantity: 1.5,
  unit: 'h',
});

// The first two columns only complete the title. The journey form needs both a meeting in person
// and a paid journey; each of the other rows changes one of these conditions and goes straight to
// the feedback.
test.each([
  ['the journey', 'a meeting with a paid journey', {}, 'sessionAndTravelTime'],
  ['the feedback', 'a meeting without a paid journey', { pays_travel: false }, 'feedback'],
  ['the feedback', 'a phone call', { type: 'phone' }, 'feedback'],
] as const)('opens %s after %s has ended in time', async (_form, _what, changes, scene) => {
  const booking = session.addBooking({ ...startedAgo(64), ...changes });
  // One action is dispatched twice, like a double press. The second must not lead to another
  // request or toast.
  const end = actions.getSessionTime(asShown(booking));
  session.store.dispatch(end);
  session.store.dispatch(end);
  await until(() => app.scenes.length);
  // `booking` is the server's record, so this reads what was stored. The seconds stay open because
  // some time passes between setting `due` and ending the session.
  expect([booking.status_id, booking.session_time]).toEqual([4, expect.stringMatching('01:04:')]);
  expect(session.requestLines('/end')).toHaveLength(1);
  expect(toasts).toEqual([get('SUCCESS')]);
  expect(scenes()).toEqual([scene]);
  // Only the journey form has the callback that the rest of the test calls.
  if (scene === 'feedback') return;
  expect(app.scenes[0].params).toMatchObject({ isSessionTime: false, isTravelTime: true });
  // Stands in for the form, which isn't rendered here. The feedback opens on top and the form
  // stays in the stack below it.
  app.scenes[0].params!.onFinishedTravelTime();
  expect(scenes()).toEqual([scene, 'feedback']);
});

// Each row wraps its action so that it takes just the booking, because the actions expect payloads
// of different shapes.
test.each<[string, string, (booking: Booking) => any]>([
  ['end', '/end', (booking) => actions.endSession({ booking, ...sessionTime(booking) })],
  [
    'correction',
    '/end',
    (booking) => actions.updateSessionTime({ booking, ...sessionTime(booking) }),
  ],
  ['report that the customer didn’t come', '/invalidate', actions.customerEscaped],
  ['journey', '/travel', (booking) => actions.sendTravelTime({ travelTime: travelTime(booking) })],
])('names the booking when its %s fails', async (_what, path, report) => {
  // Use a new id: `reconcile` remembers failed requests by id, also in the next tests.
  const booking = session.addBooking({ ...startedAgo(64), id: 7001 });
  session.server.fail(path, 500);
  session.store.dispatch(report(asShown(booking)));
  // `message` would return only the type and text, but this test needs the modal's `bookingIds` as
  // well.
  await until(() => scenes().includes('notificationModal'));
  expect(app.scenes.at(-1)!.params).toMatchObject({
    notificationType: 'warning',
    bookingIds: [booking.id],
  });
});

test('opens the feedback form only after the user has left the inbox conversation', async () => {
  const booking = session.addBooking({ ...startedAgo(64), type: 'phone' });
  // Holds back the response until `release` is called, so that the user can move to another scene
  // while the request is under way.
  const release = session.server.hold('/end');
  session.store.dispatch(actions.getSessionTime(asShown(booking)));
  // The request must have reached the server before the conversation opens; otherwise the test
  // would start from the conversation instead of entering it midway.
  await until(() => session.requestLines('/end').length);
  app.scenes.push({ key: 'thread' });
  release();
  // Waits for the toast and for loading to end. Only then does the missing feedback form show that
  // it is being held back, and not merely that the saga is still busy.
  await until(() => toasts.length && !state().loading);
  expect(scenes()).toEqual(['thread']);
  app.scenes.pop();
  await until(() => scenes().includes('feedback'));
});

test('doesn’t end a session again that the other side has ended', async () => {
  const booking = session.addBooking({ ...startedAgo(64), type: 'phone' });
  // Copied before the record changes: the app still believes that the session is running while the
  // server has it as ended.
  const before = asShown(booking);
  Object.assign(booking, { status_id: 4, session_time: '01:02:03' });
  session.store.dispatch(actions.getSessionTime(before));
  await until(() => app.scenes.length);
  expect([scenes(), session.requestLines('/end')]).toEqual([['feedback'], []]);
  // The other side's time stays, and the counter at 0 shows that opening the feedback wasn't
  // counted as a report of the time.
  expect([booking.session_time, booking.session_time_report_counter]).toEqual(['01:02:03', 0]);
});

test('offers to correct a much too short session time that the other side reported', async () => {
  let buttons: ModalButton[] = [];
  // Nothing is rendered in this test. The plugged-in function keeps the buttons it is given, so
  // that one can be pressed by hand below.
  plugInButtons((given) => {
    buttons = given;
    return null;
  });
  const booking = session.addBooking({ ...startedAgo(120), type: 'phone', duration: 120 });
  const before = asShown(booking);
  // Ten minutes out of 120 booked, against the two hours since the start.
  Object.assign(booking, { status_id: 4, session_time: '00:10:00' });
  session.store.dispatch(actions.getSessionTime(before));
  await until(() => app.scenes.length);
  const { label, renderButtons } = app.scenes[0].params!;
  expect(label).toMatch(/00:10$/);
  // Has to run before the search, because it is what fills `buttons`.
  renderButtons();
  buttons.find(({ title }) => title === get('EDIT_SESSION'))!.onPress();
  // The form has replaced the message, and no success toast has appeared, since the time is still
  // open to correction.
  expect([scenes(), toasts]).toEqual([['sessionAndTravelTime'], []]);
  // Closes the form first and then calls its callback, so the feedback has to open without the
  // form in the stack.
  app.scenes.pop()!.params!.onFinishedSessionTime();
  await until(() => scenes().includes('feedback'));
});

test.each([3, 4])(
  'doesn’t end a session that now belongs to another interpreter (status %i)',
  async (status_id) => {
    const booking = session.addBooking(startedAgo(64));
    const before = asShown(booking);
    // The copy still names interpreter 201. With status 3 the session is running for 202, and with
    // status 4 it has already ended; both must stop the request.
    Object.assign(booking, { status_id, translator_id: 202, session_time: '01:02:03' });
    session.store.dispatch(actions.getSessionTime(before));
    await until(() => app.scenes.length);
    expect(app.scenes[0].params).toMatchObject({
      notificationType: 'warning',
      label: get('BOOKING_TAKEN'),
    });
    expect([session.requestLines('/end'), toasts]).toEqual([[], []]);
  },
);

test.each([
  ['as long as booked', 62],
  ['longer than booked', 90],
])('ends a session that took %s although the booking can’t be loaded', async (_what, minutes) => {
  const booking = session.addBooking({ ...startedAgo(minutes), type: 'phone' });
  // Matches only reads of a single booking, with a number and a query in the path. Requests that
  // write, such as the end of the session, still get through.
  session.server.fail(/GET .*\/core\/bookings\/\d+\?/, 500);
  session.store.dispatch(actions.getSessionTime(asShown(booking)));
  await until(() => app.scenes.length);
  // A session that is still running at this point waits for its time to be entered, so the test
  // submits it: 01:30:00 for the 90 minutes of the second row. A session that has already ended
  // needs no report.
  if (booking.status_id === 3)
    session.store.dispatch(
      actions.saveSessionAndTravelTime({
        booking: asShown(booking),
        sessionTime: sessionTime(booking, '01:30:00'),
      }),
    );
  await until(() => booking.status_id === 4);
});

// 67 minutes is enough to count as longer than booked, whereas the 64 minutes used above end the
// session without a question.
test('asks for the time of a longer session, and then for the journey', async () => {
  const booking = session.addBooking(startedAgo(67));
  session.store.dispatch(actions.getSessionTime(asShown(booking)));
  await until(() => app.scenes.length);
  // The callback is taken out so that it can be passed on with the report, as the form would do.
  const { onFinishedSessionTime, ...shown } = app.scenes[0].params!;
  expect(shown).toMatchObject({ isSessionTime: true, sessionTime: expect.stringMatching('01:07') });
  // Opening the form sends nothing: the session is still running, and loading has ended so that
  // the user can submit.
  expect([booking.status_id, isIdle()]).toEqual([3, true]);

  const report = { ...sessionTime(booking), onFinishedSessionTime };
  const payload = { booking: asShown(booking), sessionTime: report };
  session.store.dispatch(actions.saveSessionAndTravelTime(payload));
  await until(() => app.scenes[0]?.params?.isTravelTime);
  // The stored time is the reported 01:10, not the proposed 01:07. One form is left in the stack,
  // now asking for the journey.
  expect([scenes(), booking.session_time]).toEqual([['sessionAndTravelTime'], '01:10:00']);
  expect(session.requestLines('/end')).toHaveLength(1);
});

test('sends only the parts of a combined report that failed or have changed, on a retry', async () => {
  const booking = session.addBooking(completed);
  const payload = {
    booking: asShown(booking),
    sessionTime: sessionTime(booking),
    travelTime: travelTime(booking),
    inconvenienceTime: inconvenienceTime(booking),
  };
  open('bookingDetails', { booking: asShown(booking) });
  open('sessionAndTravelTime', { booking: asShown(booking) });
  // The last argument is the number of failures. The fee is rejected in the first two attempts and
  // accepted in the third.
  session.server.fail('/prefill-salary-items', 500, { message: 'Not now' }, 2);
  session.store.dispatch(actions.saveSessionAndTravelTime(payload));
  expect(await message()).toEqual(['warning', 'Not now']);
  // The form must stay open after a failure, with loading ended, or the user couldn't try again.
  expect([scenes().at(-1), isIdle()]).toEqual(['sessionAndTravelTime', true]);

  // The first attempt has saved the journey: this request changes it.
  const changed = { ...payload, travelTime: travelTime(booking, 55) };
  session.store.dispatch(actions.saveSessionAndTravelTime(changed));
  expect(await message()).toEqual(['warning', 'Not now']);
  const done = jest.fn();
  session.store.dispatch(actions.saveSessionAndTravelTime(changed, done));
  expect(await message()).toEqual(success());
  expect(done).toHaveBeenCalledTimes(1);
  // Three attempts, but one request for the session time: the first attempt saved it, and the
  // later ones must leave it out.
  expect(session.requestLines('/end')).toHaveLength(1);
  // The first attempt creates the journey with 40 minutes and the second changes it to 55. The
  // third finds it up to date and sends only the fee.
  expect(session.requestLines('/travel-calculation').map((line) => line.split(' ')[0])).toEqual([
    'POST',
    'PUT',
  ]);
  expect([booking.travel_time?.travel_time, booking.salary_items]).toMatchObject([
    55,
    [{ quantity: 1.5 }],
  ]);
  expect(scenes()).toEqual(['bookingDetails']);
  // The scene was opened with a copy made before the time was saved, so the new value shows that
  // the open details were updated too.
  expect(app.scenes[0].params!.booking.session_time).toBe('01:10:00');
});

test('leaves the form of another booking open when a report has been saved', async () => {
  const [booking, next] = [session.addBooking(completed), session.addBooking(completed)];
  // This form belongs to `next`, while the report is for `booking`. Closing forms by scene key
  // alone would throw away what the user is entering here.
  open('sessionAndTravelTime', { booking: asShown(next) });
  const report = { booking: asShown(booking), sessionTime: sessionTime(booking) };
  session.store.dispatch(actions.saveSessionAndTravelTime(report));
  expect(await message()).toEqual(success());
  expect(scenes()).toEqual(['sessionAndTravelTime']);
});

test('corrects a journey whose fee was rejected', async () => {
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
  expect(await message()).toEqual(['warning', 'Not now']);
  // The payload still has no journey id, although the first attempt may have created the journey.
  // The record must end up with 55 minutes, not keep the 40.
  send(55);
  expect(await message()).toEqual(success('MODE_OF_TRANSPORT_SUCCESS'));
  expect(booking.travel_time).toMatchObject({ travel_time: 55 });
});

test('reports a failure when a fee is rejected, although the server proposes the same fee', async () => {
  // Equal to the reported fee apart from `isProposed`. A check that ignored this flag would find
  // the fee on the server and take the rejected request for a success.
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
  expect(await message()).toEqual(['warning', 'Not for this journey']);
  send();
  expect(await message()).toEqual(success('MODE_OF_TRANSPORT_SUCCESS'));
  // Exactly one fee may remain, and it must no longer be a proposal.
  expect(booking.salary_items).toEqual([expect.not.objectContaining({ isProposed: true })]);
});

test('saves a comment although the customer has ended the session with the same time', async () => {
  const booking = session.addBooking({ ...startedAgo(70), type: 'phone' });
  const report = { ...sessionTime(booking), comment: 'The customer came late' };
  const payload = { booking: asShown(booking), sessionTime: report };
  // Status 0 means that no answer came at all, unlike an error from the server. Only the first
  // attempt is affected.
  session.server.fail(/POST .*\/end/, 0, '', 1);
  session.store.dispatch(actions.saveSessionAndTravelTime(payload));
  expect((await message())[0]).toBe('warning');
  // Some servers omit the leading zero of the session time.
  Object.assign(booking, { status_id: 4, session_time: '1:10:00' });
  // The time now equals the server's, as `sessionTimeOf` parses it before comparing. The comment
  // is the only part left to save, and a check of the time alone would drop it.
  session.store.dispatch(actions.saveSessionAndTravelTime(payload));
  expect(await message()).toEqual(success());
  expect(booking.session_comment).toBe(report.comment);
});

test('saves the journey although a second correction of the session time is rejected', async () => {
  // The interpreter has already reported the time once, so another time is refused while the same
  // time needs no new report.
  const booking = session.addBooking({
    ...completed,
    session_time: '01:10:00',
    translator_reported_session_time: 1,
    session_time_report_counter: 1,
  });
  // Copies the booking anew at each call, so the second report starts from a record that already
  // has the journey.
  const report = (time: string) =>
    actions.saveSessionAndTravelTime({
      booking: asShown(booking),
      sessionTime: sessionTime(booking, time),
      travelTime: travelTime(booking),
    });
  session.store.dispatch(report('02:00:00'));
  expect(await message()).toEqual(['warning', get('SESSION_TIME_DID_REPORTED')]);
  // The refused session time must not hold up the journey sent in the same report.
  expect(booking.travel_time).toMatchObject({ travel_time: 40 });
  session.store.dispatch(report('01:10:00'));
  expect(await message()).toEqual(success());
});

test.each([
  ['at once when the customer has reported the same time', '01:10:00', 1],
  ['after a message when the customer has corrected the time', '00:45:00', 2],
])('reports the interpreter’s session time %s', async (_when, time, presses) => {
  const booking = session.addBooking({ ...completed, session_time: '01:10:00' });
  const report = {
    ...sessionTime(booking),
    booking: asShown(booking),
    comment: 'The lift was slow',
  };
  // Happens after the report was built, so the app's copy knows nothing of the customer's report.
  Object.assign(booking, { session_time: time, session_time_report_counter: 1 });
  // Runs `presses - 1` times: not at all when the times agree, and once when the customer has
  // changed the time to 00:45. Each round expects the message and no change to the record.
  for (let press = 1; press < presses; press++) {
    session.store.dispatch(actions.updateSessionTime(report));
    expect(await message()).toEqual([
      'warning',
      expect.stringContaining(`${get('SESSION_TIME')}: ${time.slice(0, 5)}`),
    ]);
    expect(booking).toMatchObject({ session_time: time, translator_reported_session_time: 0 });
  }
  // The same report again: having seen the other time, the interpreter now overrides it. In the
  // row with equal times this is the first press. It still has to be sent, because `countReports`
  // gives 0 for the interpreter and the time is thus unconfirmed.
  session.store.dispatch(actions.updateSessionTime(report));
  expect(await message()).toEqual(success('SESSION_TIME_UPDATED'));
  expect(booking).toMatchObject({
    session_time: '01:10:00',
    session_comment: 'The lift was slow',
    translator_reported_session_time: 1,
  });
});

test('reports success when only the response was lost, and a failure when the request was lost', async () => {
  const booking = session.addBooking(completed);
  // The server carries out these requests but the app never hears of it. Both counters at 1 below
  // show that neither was carried out twice.
  session.server.dropResponses(/POST .*(\/end|travel-calculation)/);
  const payload = {
    booking: asShown(booking),
    sessionTime: sessionTime(booking),
    travelTime: travelTime(booking),
  };
  session.store.dispatch(actions.saveSessionAndTravelTime(payload));
  expect(await message()).toEqual(success());
  expect([booking.session_time_report_counter, booking.travel_time]).toMatchObject([
    1,
    { travel_time: 40, travel_time_update_counter: 1 },
  ]);

  const lost = session.addBooking(completed);
  // Here the request itself is lost, so reading the booking can't confirm it and the user must see
  // the failure.
  session.server.fail('/end', 0);
  session.store.dispatch(
    actions.updateSessionTime({ ...sessionTime(lost), booking: asShown(lost) }),
  );
  expect(await message()).toEqual(['warning', get('NETWORK_ERROR')]);
  expect(isIdle()).toBe(true);
});

/**
 * Sends a request whose response is lost. The app can't check whether it has arrived, because all
 * reads fail as well.
 */
const sendUnconfirmed = async (path: RegExp, send: () => void) => {
  await session.sendWithLostResponse(path, send);
  // The message has to come before the faults are cleared. If reads worked again too early, the
  // app could confirm the request and report success.
  expect(await message()).toEqual(['warning', get('NETWORK_ERROR')]);
  session.server.clearFaults();
};

test('doesn’t end a session twice when the response was lost', async () => {
  const booking = session.addBooking({ ...startedAgo(62), type: 'phone' });
  const asSeen = asShown(booking);
  const end = () => session.store.dispatch(actions.getSessionTime(asSeen));
  await sendUnconfirmed(/\/end/, end);
  // Moves the start on the server back, so that a time worked out again from the record would be
  // 01:03. The stored 01:02 shows that the first end still stands.
  booking.due = startedAgo(63).due;
  end();
  await until(() => scenes().at(-1) === 'feedback');
  expect(session.requestLines('/end')).toHaveLength(1);
  // Ending a session doesn't count as the interpreter's report, which leaves the later correction
  // available.
  expect([booking.session_time, booking.translator_reported_session_time]).toEqual([
    expect.stringMatching('01:02:'),
    0,
  ]);
});

// The last column is how often the server has saved the journey: 1 if the retry finds its 40
// minutes there, 2 if it has to change them to 55.
test.each([
  ['sends nothing', 'is unchanged', 40, 1],
  ['corrects the server’s record', 'has changed', 55, 2],
])('%s on a retry after a lost response if the journey %s', async (...[, , minutes, count]) => {
  const booking = session.addBooking(completed);
  const send = (time: number) =>
    session.store.dispatch(actions.sendTravelTime({ travelTime: travelTime(booking, time) }));
  await sendUnconfirmed(/travel-calculation/, () => send(40));
  send(minutes);
  expect(await message()).toEqual(success('MODE_OF_TRANSPORT_SUCCESS'));
  expect(booking.travel_time).toMatchObject({
    travel_time: minutes,
    travel_time_update_counter: count,
  });
});

test('saves a journey although the booking can’t be loaded', async () => {
  const booking = session.addBooking(completed);
  session.server.fail(/GET .*\/core\/bookings\/\d+\?/, 500);
  session.store.dispatch(actions.sendTravelTime({ travelTime: travelTime(booking) }));
  expect(await message()).toEqual(success('MODE_OF_TRANSPORT_SUCCESS'));
  expect(booking.travel_time).toMatchObject({ travel_time: 40 });
});

test('saves no fee when its journey was rejected', async () => {
  const booking = session.addBooking(completed);
  // The journey is sent before its fee, so a rejection here has to stop the fee from being sent.
  session.server.fail('/travel-calculation', 422, { message: 'Too far' });
  session.store.dispatch(
    actions.sendTravelTime({
      travelTime: travelTime(booking),
      inconvenienceTime: inconvenienceTime(booking),
    }),
  );
  expect(await message()).toEqual(['warning', 'Too far']);
  expect(booking.salary_items).toEqual([]);
});

test('keeps the comment on a journey that was added on another device', async () => {
  const stored = { id: 7, traveled_by: 'transit', travel_distance: 0, comment: '' } as const;
  const travel_time = { ...stored, travel_time: 20, travel_time_update_counter: 1 };
  const booking = session.addBooking({ ...completed, travel_time });
  // `asShown` copies only the top level. Without the deep copy, both versions would share
  // `travel_time`, and the comment added next would show up in the app's version too.
  const shown = asShown(structuredClone(booking));
  booking.travel_time!.comment = 'Snow';
  const report = { booking: shown, travelTime: { ...travelTime(booking), id: 7 } };
  session.store.dispatch(actions.saveSessionAndTravelTime(report));
  expect(await message()).toEqual(success());
  // The two sides are merged field by field: the interpreter changed 20 minutes to 40, while the
  // empty comment is the same as in the version they saw and so doesn't erase the server's.
  expect(booking.travel_time).toMatchObject({ travel_time: 40, comment: 'Snow' });
});

// A new journey closes both travel scenes, while a changed one closes only the form and returns to
// `travelTime`.
test.each([
  ['new', 'sendTravelTime', undefined, ['bookingDetails', 'customNotificationModal']],
  ['changed', 'editTravelTime', 7, ['bookingDetails', 'travelTime', 'customNotificationModal']],
] as const)('closes the forms of a %s journey under a notification', async (...row) => {
  const [, action, id, left] = row;
  const kept = { id: 7, traveled_by: 'walking' as const, travel_time: 5, travel_distance: 0 };
  const booking = session.addBooking({
    ...completed,
    travel_time: id ? { ...kept, comment: '', travel_time_update_counter: 1 } : null,
  });
  for (const scene of ['bookingDetails', 'travelTime', 'travelTimeForm'] as const)
    open(scene, { booking: asShown(booking) });
  // A notification covers the form.
  open('customNotificationModal');
  const release = session.server.hold('/travel-calculation');
  session.store.dispatch(actions[action]({ travelTime: { ...travelTime(booking), id } }));
  // Once the request has arrived, any reading before it is over. The fault set next can then
  // affect only the reload.
  await until(() => session.requestLines('/travel-calculation').length);
  // The journey counts as saved, although the booking can't be reloaded.
  session.server.fail(/GET .*\/core\/bookings\/\d+\?/, 500);
  release();
  expect(await message()).toEqual(success('MODE_OF_TRANSPORT_SUCCESS'));
  expect([scenes(), booking.travel_time!.travel_time]).toEqual([left, 40]);
});

test.each([
  ['customer', 'customerEscaped', 10, 'CUSTOMER_DID_NOT_NEED_TRANSLATOR'],
  ['interpreter', 'translatorEscaped', 9, 'SUCCESS'],
] as const)('reports that the %s didn’t come', async (_who, action, status, notice) => {
  const booking = session.addBooking(startedAgo(20));
  open('bookingDetails', { booking: asShown(booking) });
  session.store.dispatch(actions[action](asShown(booking)));
  await until(() => toasts.length);
  expect([toasts, booking.status_id]).toEqual([[get(notice)], status]);
  // After a report of an absent customer the open details show the new status. For an absent
  // interpreter they keep status 3, although the server has 9.
  const shown = action === 'customerEscaped' ? status : 3;
  expect(app.scenes[0].params!.booking.status_id).toBe(shown);
});

test('shows that the customer has ended the session when they are reported as absent', async () => {
  const booking = session.addBooking(startedAgo(20));
  const shown = asShown(booking);
  Object.assign(booking, { status_id: 4, session_time: '00:15:00' });
  session.store.dispatch(actions.customerEscaped(shown));
  expect(await message()).toEqual(['warning', expect.stringContaining('00:15')]);
  // The report must not replace the customer's ended session with status 10.
  expect(booking.status_id).toBe(4);
});

test.each([
  ['an absent customer', '/invalidate', 'physical', actions.customerEscaped],
  ['an absent interpreter', '/no-show', 'physical', actions.translatorEscaped],
  [
    'a conveyed message',
    '/job-done',
    'convey',
    ({ id }: Booking) => actions.endConvey({ id, type: 'convey', job_done: 1 }),
  ],
] as const)(
  'removes the booking from the list when the response to the report of %s was lost',
  async (_what, path, type, report) => {
    const booking = session.addBooking({ ...startedAgo(20), type });
    const isMine = () => state().myBookings.normal.some(({ id }) => id === booking.id);
    session.store.dispatch(actions.getMyBooking());
    // The booking has to be in the list first, or its absence later would prove nothing.
    await until(isMine);
    session.server.dropResponses(path, 1);
    session.store.dispatch(report(asShown(booking)));
    await until(() => !isMine());
    // The lost response must not show up as an error: no message has been opened.
    expect(app.scenes).toEqual([]);
  },
);

test('opens the invoice after saving the corrected time', async () => {
  await session.signIn(101);
  const booking = session.addBooking({ ...completed, session_time: '01:00:00' });
  const report = { ...sessionTime(booking), booking: asShown(booking) };
  open('editSessionTimeModal', { booking: asShown(booking) });
  session.store.dispatch(actions.getCosting({ booking: asShown(booking), sessionTime: report }));
  // The file is opened last, so by then the corrected time has been saved and the modal closed.
  await until(() => mockDevice.viewed.length);
  expect(mockDevice.viewed[0]).toContain(`invoice ${booking.id}.pdf`);
  expect([booking.session_time, scenes(), isIdle()]).toEqual(['01:10:00', [], true]);
});

test('shows why an invoice can’t be opened or loaded', async () => {
  await session.signIn(101);
  const booking = session.addBooking({ ...completed, session_time: '01:00:00' });
  // Rejects only the first call. The user sees a general message, not the text of the thrown
  // error.
  jest.spyOn(files, 'openFile').mockRejectedValueOnce(new Error('No Activity found'));
  session.store.dispatch(actions.getCosting({ booking: asShown(booking) }));
  expect(await message()).toEqual(['warning', get('SOMETHING_WENT_WRONG')]);

  // The status is 200, but the body holds a message instead of a document. This has to count as a
  // failure in spite of the status.
  session.server.fail('/invoice/pdf', 200, { message: 'There is none' });
  session.store.dispatch(actions.getCosting({ booking: asShown(booking) }));
  expect(await message()).toEqual(['warning', 'There is none']);
  session.store.dispatch(actions.downloadCostingFile(asShown(booking)));
  await until(isIdle);
  expect([mockDevice.viewed.length, state().isSuccess]).toEqual([0, false]);
});

test('forgets the booking in the details on reset', () => {
  // All three fields are filled first, so that the nulls after the reset can't be mere initial
  // values.
  const booking = asShown(session.addBooking());
  session.store.dispatch({ type: 'SET_BOOKING_DETAILS', payload: booking });
  session.store.dispatch({ type: 'SET_BOOKINGS_CONFLICT_WITH_BOOKING', payload: [booking] });
  session.store.dispatch(actions.setCurrentSelectedBooking(booking));
  session.store.dispatch(actions.reset());
  expect(state()).toMatchObject({
    bookingDetails: null,
    conflictedBookings: null,
    currentSelectedBooking: null,
  });
});

/*
 * Drives the booking workers against a test server and checks what the user is told, which scenes
 * are left and what the server ends up holding. A test adds a booking, dispatches an action, often
 * with a copy of the booking as the screens hold it, and waits for a notification, a toast or a
 * scene. Many first break a request or lose its answer, to see whether a report is repeated, asked
 * about or given up. What addBooking gives is the server's own record: it changes when a report
 * arrives, and tests change it to play the other side.
 */
import { writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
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
const state = () => session.store.getState().bookings;

/** A booking as the agency has it, as the screens hold it: what becomes of it is news to them. */
const held = (booking: ReturnType<typeof pendingPhoneBooking>) =>
  ({ ...booking }) as unknown as Booking;

const open = (key: SceneKey, params: object = {}) => void app.scenes.push({ key, params });
const scenes = () => app.scenes.map(({ key }) => key);
/** What the user is told in the end; closes it. */
const message = async () => {
  // Waits for the notification to be in front. Taking it off matters twice: later checks of
  // scenes() see what the worker left, and the next call can't read the same message again.
  await until(() => scenes().at(-1) === 'notificationModal');
  const { notificationType, label } = app.scenes.pop()!.params!;
  return [notificationType, label];
};
const success = (key = 'SUCCESS') => ['success', get(key)];
const isFree = () => !state().loading;

const toasts: string[] = [];
beforeEach(() => {
  toasts.length = 0;
  mockDevice.viewed = [];
  plugInToast((text) => void toasts.push(text));
  // isTravelPaid compares with the text 'true'. Without it, no end of a session would lead to the
  // form for the journey.
  Config.TRAVEL_TIME_REPORT = 'true';
});

const over = { status_id: 4, translator_id: 201, type: 'physical', pays_travel: true } as const;
/**
 * A session that is still under way. Its length is counted from `due`, so 64 minutes ago gives
 * 01:04 and some seconds.
 */
const startedAgo = (minutes: number) => ({
  ...over,
  status_id: 3,
  due: dayjs().subtract(minutes, 'minutes').format('YYYY-MM-DD HH:mm:ss'),
});

/**
 * No comment and a null break keep hasSessionTime to the time itself: a null break isn't compared,
 * and a comment would rule out that the interpreter merely repeats an earlier report.
 */
const sessionTime = ({ id }: { id: number }, time = '01:10:00') => ({
  bookingId: id,
  session_time: time,
  break_minutes: null,
  comment: '',
});
/**
 * Without an id it counts as a new journey, unless a try before it may have arrived; then
 * reportJourney looks the id up and changes that one.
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

// Feedback comes at once unless the journey is paid: by phone isTravelPaid says no before it asks
// for the salary settings, and on site the settings decide.
test.each([
  ['on site, with a paid journey', {}, 'sessionAndTravelTime'],
  ['on site, without', { pays_travel: false }, 'feedback'],
  ['by phone', { type: 'phone' }, 'feedback'],
] as const)('a session that ends about in time, %s', async (_what, changes, scene) => {
  const booking = session.addBooking({ ...startedAgo(64), ...changes });
  const end = actions.getSessionTime(held(booking));
  session.store.dispatch(end);
  // Pressed twice, the session still has to end once: one request, one toast and one scene.
  session.store.dispatch(end);
  await until(() => app.scenes.length);
  // 64 minutes are within the 5 minutes of grace, so endOrAsk has the time reported at once
  // instead of opening the form.
  expect([booking.status_id, booking.session_time]).toEqual([4, expect.stringMatching('01:04:')]);
  expect(session.requestLines('/end')).toHaveLength(1);
  expect(toasts).toEqual([get('SUCCESS')]);
  expect(scenes()).toEqual([scene]);
  if (scene === 'feedback') return;
  expect(app.scenes[0].params).toMatchObject({ isSessionTime: false, isTravelTime: true });
  app.scenes[0].params!.onFinishedTravelTime();
  expect(scenes()).toEqual([scene, 'feedback']);
});

test('a session that the other side has ended is not ended again', async () => {
  const booking = session.addBooking({ ...startedAgo(64), type: 'phone' });
  // Copied before the other side ends it, so the worker starts from a session that still seems to
  // run.
  const before = held(booking);
  Object.assign(booking, { status_id: 4, session_time: '01:02:03' });
  session.store.dispatch(actions.getSessionTime(before));
  await until(() => app.scenes.length);
  expect([scenes(), session.requestLines('/end')]).toEqual([['feedback'], []]);
  expect([booking.session_time, booking.session_time_report_counter]).toEqual(['01:02:03', 0]);
});

test.each([
  ['as long as booked', 62],
  ['longer', 90],
])('a session that took %s ends also while nobody can read the booking', async (_what, minutes) => {
  const booking = session.addBooking({ ...startedAgo(minutes), type: 'phone' });
  // Matches the reading of one booking by its id. reportOn settles its reload, and sendOnce puts
  // its question after a failure or an unsure try, so neither holds back an end that is accepted.
  session.server.fail(/GET .*\/core\/bookings\/\d+\?/, 500);
  session.store.dispatch(actions.getSessionTime(held(booking)));
  await until(() => app.scenes.length);
  // True for the 90 minutes: the form was opened instead of an end being sent, and the time has to
  // be reported through it.
  if (booking.status_id === 3)
    session.store.dispatch(
      actions.saveSessionAndTravelTime({
        booking: held(booking),
        sessionTime: sessionTime(booking, '01:30:00'),
      }),
    );
  await until(() => booking.status_id === 4);
});

test('a session that took longer is looked at, reported, and leads to the journey', async () => {
  const booking = session.addBooking(startedAgo(67));
  session.store.dispatch(actions.getSessionTime(held(booking)));
  await until(() => app.scenes.length);
  const { onFinishedSessionTime, ...shown } = app.scenes[0].params!;
  expect(shown).toMatchObject({ isSessionTime: true, sessionTime: expect.stringMatching('01:07') });
  expect([booking.status_id, isFree()]).toEqual([3, true]);

  const report = { ...sessionTime(booking), onFinishedSessionTime };
  const payload = { booking: held(booking), sessionTime: report };
  session.store.dispatch(actions.saveSessionAndTravelTime(payload));
  // Both forms are the same scene, so the flag is what tells that the journey's turn has come.
  await until(() => app.scenes[0]?.params?.isTravelTime);
  expect([scenes(), booking.session_time]).toEqual([['sessionAndTravelTime'], '01:10:00']);
  // The callback ends the session without a session_time. isReport is then false, and the time
  // reported through the form isn't sent a second time.
  expect(session.requestLines('/end')).toHaveLength(1);
});

test('a combined report that fails half-way repeats only what was not taken', async () => {
  const booking = session.addBooking(over);
  const payload = {
    booking: held(booking),
    sessionTime: sessionTime(booking),
    travelTime: travelTime(booking),
    inconvenienceTime: inconvenienceTime(booking),
  };
  open('bookingDetails', { booking: held(booking) });
  open('sessionAndTravelTime', { booking: held(booking) });
  // The fee fails twice. First try: session and journey are taken. Second: the session has the
  // same text and is skipped, while the journey went from 40 to 55 and is sent as a change. Third:
  // just the fee is left to send.
  session.server.fail('/prefill-salary-items', 500, { message: 'Not now' }, 2);
  session.store.dispatch(actions.saveSessionAndTravelTime(payload));
  expect(await message()).toEqual(['warning', 'Not now']);
  expect([scenes().at(-1), isFree()]).toEqual(['sessionAndTravelTime', true]);

  // The journey was longer after all: the one that was taken is changed.
  const changed = { ...payload, travelTime: travelTime(booking, 55) };
  session.store.dispatch(actions.saveSessionAndTravelTime(changed));
  expect(await message()).toEqual(['warning', 'Not now']);
  const done = jest.fn();
  session.store.dispatch(actions.saveSessionAndTravelTime(changed, done));
  expect(await message()).toEqual(success());
  expect(done).toHaveBeenCalledTimes(1);
  expect(session.requestLines('/end')).toHaveLength(1);
  // The second line is a PUT because 'travelTime' is among the parts remembered from the first
  // try, which makes reportJourney look up the id of the journey.
  expect(session.requestLines('/travel-calculation').map((line) => line.split(' ')[0])).toEqual([
    'POST',
    'PUT',
  ]);
  expect([booking.travel_time?.travel_time, booking.salary_items]).toMatchObject([
    55,
    [{ quantity: 1.5 }],
  ]);
  expect(scenes()).toEqual(['bookingDetails']);
  // The scene was opened with a copy from before the report, so this time comes from the booking
  // that reportOn has reloaded.
  expect(app.scenes[0].params!.booking.session_time).toBe('01:10:00');
});

test('a report that is taken leaves the form of the next one open, to which a reminder has led', async () => {
  const [booking, next] = [session.addBooking(over), session.addBooking(over)];
  open('sessionAndTravelTime', { booking: held(next) });
  const report = { booking: held(booking), sessionTime: sessionTime(booking) };
  session.store.dispatch(actions.saveSessionAndTravelTime(report));
  expect(await message()).toEqual(success());
  expect(scenes()).toEqual(['sessionAndTravelTime']);
});

test('a journey that is corrected after its fee was refused is changed, not refused for good', async () => {
  const booking = session.addBooking(over);
  // There is no booking in this payload, so reportAll remembers what was taken under the journey's
  // entity_id.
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
  // The 40 minutes were taken before the fee was refused. reportAll still remembers that part, so
  // the id is looked up and the 55 go out as a change of that journey.
  send(55);
  expect(await message()).toEqual(success('MODE_OF_TRANSPORT_SUCCESS'));
  expect(booking.travel_time).toMatchObject({ travel_time: 55 });
});

test('a fee that is refused isn’t called registered, though the salary proposes the same', async () => {
  const fee = { ...inconvenienceTime({ id: 0 }), isProposed: true };
  // The salary lists the same fee as a proposal before anything is reported, so finding it there
  // doesn't prove that the report has arrived.
  const booking = session.addBooking({ ...over, salary_items: [fee] as never });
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
  expect(booking.salary_items).toEqual([expect.not.objectContaining({ isProposed: true })]);
});

test('a comment arrives also where the customer has ended the session with the same time', async () => {
  const booking = session.addBooking({ ...startedAgo(70), type: 'phone' });
  const report = { ...sessionTime(booking), comment: 'The customer came late' };
  const payload = { booking: held(booking), sessionTime: report };
  // This request doesn't arrive. The booking, read afterwards, isn't completed, so sendOnce
  // forgets the try and the next one is sent without a question first.
  session.server.fail(/POST .*\/end/, 0, '', 1);
  session.store.dispatch(actions.saveSessionAndTravelTime(payload));
  expect((await message())[0]).toBe('warning');
  // Some back-ends write it without its first zero.
  Object.assign(booking, { status_id: 4, session_time: '1:10:00' });
  session.store.dispatch(actions.saveSessionAndTravelTime(payload));
  expect(await message()).toEqual(success());
  // The customer's equal time must not stand in for this report: the comment reaches the booking
  // because the report is sent again.
  expect(booking.session_comment).toBe(report.comment);
});

test('a time reported before is refused when it differs, and keeps nothing else back', async () => {
  const booking = session.addBooking({
    ...over,
    session_time: '01:10:00',
    translator_reported_session_time: 1,
    session_time_report_counter: 1,
  });
  const report = (time: string) =>
    actions.saveSessionAndTravelTime({
      booking: held(booking),
      sessionTime: sessionTime(booking, time),
      travelTime: travelTime(booking),
    });
  session.store.dispatch(report('02:00:00'));
  // The worker puts this text in place of the back-end's code translator_did_report_session_time.
  expect(await message()).toEqual(['warning', get('SESSION_TIME_DID_REPORTED')]);
  expect(booking.travel_time).toMatchObject({ travel_time: 40 });
  // 01:10 is what the booking holds, and there is no comment. Should the back-end refuse it,
  // hasSessionTime still counts it as arrived, since the interpreter's earlier report is on
  // record.
  session.store.dispatch(report('01:10:00'));
  expect(await message()).toEqual(success());
});

test.each([
  ['is the same for both sides', '01:10:00', 1],
  ['was corrected by the customer meanwhile', '00:45:00', 2],
])('a time that %s is reported by the interpreter, too', async (_what, time, presses) => {
  const booking = session.addBooking({ ...over, session_time: '01:10:00' });
  const report = { ...sessionTime(booking), booking: held(booking), comment: 'The lift was slow' };
  Object.assign(booking, { session_time: time, session_time_report_counter: 1 });
  // Goes through the presses that are refused first: with 2 it runs once, and the warning names
  // the 00:45 that the booking now holds; with 1 it doesn't run at all.
  for (let press = 1; press < presses; press++) {
    session.store.dispatch(actions.updateSessionTime(report));
    expect(await message()).toEqual([
      'warning',
      expect.stringContaining(`${get('SESSION_TIME')}: ${time.slice(0, 5)}`),
    ]);
    expect(booking).toMatchObject({ session_time: time, translator_reported_session_time: 0 });
  }
  session.store.dispatch(actions.updateSessionTime(report));
  expect(await message()).toEqual(success('SESSION_TIME_UPDATED'));
  expect(booking).toMatchObject({
    session_time: '01:10:00',
    session_comment: 'The lift was slow',
    translator_reported_session_time: 1,
  });
});

test('a lost answer neither doubles a report nor calls it lost', async () => {
  const booking = session.addBooking(over);
  // The reports arrive, but their answers don't. sendOnce then asks: the session counts as new
  // because its counter went from 0 to 1, and the journey is found because its fields match.
  session.server.dropResponses(/POST .*(\/end|travel-calculation)/);
  const payload = {
    booking: held(booking),
    sessionTime: sessionTime(booking),
    travelTime: travelTime(booking),
  };
  session.store.dispatch(actions.saveSessionAndTravelTime(payload));
  expect(await message()).toEqual(success());
  expect([booking.session_time_report_counter, booking.travel_time]).toMatchObject([
    1,
    { travel_time: 40, travel_time_update_counter: 1 },
  ]);

  const lost = session.addBooking(over);
  // Here the report itself doesn't arrive. The question is answered with no, so the failure
  // reaches the user.
  session.server.fail('/end', 0);
  session.store.dispatch(actions.updateSessionTime({ ...sessionTime(lost), booking: held(lost) }));
  expect(await message()).toEqual(['warning', get('NETWORK_ERROR')]);
  expect(isFree()).toBe(true);
});

/** Lets a report arrive, but nobody hear of it. */
const leaveUnsure = async (path: RegExp, send: () => void) => {
  // The question after the failure must stay unanswered as well; otherwise sendOnce would find the
  // report there and no warning would come.
  await session.sendWithLostResponse(path, send);
  expect(await message()).toEqual(['warning', get('NETWORK_ERROR')]);
  // sendOnce still keeps the question, and from here on it can be answered at the start of the
  // next try.
  session.server.clearFaults();
};

test('a session that ended unheard is not ended again, which would be its one correction', async () => {
  const booking = session.addBooking({ ...startedAgo(62), type: 'phone' });
  const asSeen = held(booking);
  const end = () => session.store.dispatch(actions.getSessionTime(asSeen));
  await leaveUnsure(/\/end/, end);
  // A minute passes between the tries. endSession gives 'end' as its text in place of the time, so
  // a length of 01:03 is still the same report and the question comes first.
  booking.due = startedAgo(63).due;
  end();
  await until(() => scenes().at(-1) === 'feedback');
  expect(session.requestLines('/end')).toHaveLength(1);
  expect([booking.session_time, booking.translator_reported_session_time]).toEqual([
    expect.stringMatching('01:02:'),
    0,
  ]);
});

// The last column is the journey's update counter. With 40 again the question finds the journey
// and nothing is sent; 55 is another text, so the id is looked up and the journey changed, which
// is its second update.
test.each([
  ['the same', 40, 1],
  ['another', 55, 2],
])('a journey that arrived unheard, and then %s, is one journey', async (_what, minutes, count) => {
  const booking = session.addBooking(over);
  const send = (time: number) =>
    session.store.dispatch(actions.sendTravelTime({ travelTime: travelTime(booking, time) }));
  await leaveUnsure(/travel-calculation/, () => send(40));
  send(minutes);
  expect(await message()).toEqual(success('MODE_OF_TRANSPORT_SUCCESS'));
  expect(booking.travel_time).toMatchObject({
    travel_time: minutes,
    travel_time_update_counter: count,
  });
});

test('what another phone has said of a journey stays beside a change of it', async () => {
  const told = { id: 7, traveled_by: 'transit', travel_distance: 0, comment: '' } as const;
  const travel_time = { ...told, travel_time: 20, travel_time_update_counter: 1 };
  const booking = session.addBooking({ ...over, travel_time });
  // held copies the top level only. Without the deep clone, the comment written next would show in
  // this copy too, and it would no longer be behind the server.
  const shown = held(structuredClone(booking));
  booking.travel_time!.comment = 'Snow';
  const report = { booking: shown, travelTime: { ...travelTime(booking), id: 7 } };
  session.store.dispatch(actions.saveSessionAndTravelTime(report));
  expect(await message()).toEqual(success());
  expect(booking.travel_time).toMatchObject({ travel_time: 40, comment: 'Snow' });
});

// The last column is the stack that is left. A new journey also closes travelTime, the scene
// before the form; a change goes back to it.
test.each([
  ['new', 'sendTravelTime', undefined, ['bookingDetails', 'customNotificationModal']],
  ['changed', 'editTravelTime', 7, ['bookingDetails', 'travelTime', 'customNotificationModal']],
] as const)('a %s journey closes what it was told in', async (_what, action, id, left) => {
  const kept = { id: 7, traveled_by: 'walking' as const, travel_time: 5, travel_distance: 0 };
  const booking = session.addBooking({
    ...over,
    travel_time: id ? { ...kept, comment: '', travel_time_update_counter: 1 } : null,
  });
  for (const scene of ['bookingDetails', 'travelTime', 'travelTimeForm'] as const)
    open(scene, { booking: held(booking) });
  // It came meanwhile, and is read first.
  open('customNotificationModal');
  // The answer waits until it is released below. That leaves time to break the reading of the
  // booking after the report is out and before reportOn reloads it.
  const answer = session.server.hold('/travel-calculation');
  session.store.dispatch(actions[action]({ travelTime: { ...travelTime(booking), id } }));
  await until(() => session.requestLines('/travel-calculation').length);
  // What is saved stays saved when the booking can't be loaded after it.
  session.server.fail(/GET .*\/core\/bookings\/\d+\?/, 500);
  answer();
  expect(await message()).toEqual(success('MODE_OF_TRANSPORT_SUCCESS'));
  expect([scenes(), booking.travel_time!.travel_time]).toEqual([left, 40]);
});

test.each([
  ['did not need the interpreter', 'customerEscaped', 10, 'CUSTOMER_DID_NOT_NEED_TRANSLATOR'],
  ['waited in vain', 'translatorEscaped', 9, 'SUCCESS'],
] as const)('a customer who %s', async (_what, action, status, notice) => {
  const booking = session.addBooking(startedAgo(20));
  open('bookingDetails', { booking: held(booking) });
  session.store.dispatch(actions[action](held(booking)));
  await until(() => toasts.length);
  expect([toasts, booking.status_id]).toEqual([[get(notice)], status]);
  // customerEscaped goes through reportOn, which gives the function that refreshes the scene in
  // front. translatorEscaped has no such step, so the scene keeps the status 3 it was opened with.
  const shown = action === 'customerEscaped' ? status : 3;
  expect(app.scenes[0].params!.booking.status_id).toBe(shown);
});

test('whoever reports a customer missing, who has ended the session meanwhile, is told', async () => {
  const booking = session.addBooking(startedAgo(20));
  const shown = held(booking);
  Object.assign(booking, { status_id: 4, session_time: '00:15:00' });
  session.store.dispatch(actions.customerEscaped(shown));
  expect(await message()).toEqual(['warning', expect.stringContaining('00:15')]);
  expect(booking.status_id).toBe(4);
});

test.each([
  ['a customer did not come', '/invalidate', 'physical', actions.customerEscaped],
  ['an interpreter did not come', '/no-show', 'physical', actions.translatorEscaped],
  [
    'a message was passed on',
    '/job-done',
    'convey',
    ({ id }: Booking) => actions.endConvey({ id, type: 'convey', job_done: 1 }),
  ],
] as const)(
  'that %s shows in the list and is no failure, though the answer was lost',
  async (_what, path, type, tell) => {
    const booking = session.addBooking({ ...startedAgo(20), type });
    const isMine = () => state().myBookings.normal.some(({ id }) => id === booking.id);
    session.store.dispatch(actions.getMyBooking());
    // It has to be in the list first, or the wait for its absence below would be over at once and
    // prove nothing.
    await until(isMine);
    session.server.dropResponses(path, 1);
    session.store.dispatch(tell(held(booking)));
    await until(() => !isMine());
    // A warning would stand here as a scene, so an empty stack means that the lost answer wasn't
    // told as a failure.
    expect(app.scenes).toEqual([]);
  },
);

test('the costs are made of the time as it was corrected, and open once they are there', async () => {
  await session.signIn(101);
  const booking = session.addBooking({ ...over, session_time: '01:00:00' });
  const report = { ...sessionTime(booking), booking: held(booking) };
  // Stands in front when the report begins, so fetchInvoice takes it for the scene to close once
  // the time is saved.
  open('editSessionTimeModal', { booking: held(booking) });
  session.store.dispatch(actions.getCosting({ booking: held(booking), sessionTime: report }));
  await until(() => mockDevice.viewed.length);
  expect(mockDevice.viewed[0]).toContain(`invoice ${booking.id}.pdf`);
  expect([booking.session_time, scenes(), isFree()]).toEqual(['01:10:00', [], true]);

  // The path arrives, but opening the file fails. The user gets the general message, not the text
  // of that error.
  jest.spyOn(files, 'openFile').mockRejectedValueOnce(new Error('No Activity found'));
  session.store.dispatch(actions.getCosting({ booking: held(booking) }));
  expect(await message()).toEqual(['warning', get('SOMETHING_WENT_WRONG')]);

  // Status 200 with a message in place of a file has to count as a failure, not as an invoice.
  session.server.fail('/invoice/pdf', 200, { message: 'There is none' });
  session.store.dispatch(actions.getCosting({ booking: held(booking) }));
  expect(await message()).toEqual(['warning', 'There is none']);
  session.store.dispatch(actions.downloadCostingFile(held(booking)));
  await until(isFree);
  // The one viewing is from the first request, and isSuccess is still the false that the download
  // sets before it asks.
  expect([mockDevice.viewed.length, state().isSuccess]).toEqual([1, false]);
});

const receipt = () => {
  const uri = `${mockDevice.documents}/receipt.png`;
  writeFileSync(fileURLToPath(uri), 'a picture');
  return { uri, type: 'image/png', name: 'receipt.png' };
};
const ticket = () => ({
  type_id: 2,
  amount: '35.5',
  vat_amount: '2',
  vat_rate: 0,
  notes: '',
  attachments: [receipt()],
});

// `kept` holds places in `picked`: [0, 1] sends the first receipt and a further one, [1] the
// second in its stead.
test.each([
  ['tried again', [0], {}],
  ['corrected', [0], { amount: '3.50', notes: 'Only there' }],
  ['given a further receipt', [0, 1], {}],
  ['given another receipt', [1], {}],
])('an expense that arrived unheard, and is then %s, is paid once', async (_what, kept, more) => {
  const picked = [receipt(), receipt()];
  const { id } = session.addBooking(over);
  const expenses = () => session.server.data.expenses.filter((each) => each.booking_id === id);
  const first = { ...ticket(), attachments: [picked[0]] };
  const corrected = { ...first, ...more, attachments: kept.map((place) => picked[place]) };
  const send = (param: typeof first) =>
    session.store.dispatch(actions.addExpense({ booking: { id }, param }));

  open('reportExpense', { booking: { id } });
  await leaveUnsure(/POST .*\/expenses/, () => send(first));
  expect([scenes(), expenses().length, isFree()]).toEqual([['reportExpense'], 1, true]);
  const [{ path }] = expenses()[0].attachments;
  send(corrected);
  expect(await message()).toEqual(success());
  const { attachments: _files, ...entered } = corrected;
  expect([scenes(), expenses()]).toMatchObject([[], [entered]]);
  const isFirst = expenses()[0].attachments.map((each) => each.path === path);
  expect(isFirst).toEqual(kept.map((place) => place === 0));

  // Its twin, as of the way back. Somebody reads something else by then, and would find the form again.
  open('reportExpense', { booking: { id } });
  send(first);
  // The user moves on while the report is under way. The form is expected to go from under this
  // scene, which stays in front.
  open('thread');
  expect(await message()).toEqual(success());
  expect(scenes()).toEqual(['thread']);
  expect(expenses()).toHaveLength(2);
});

test('a journey and its ticket are reported also while nobody can read what stands there', async () => {
  const booking = session.addBooking(over);
  session.server.fail(/GET .*(\/expenses|\/core\/bookings\/\d+\?)/, 500);
  // A first try of a journey without an id needs no look-up, and the reload in reportOn is
  // settled, so the broken reading of the booking doesn't stop this report.
  session.store.dispatch(actions.sendTravelTime({ travelTime: travelTime(booking) }));
  expect(await message()).toEqual(success('MODE_OF_TRANSPORT_SUCCESS'));
  const param = { type_id: 1, amount: '12.5', vat_amount: '0', vat_rate: 0 };
  session.store.dispatch(actions.addExpense({ booking: held(booking), param }));
  expect(await message()).toEqual(success());
  const expense = session.server.data.expenses.find((each) => each.booking_id === booking.id)!;
  const change = { booking, expense, param: { ...param, amount: '21.5' } };
  session.store.dispatch(actions.editSingleExpense(structuredClone(change) as never));
  expect(await message()).toEqual(success());
  expect([booking.travel_time?.travel_time, expense.amount]).toEqual([40, '21.5']);
});

test('an expense that is refused never passes for its twin, though nobody knew of that one', async () => {
  const { id } = session.addBooking(over);
  const send = () =>
    session.store.dispatch(actions.addExpense({ booking: { id }, param: ticket() }));
  send();
  expect(await message()).toEqual(success());
  session.server.fail(/GET .*\/expenses/, 500, {}, 1);
  session.server.fail('POST /api/v3/financial', 422, { message: 'The month is closed' });
  send();
  expect(await message()).toEqual(['warning', 'The month is closed']);
});

test('an expense without its receipt is not sent', async () => {
  const { id } = session.addBooking(over);
  // Its twin, as of the way there, is no sign that it came, though nobody knows of that one.
  session.store.dispatch(actions.addExpense({ booking: { id }, param: ticket() }));
  expect(await message()).toEqual(success());
  // Counted before the second try, so that a request for it would show as one more.
  const sent = session.requestLines('POST /api/v3/financial').length;
  session.server.fail(/GET .*\/expenses/, 500, {}, 1);
  session.server.fail('PUT /storage', 403);
  session.store.dispatch(actions.addExpense({ booking: { id }, param: ticket() }));
  expect((await message())[0]).toBe('warning');
  expect(session.requestLines('POST /api/v3/financial')).toHaveLength(sent);
});

test('a change of an expense goes back to the list, which is never that of another booking', async () => {
  const [{ id }, other] = [session.addBooking(over), session.addBooking(over)];
  const booking = { id };
  session.store.dispatch(actions.addExpense({ booking, param: ticket() }));
  await message();
  session.store.dispatch(actions.getExpenses(id));
  await until(() => state().expensesOf === id);
  const [expense] = state().expenses;

  for (const scene of ['bookingExpenses', 'singleExpense', 'reportExpense'] as const)
    open(scene, { booking });
  const change = (amount: string) => {
    const param = { ...ticket(), amount, notes: 'Both ways' };
    session.store.dispatch(actions.editSingleExpense({ booking, expense, param }));
  };
  // The receipt of the first try gives way to that of the second.
  await leaveUnsure(/PUT .*\/expenses/, () => change('400'));
  // It is shown as it was saved, also when the list can't be read again.
  const answer = session.server.hold(/PUT .*\/expenses/);
  // An expense that exists has the same key whatever its values are. 40 is another text than the
  // unheard 400, so sendOnce sends it without asking about the earlier one.
  change('40');
  // By the second PUT, the list that sendExpense reads before sending has been read, so the fault
  // set next falls on a later reading.
  await until(() => session.requestLines('PUT /api/v3/financial').length === 2);
  session.server.fail(/GET .*\/expenses/, 500, {}, 1);
  answer();
  expect(await message()).toEqual(success());
  expect(scenes().at(-1)).toBe('bookingExpenses');
  expect(state().expenses[0].amount).toBe('40');
  // Two receipts: the one the expense had from the start and that of the last change.
  expect(state().expenses).toMatchObject([{ notes: 'Both ways', attachments: [{}, {}] }]);

  const onFinished = jest.fn();
  const { id: attachmentId } = state().expenses[0].attachments![0];
  const removal = { booking, expense, attachmentId, onFinished };
  session.server.fail(/GET .*\/expenses/, 500, { message: 'Unread' }, 1);
  // The deletion is answered, so sendOnce has no need to ask isGone, and the reading that fails is
  // that of the reload after it.
  session.store.dispatch(actions.deleteExpenseAttachment(removal));
  await until(() => state().expenses[0].attachments!.length === 1);
  expect(onFinished).toHaveBeenCalledWith(attachmentId);
  // Nobody takes what was deleted for kept because the list couldn't be read again.
  await until(() => !state().isFetching);

  // An answer without the list doesn't say that there are none.
  session.server.fail(/GET .*\/expenses/, 200, { data: {} }, 1);
  session.store.dispatch(actions.getExpenses(id));
  expect((await message())[0]).toBe('warning');
  expect(state().expenses).toHaveLength(1);

  session.server.fail(/GET .*\/expenses/, 500, { message: 'Not now' });
  session.store.dispatch(actions.getExpenses(other.id));
  // Checked without waiting: the worker empties the list of the first booking before it asks for
  // the other one, and sets no owner until an answer is there.
  expect([state().expenses, state().expensesOf]).toEqual([[], null]);
  expect(await message()).toEqual(['warning', 'Not now']);
});

test('the next person sees nothing of the booking that was open', () => {
  const booking = held(session.addBooking());
  // The three fields are filled first so that reset has something to clear; a null that was there
  // from the start would prove nothing.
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

/*
 * Plays through what interpreters and customers decide about bookings, from the dispatched action
 * to the scenes left open, the requests sent and the server's own record. A test adds a booking to
 * the server, hands the app a smaller copy of it, and often changes the record in between, as if
 * somebody else had. The sagas run on after a dispatch, so each result is waited for before it is
 * checked. Where the copy is meant to be out of date, it has to be taken before the record
 * changes.
 */
import { Config } from '@/core/config';
import { plugInButtons, type ModalButton } from '@/core/modalButtons';
import type { SceneKey } from '@/core/sceneKeys';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { minutesFromNow, stamp } from '../../../../dev-server/clock';
import { pendingPhoneBooking } from '../../../../dev-server/seed/booking';
import '../../testing/fastTimers';
import { setUpSession, until } from '../../testing/session';
import { bookings } from '..';
import type { Booking } from '../records';
import { BookingApi } from '../services';

const { actions } = bookings;
/**
 * Tests that sign nobody in act as interpreter 201, which is why that number turns up as
 * translator_id once an offer is accepted.
 */
const session = setUpSession({ modules: [bookings] });
const state = () => session.store.getState().bookings;

/**
 * This is the server's live record, not a snapshot: tests read from it what a decision did, and
 * write to it to change a booking behind the app's back.
 */
type Kept = ReturnType<typeof pendingPhoneBooking>;

/** A booking as the agency has it, as the screens hold it. */
const held = ({ id, due }: Kept) => ({ id, due }) as Booking;

/**
 * Goes past the router and puts the scene straight on the stack, so a test can begin from whatever
 * scenes it needs.
 */
const open = (key: SceneKey, booking?: object) =>
  void app.scenes.push({ key, params: { booking } });
const scenes = () => app.scenes.map(({ key }) => key);

/** What the user is told in the end. */
const message = async () => {
  // A message that is still on top satisfies this at once. Before a second decision the old one
  // has to be taken off the stack, or the test would read it again.
  await until(() => scenes().at(-1) === 'notificationModal');
  return app.scenes.at(-1)!.params!;
};
/**
 * Meant for toMatchObject: other parameters of the message are ignored, but the label has to match
 * in full.
 */
const told = (notificationType: string, label: string, { id }: { id: number }) => ({
  notificationType,
  label,
  bookingIds: [id],
});

let drawn: ModalButton[] = [];
/**
 * Calling renderButtons passes the buttons to the function plugged in below, which leaves them in
 * drawn. A title that isn't among them makes the test fail right here.
 */
const press = (button: ReturnType<typeof get>, { renderButtons }: Record<string, any>) => {
  renderButtons();
  drawn.find(({ title }) => title === button)!.onPress();
};
beforeEach(() => {
  // Nothing is rendered in these tests, so the buttons are only remembered and null is returned as
  // their element.
  plugInButtons((buttons) => {
    drawn = buttons;
    return null;
  });
});

// Each row gives the scenes open at first, those left beneath the message, and whether
// ROUTE_CHANGE is dispatched. The question about a group stays open while the details under it go;
// from the offers, the list of own jobs opens on top of them.
test.each([
  ['the details', ['dashboard', 'bookingDetails'], ['dashboard', 'translatorMyBooking'], true],
  [
    'the question over its details',
    ['dashboard', 'subBookingDetails', 'conflictedBookingConfirmationModal'],
    ['dashboard', 'translatorMyBooking'],
    true,
  ],
  [
    'the question about its group',
    ['dashboard', 'subBookingDetails', 'multiBookingConfirmationModal'],
    ['dashboard', 'multiBookingConfirmationModal'],
    false,
  ],
  ['the offers', ['subPotentialbooking'], ['subPotentialbooking', 'translatorMyBooking'], false],
  ['elsewhere', ['contactForm'], ['contactForm'], false],
] as const)('a booking accepted from %s', async (_where, from, to, isRoute) => {
  // The copy that the app gets lacks this text, so the label can have it only from the server.
  const offer = session.addBooking({ message_to_translator: 'Ring receptionen.' });
  for (const scene of from) open(scene, held(offer));
  const accept = actions.acceptIfFree(held(offer));
  session.store.dispatch(accept);
  // A double tap: the second dispatch comes while the first is still under way, and must not lead
  // to a second request.
  session.store.dispatch(accept);
  expect(await message()).toMatchObject(
    told('success', `${get('BOOKING_ACCEPTED')}\n\nRing receptionen.`, held(offer)),
  );
  expect(scenes()).toEqual([...to, 'notificationModal']);
  expect(session.store.types().includes('ROUTE_CHANGE')).toBe(isRoute);
  expect(session.requestLines('/accept')).toHaveLength(1);
  // The list is fetched on its own and may arrive after the message, so it is waited for rather
  // than checked at once.
  await until(() => state().myBookings.normal.some(({ id }) => id === offer.id));
  // No moment in which the button was free.
  const spinner = session.store.dispatched.filter(
    ({ type }) => type === 'BOOKING_SET_IS_POTENTIAL_LOADING',
  );
  // Being switched on twice does no harm, but a false between the two would have let the user tap
  // again halfway through.
  expect(spinner.map(({ payload }) => payload)).toEqual([true, true, false]);
});

test('what is in the way of a booking is asked about, and only then given up', async () => {
  // Neither booking is given a time, so they fall together, and the second already belongs to
  // interpreter 201. That makes it a conflict for the first.
  const [offer, other] = [
    session.addBooking(),
    session.addBooking({ status_id: 2, translator_id: 201 }),
  ];
  session.store.dispatch(actions.acceptIfFree(held(offer)));
  await until(() => app.scenes.length);
  const { key, params } = app.scenes[0];
  expect([key, params!.booking]).toEqual(['conflictedBookingConfirmationModal', held(offer)]);
  expect(params!.conflictedBookings).toMatchObject([{ id: other.id }]);
  // While the question is open the spinner has to be off, and nothing may have been accepted yet.
  expect([state().isPotentialLoading, session.requestLines('/accept').length]).toEqual([false, 0]);

  // The answer to the question goes to acceptBooking instead of acceptIfFree, and names the
  // bookings that are to be given up.
  const gaveWay = { withdraw_other_bookings: true, conflicts: [held(other)] };
  session.store.dispatch(actions.acceptBooking({ ...held(offer), ...gaveWay }));
  expect((await message()).notificationType).toBe('success');
  expect(scenes()).toEqual(['translatorMyBooking', 'notificationModal']);
  // Both halves are checked on the server: the offer has gone to 201, and the other booking has
  // nobody any more.
  expect([offer.translator_id, other.translator_id]).toEqual([201, null]);
  expect(session.store.dispatched).toContainEqual({
    type: 'CALENDAR_REMOVE_BOOKING_IN_NATIVE_CALENDAR',
    payload: other.id,
  });
});

// The filter lets only conveying through, and the offer is a phone booking. The wait at the end is
// itself the check: it is over once the job is listed in spite of the filter.
test('a job that was accepted is not hidden by the filter of the list', async () => {
  session.store.dispatch({
    type: 'USER_SET_BOOKING_USER_VIEW_PREFERENCE',
    payload: { bookingTypes: ['convey'] },
  });
  const offer = session.addBooking();
  session.store.dispatch(actions.acceptBooking(held(offer)));
  await until(() => state().myBookings.normal.some(({ id }) => id === offer.id));
});

test('an offer that was moved while the interpreter said yes is asked about anew', async () => {
  const offer = session.addBooking();
  // Taken before the time is changed on the next line; the other way round, the app would hold the
  // new time and have nothing to ask.
  const seen = held(offer);
  offer.due = '2039-01-05 19:00:00';
  // What it asks about is in the way of the old time.
  open('conflictedBookingConfirmationModal', seen);
  // The consent to withdraw other bookings was given for the old time, so it must not carry the
  // acceptance through at the new one.
  session.store.dispatch(actions.acceptBooking({ ...seen, withdraw_other_bookings: true }));
  await until(() => scenes().at(-1) === 'editedBookingModal');
  const [{ params }, ...others] = app.scenes;
  // The question about the conflict has to be closed, leaving the new one alone on the stack. It
  // shows the time without seconds: 19:00:00 becomes 19:00.
  expect([params!.changes.due.to, others]).toEqual(['2039-01-05 19:00', []]);
  expect([session.requestLines('/accept'), offer.translator_id]).toEqual([[], null]);

  // The question carries the booking as it now stands, so accepting that one goes through without
  // being asked again.
  session.store.dispatch(actions.acceptBooking(params!.booking));
  expect((await message()).notificationType).toBe('success');
});

test.each([
  ['and how to give it back', 201, 3, true],
  ['and nothing more whom the agency employs', 202, 66, false],
])('who gets a job at another time is told so, %s', async (_what, id, from_language_id, isFree) => {
  await session.signIn(id);
  const offer = session.addBooking({
    from_language_id,
    message_to_translator: 'Ring receptionen.',
  });
  // The move has to come after the app has sent its request, but before the server deals with it.
  // So the request is held, awaited, and released only once the time has changed. An earlier move
  // would bring up the question of the test before.
  const release = session.server.hold('/accept');
  session.store.dispatch(actions.acceptBooking(held(offer)));
  await until(() => session.requestLines('/accept').length);
  offer.due = '2039-01-05 19:00:00';
  release();
  const { notificationType, label } = await message();
  expect([notificationType, offer.translator_id]).toEqual(['success', id]);
  const changed = get('CHANGED_BY_CUSTOMER', { what: `${get('DATE_AND_TIME')}: 2039-01-05 19:00` });
  // For 202 the second entry is false and is filtered out, which leaves three paragraphs; 201 gets
  // four. The exact comparison also fixes their order.
  const lines = [changed, isFree && get('CAN_BE_GIVEN_BACK'), 'Ring receptionen.'];
  expect(label).toBe([get('BOOKING_ACCEPTED'), ...lines].filter(Boolean).join('\n\n'));
});

test('whoever takes a group as a whole is asked about each of its times that has changed', async () => {
  Config.MULTIPLE_BOOKINGS = 'true';
  const group = { booking_group_id: 77, same_translator: true };
  // The constant due is declared further down the file. That works because this body runs only
  // after the whole module has been evaluated.
  const [first, second] = [session.addBooking(group), session.addBooking({ ...group, due })];
  // Read through the API because held keeps just the id and the time, and nothing of the group. It
  // has to happen before the second booking is moved.
  const seen = await BookingApi.getBookingById(first.id);
  second.due = '2039-01-07 19:00:00';
  session.store.dispatch(actions.acceptBooking(seen));
  await until(() => scenes().at(-1) === 'editedBookingModal');
  const { booking, changes } = app.scenes[0].params!;
  // The booking being accepted is the first, yet the change reported is that of the second: the
  // whole group is compared, not just the booking that was tapped.
  expect(changes.booking_group.to).toEqual([expect.stringContaining('2039-01-07 19:00')]);
  session.store.dispatch(actions.acceptBooking(booking));
  expect((await message()).notificationType).toBe('success');
  expect([first.translator_id, second.translator_id]).toEqual([201, 201]);
});

test('two offers accepted one right after the other are both answered', async () => {
  // Different times keep the two out of each other's way.
  const offers = [session.addBooking(), session.addBooking({ due: '2039-01-03 10:00:00' })];
  for (const offer of offers) session.store.dispatch(actions.acceptBooking(held(offer)));
  // Counts the messages anywhere on the stack, since the later one covers the earlier and
  // message() would see only the top. Unlike a double tap on one booking, neither of these
  // acceptances may be swallowed.
  const answered = () => app.scenes.filter(({ params }) => params?.notificationType === 'success');
  await until(() => answered().length === 2);
  expect(offers.map(({ translator_id }) => translator_id)).toEqual([201, 201]);
});

test('a conflict check that fails accepts nothing, frees the button and says so', async () => {
  const offer = session.addBooking();
  // A check that failed must not pass for one that found no conflicts, or the offer would be
  // accepted over another job.
  session.server.fail('/conflicts', 500);
  session.store.dispatch(actions.acceptIfFree(held(offer)));
  expect(await message()).toMatchObject({ notificationType: 'warning', bookingIds: [offer.id] });
  expect([state().isPotentialLoading, session.requestLines('/accept')]).toEqual([false, []]);
});

test('another time of a booking is taken whatever lies in the way of its own', async () => {
  // This job lies at the offer's own time, which would normally bring up the question about
  // conflicts. The slot chosen below is on another day.
  const other = session.addBooking({ status_id: 2, translator_id: 201 });
  const slot = { date: '2039-01-04', start_time: '10:00:00', end_time: '11:00:00' };
  const offer = session.addBooking({ time_slots: [slot] });
  session.store.dispatch(
    actions.acceptIfFree({
      id: offer.id,
      is_flexible_booking: true,
      time_slot: '2039-01-04 10:00',
      translator_id: 201,
    }),
  );
  expect((await message()).notificationType).toBe('success');
  // The offer has moved to the slot, from "2039-01-04 10:00" to 10:00:00 on that day, and the
  // other job still belongs to 201.
  expect([offer.due, other.translator_id]).toEqual(['2039-01-04 10:00:00', 201]);
});

test.each([
  ['a connection lost after the booking was given', 0, true, 'BOOKING_ACCEPTED'],
  ['a connection lost before anybody heard of it', 0, false, 'NETWORK_ERROR'],
  ['an empty answer', 200, false, 'SOMETHING_WENT_WRONG'],
])('%s says and shows the truth', async (_what, status, isGiven, key) => {
  const offer = session.addBooking();
  // The server has already given the job away when the request fails, which is how things stand
  // when only the answer is lost. Without this step, the same failure has to be reported as one.
  if (isGiven) session.server.advance(offer.id, 'assigned', 201);
  session.server.fail('/accept', status, '');
  session.store.dispatch(actions.acceptBooking(held(offer)));
  expect((await message()).label).toBe(get(key));
  // A job that was given has to turn up among the user's own, and one that wasn't has to be among
  // the offers.
  const list = () => state()[isGiven ? 'myBookings' : 'potentialBookings'].normal;
  await until(() => list().some(({ id }) => id === offer.id));
});

test.each([
  [
    'taken by somebody else',
    'assigned',
    'The booking has already been taken by another interpreter.',
  ],
  ['expired', 'expired', 'The booking has expired.'],
  ['cancelled', 'cancelled', 'The booking has been cancelled.'],
] as const)('an offer that was %s says so and leaves the list', async (_what, turn, label) => {
  // The expected labels are written out in English here instead of being looked up with get, so
  // the language has to be set first.
  session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' });
  const offer = session.addBooking();
  const isOffered = () => state().potentialBookings.normal.some(({ id }) => id === offer.id);
  session.store.dispatch(actions.getPotentialBooking());
  // The offer has to be in the list before it is taken away, or its absence at the end would prove
  // nothing.
  await until(isOffered);
  session.server.advance(offer.id, turn, 202);
  open('bookingDetailsModal', held(offer));
  session.store.dispatch(actions.acceptBooking(held(offer)));
  expect(await message()).toMatchObject(told('warning', label, held(offer)));
  // The details that were open have been closed, and the same text is kept in the store as well.
  expect([scenes(), state().message]).toEqual([['notificationModal'], label]);
  await until(() => !isOffered());
});

test('an offer that has gone on to others can be asked for, and given back', async () => {
  const offer = session.addBooking({ missed_by: [201] });
  session.store.dispatch(actions.acceptBooking(held(offer)));
  // Accepting a missed offer is refused, but the refusal has a button that reserves it. The next
  // message therefore comes from the press, not from another dispatch.
  press(get('I_WANT_THIS_JOB'), await message());
  expect(await message()).toMatchObject(told('success', get('RERSERVED_MESSAGE'), held(offer)));
  expect(offer.reserved_by).toEqual([201]);
  // Clears the last message away, so that the next wait can't end on it.
  app.scenes.length = 0;
  session.store.dispatch(actions.unReserveBooking(held(offer)));
  expect((await message()).label).toBe(get('UNRESERVED_MESSAGE'));
  expect(offer.reserved_by).toEqual([]);
});

const planned = { status_id: 15, planned_translator_id: 201 };
/**
 * This action takes the booking wrapped in an object. The wrapper gives it the same shape as the
 * other decisions, so that it fits into the tables.
 */
const rejectPlan = (booking: Booking) => actions.rejectPlannedBooking({ booking });

test.each([
  ['an offer', {}, actions.rejectBooking, 'DENY_MESSAGE', '/reject'],
  ['what was planned', planned, rejectPlan, 'SUCCESS', '/reject-planning'],
] as const)(
  '%s is refused, and leaves the calendars only then',
  async (_what, more, reject, notice, path) => {
    const booking = session.addBooking(more);
    const isOut = () => session.store.types().includes('CALENDAR_REMOVE_BOOKING_IN_MY_BOOKING');
    open('bookingDetails', held(booking));
    // The last argument limits the failure to one request, so the same decision succeeds when it
    // is made again below.
    session.server.fail(path, 500, { message: 'Not now' }, 1);
    session.store.dispatch(reject(held(booking)));
    expect(await message()).toMatchObject(told('warning', 'Not now', held(booking)));
    // After the refusal the booking must still be in the calendars. isOut looks through all that
    // was dispatched so far, so a removal made too early would show here.
    expect([isOut(), state().loading]).toEqual([false, false]);

    app.scenes.pop();
    session.store.dispatch(reject(held(booking)));
    expect(await message()).toMatchObject(told('success', get(notice), held(booking)));
    expect([isOut(), scenes()]).toEqual([true, ['notificationModal']]);
  },
);

// The details close after a rejection, as the test above shows, but a list in which the job was
// rejected has to stay.
test('keeps the list open when a planned job is rejected in it', async () => {
  open('subPlannedBookings');
  session.store.dispatch(rejectPlan(held(session.addBooking(planned))));
  expect((await message()).notificationType).toBe('success');
  expect(scenes()).toEqual(['subPlannedBookings', 'notificationModal']);
});

// The same action serves both: who is signed in decides whether it goes to /cancel or /withdraw.
// The last column holds the scenes left open, and the customer keeps the details.
test.each([
  ['a customer', 101, '/cancel', ['bookingDetails']],
  ['an interpreter, who leaves its details', 201, '/withdraw', []],
])('%s gets out of a booking in time, once', async (_who, id, path, left) => {
  await session.signIn(id);
  const booking = session.addBooking({
    status_id: 2,
    translator_id: 201,
    due: '2039-01-03 10:00:00',
  });
  open('bookingDetails', held(booking));
  const cancel = actions.cancelBooking({ ...held(booking), emails: ['anna@example.com'] });
  session.store.dispatch(cancel);
  session.store.dispatch(cancel);
  expect(await message()).toMatchObject(told('success', get('BOOKING_CANCELLED'), held(booking)));
  expect(scenes()).toEqual([...left, 'notificationModal']);
  expect(session.requestLines(path)).toHaveLength(1);
  expect(session.store.types()).toContain('UPDATE_CALENDER_EVENTS');
  // Only the customer's cancellation passes on the address that was typed in; the interpreter's
  // row dispatches it too, but nothing is checked there.
  if (id === 101) expect(session.server.data.mails.at(-1)!.to).toBe('anna@example.com');
});

const { cancelBooking, rejectBooking, reserveBooking, unReserveBooking } = actions;
const due = '2039-01-03 10:00:00';

test.each([
  ['a rejection', 201, {}, rejectBooking, '/reject', 'DENY_MESSAGE'],
  [
    'the rejection of a missed one',
    201,
    { missed_by: [201] },
    rejectBooking,
    '/reject',
    'DENY_MESSAGE',
  ],
  ['the rejection of what was planned', 201, planned, rejectPlan, '/reject-planning', 'SUCCESS'],
  ['a reservation', 201, { missed_by: [201] }, reserveBooking, '/reserve', 'RERSERVED_MESSAGE'],
  [
    'a reservation given back',
    201,
    { missed_by: [201], reserved_by: [201] },
    unReserveBooking,
    '/unreserve',
    'UNRESERVED_MESSAGE',
  ],
  [
    'a withdrawal',
    201,
    { status_id: 2, translator_id: 201, due },
    cancelBooking,
    '/withdraw',
    'BOOKING_CANCELLED',
  ],
  ['a cancellation', 101, { due }, cancelBooking, '/cancel', 'BOOKING_CANCELLED'],
])('%s of which only the answer was lost is told as one', async (...decision) => {
  const [_what, id, more, decide, path, notice] = decision;
  await session.signIn(id);
  const booking = session.addBooking({ customer_id: 101, ...more });
  // The server carries the request out and only its answer is dropped. The app sees a failure, and
  // has to find out that the decision took effect before it may report success.
  session.server.dropResponses(path, 1);
  session.store.dispatch(decide(held(booking)));
  expect(await message()).toMatchObject(told('success', get(notice), held(booking)));
});

const mine = { status_id: 2, translator_id: 201 };

/** What somebody was told of a booking is remembered by its number. */
let number = 7000;

test.each([
  ['cancels', 101, mine, cancelBooking],
  ['withdraws', 201, mine, cancelBooking],
  ['rejects', 201, {}, rejectBooking],
  ['rejects a plan', 201, planned, rejectPlan],
  ['wants a job', 201, { missed_by: [201] }, reserveBooking],
])(
  'whoever %s hears once that it has been moved meanwhile, also where the list doesn’t show it yet',
  async (_what, id, more, decide) => {
    await session.signIn(id);
    // Each row takes a new number. With one used before, the app might count the move as already
    // told and send the decision at once.
    const booking = session.addBooking({ id: ++number, due, ...more });
    const shown = held(booking);
    booking.due = '2039-01-03 18:00:00';
    // Copied after the move, to show that the first try changes nothing on the server.
    const before = { ...booking };
    session.store.dispatch(decide(shown));
    expect((await message()).label).toContain('2039-01-03 18:00');
    expect(booking).toEqual(before);
    expect(session.requestLines('POST')).toEqual([]);
    app.scenes.pop();
    // The copy is just as outdated as the first time. It goes through now because the user has
    // been told of the new time.
    session.store.dispatch(decide(shown));
    expect((await message()).notificationType).toBe('success');
    expect(session.requestLines('POST')).toHaveLength(1);
  },
);

test('who was told of a booking once is told again when they have seen it otherwise since', async () => {
  await session.signIn(101);
  const booking = session.addBooking({ id: ++number, due: '2039-01-03 18:00:00', ...mine });
  // The booking is really at 18:00, and the user has seen first 10:00, then 20:00. Having been
  // told once doesn't cover the second view, so both tries end in a message and nothing is sent.
  for (const seen of [due, '2039-01-03 20:00:00']) {
    session.store.dispatch(cancelBooking({ ...held(booking), due: seen }));
    expect((await message()).label).toContain('2039-01-03 18:00');
    app.scenes.pop();
  }
  expect(session.requestLines('POST')).toEqual([]);
});

// The counterpart to the lost answers: each booking is in a state that could be mistaken for the
// decision's own result. One that was called off still has translator 201, for example, but must
// not be reported as accepted.
test.each([
  ['accepted', 'called off', { status_id: 5, translator_id: 201 }, actions.acceptBooking],
  ['rejected', 'taken by somebody else', { status_id: 2, translator_id: 202 }, rejectBooking],
  ['rejected', 'given to them', { status_id: 2, translator_id: 201 }, rejectPlan],
])('nothing is called %s that was %s', async (_done, _what, state, decide) => {
  session.store.dispatch(decide(held(session.addBooking(state))));
  expect((await message()).notificationType).toBe('warning');
});

test('whoever takes their interest in a job back hears that it is theirs by now', async () => {
  const job = session.addBooking({ missed_by: [201], reserved_by: [201] });
  // What changes here is the status and not the time, so the copy needs the status it was seen
  // with; held leaves it out.
  const seen = { ...held(job), status_id: job.status_id };
  session.server.advance(job.id, 'assigned', 201);
  session.store.dispatch(unReserveBooking(seen));
  expect((await message()).label).toContain(get('BOOKING_ASSIGNED_TITLE', { number: job.id }));
  expect(session.requestLines('/unreserve')).toEqual([]);
});

test('tells the customer that an interpreter has accepted before the booking is cancelled', async () => {
  await session.signIn(101);
  const booking = session.addBooking({ id: ++number, due, customer_id: 101 });
  const seen = { ...held(booking), status_id: booking.status_id };
  session.server.advance(booking.id, 'assigned', 201);
  session.store.dispatch(cancelBooking(seen));
  expect((await message()).label).toContain(get('BOOKING_ACCEPTED_TITLE', { number: booking.id }));
  // Status 2 is what the acceptance has set, so the first try has cancelled nothing; the second,
  // made knowingly, does.
  expect(booking.status_id).toBe(2);
  app.scenes.pop();
  session.store.dispatch(cancelBooking(seen));
  expect((await message()).notificationType).toBe('success');
});

test('who is too late to cancel is offered a call, and who is employed hears why not', async () => {
  // After midnight, tomorrow is more than a day away.
  const due = stamp(minutesFromNow(180));
  // With 180 minutes to go, the booking is well within the 24 hours that the refusal speaks of.
  const soon = session.addBooking({ status_id: 2, translator_id: 201, due });
  Config.SMSNUMBER = '031-123456';
  session.store.dispatch(actions.cancelBooking(held(soon)));
  const refusal = await message();
  expect(refusal.label).toContain('inom 24 timmar');
  press(get('CALL_NOW'), refusal);
  // Both buttons belong to the one message, and after they are pressed nothing may be left open.
  press(get('OK'), refusal);
  expect(app.scenes).toEqual([]);

  // Interpreter 202 is employed by the agency, so the same late withdrawal is explained with a
  // title and text of its own.
  await session.signIn(202);
  const own = session.addBooking({ status_id: 2, translator_id: 202, due });
  session.store.dispatch(actions.cancelBooking(held(own)));
  expect(await message()).toMatchObject({
    title: get('EMPLOYED_INTERPRETER_CANCEL_ALERT_TITLE'),
    label: get('EMPLOYED_INTERPRETER_CANCEL_ALERT_MESSAGE'),
  });
});

test("one booking's rules never lock another's form", async () => {
  session.store.dispatch(actions.getBookingLcr(session.addBooking().id));
  // The first booking's rules have to be in the store before the second is asked for, or there
  // would be nothing to clear.
  await until(() => state().lateCanelationRules);
  session.server.fail('/invoice-lcr', 500);
  session.store.dispatch(actions.getBookingLcr(session.addBooking().id));
  // There is deliberately no wait before this check: the old rules have to be gone as soon as the
  // new ones are requested, not just when the request has failed.
  expect(state().lateCanelationRules).toBeNull();
});

/*
 * Checks how a customer's change to a booking is validated, saved and reported, by dispatching
 * actions to a store whose requests go to a simulated server. The list and the edit form are open
 * before a test starts; `openForm` then adds a booking and ties the form to it, and `change`
 * builds the edit to send. The tests hold, fail or drop requests to place a problem at an exact
 * moment. They then compare the message, the stack of scenes and the booking object, which the
 * server updates in place. Where a test makes two attempts, it awaits `takeMessage` in between, so
 * that the second starts after the outcome of the first.
 */
import type { LocalFile } from '@/core/http/fileStorage';
import { app } from '@/core/testing/app';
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
  scenes,
  state,
} from './testing/customer';

const dispatch = (action: any) => session.store.dispatch(action);
const inFront = () => app.scenes.at(-1)!;

// The order matters: the list becomes scene 0 and the form scene 1, which is where `openForm` puts
// its params.
beforeEach(() => void open('subCustomerMyBooking', 'editBooking'));

/** Adds a booking to the server, and opens its form. */
const openForm = (fields = {}) => {
  const booking = session.addBooking({ customer_id: 101, from_language_id: 3, ...fields });
  // Replaces the params of the form that is already open instead of opening another. A second call
  // therefore turns the same scene into the form of a different booking.
  app.scenes[1].params = { booking, formId: `form ${booking.id}` };
  return booking;
};
/**
 * Returns a change of the duration to 90 minutes. `edits` adds fields, or sets another duration.
 */
const change = (booking: { id: number }, edits: Partial<Booking> = {}, files: LocalFile[] = []) =>
  bookingChange(booking, { duration: 90, ...edits }, files);

/**
 * The `$` keeps longer paths out: a PUT to `/core/bookings/7` matches, one to
 * `/core/bookings/7/validate` doesn't. Faults set with this pattern thus leave the validation
 * alone.
 */
const updateRequest = /PUT .*\/core\/bookings\/\d+$/;

test('asks for confirmation before it saves a change that few interpreters match', async () => {
  const due = `${order().date} 08:00:00`;
  const booking = openForm({ status_id: 2, translator_id: 201, due });
  const rareLanguage = change(booking, { from_language_id: 40 }, [createFile('map.txt')]);
  // The 2 is the status that the customer saw. With a pending booking, `findConsequences` would
  // return before it looks at the number of interpreters.
  dispatch(actions.validateEditBooking(rareLanguage, 2));
  await until(() => inFront().key === 'editConfirmationModal');
  // `proceed` is a new function on each run, so it is taken out before the exact comparison of the
  // flags.
  const { proceed, ...consequences } = inFront().params!;
  expect(consequences).toEqual({ isPassedLateCancellation: false, isFewTranslatorsMatching: true });
  // Nothing may be saved until the customer confirms.
  expect(booking.duration).not.toBe(90);
  // The confirmation has to be gone before `proceed` sends the update; otherwise it would still
  // lie over the form that the saga wants to close.
  app.scenes.pop();
  proceed();
  expect(await takeMessage()).toMatchObject({
    notificationType: 'success',
    bookingIds: [booking.id],
  });
  // The details open 500 ms after the return to the list and the message follows at 2000 ms, so
  // both scenes are there once the message has been taken.
  expect(scenes()).toEqual(['subCustomerMyBooking', 'bookingDetails']);
  expect(inFront().params!.booking).toMatchObject({ id: booking.id, duration: 90 });
});

test('leaves the form of another booking open when a change was saved', async () => {
  const saved = openForm();
  // The form on screen now has the `formId` of the second booking. `closeForm` finds no form for
  // the saved change, so `returnToList` isn't called.
  openForm();
  dispatch(actions.updateBooking(change(saved)));
  expect((await takeMessage()).notificationType).toBe('success');
  expect(scenes()).toEqual(['subCustomerMyBooking', 'editBooking']);
});

test('closes the booking form after a change was saved, although another screen covers it', async () => {
  const booking = openForm();
  dispatch(actions.updateBooking(change(booking)));
  // Opened while the save is still running, so the form is no longer in front when the saga wants
  // to close it. It has to be removed from beneath the thread.
  open('thread');
  expect((await takeMessage()).notificationType).toBe('success');
  expect(scenes()).toEqual(['subCustomerMyBooking', 'thread']);
});

test('keeps an inbox message open while a booking change is validated and saved', async () => {
  const booking = openForm();
  // Holding the validation guarantees that the thread opens before the update is even dispatched.
  // The scene must then survive both sagas.
  const release = session.server.hold('/validate');
  dispatch(actions.validateEditBooking(change(booking), 1));
  open('thread');
  release();
  expect((await takeMessage()).notificationType).toBe('success');
  expect(scenes()).toEqual(['subCustomerMyBooking', 'thread']);
});

test('saves a change without asking the customer to confirm it while no interpreter has the booking', async () => {
  const booking = openForm();
  // The same language as in the confirmation test above, but with status 1: the warning is skipped
  // and the update follows directly.
  dispatch(actions.validateEditBooking(change(booking, { from_language_id: 40 }), 1));
  expect((await takeMessage()).notificationType).toBe('success');
  expect(booking.duration).toBe(90);
});

test('reports success when the saved booking can’t be reloaded', async () => {
  const booking = openForm();
  const release = session.server.hold(updateRequest);
  dispatch(actions.updateBooking(change(booking)));
  // The GET may fail only once the update is on its way. Set earlier, the fault could also hit
  // requests that precede the update, and the change itself would fail.
  await until(() => session.server.requests(updateRequest).length > 0);
  session.server.fail(/GET .*\/core\/bookings\/\d+/, 500);
  release();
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

test('doesn’t open the changed booking after another user has signed in', async () => {
  dispatch(actions.updateBooking(change(openForm())));
  // A single scene means that the form has closed and the details are scheduled, but not yet open.
  // The user has to change within these 500 ms.
  await until(() => scenes().length === 1);
  // Only change the user in the store: a real sign-in could take so long that the booking opens
  // first.
  session.store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails: { id: 102 } });
  // Well beyond the 500 ms after which the details would have opened, so their absence isn't just
  // a matter of timing.
  await new Promise((done) => setTimeout(done, 3000));
  expect(scenes()).toEqual(['subCustomerMyBooking']);
});

/**
 * Must equal the constant of the same name in `updateBooking.ts`, which isn't exported.
 * `rejectionText` falls back to it when a 422 response yields just the general error text.
 */
const INVALID_ADDRESS = 'Vänligen ange en giltig mailadress.';
test.each<[string, Partial<Booking>, string]>([
  [
    'an invalid e-mail address',
    { notification_types: [{ type: 'email', recipient: 'karin' }] },
    INVALID_ADDRESS,
  ],
  ['a duration of 0', { duration: 0 }, 'The booking must end after it starts.'],
])('keeps the form of a changed booking open if it has %s', async (_what, changes, label) => {
  const booking = openForm();
  dispatch(actions.updateBooking(change(booking, changes)));
  expect(await takeMessage()).toMatchObject({ label, bookingIds: [booking.id] });
  expect([state().loading, inFront().key]).toEqual([false, 'editBooking']);
});

test("doesn't save a changed booking when its new file can't be uploaded", async () => {
  // `save` uploads the files before it sends the update, so a failed upload leaves the booking as
  // it was.
  session.server.fail('PUT /storage', 403);
  const booking = openForm();
  dispatch(actions.updateBooking(change(booking, {}, [createFile('map.txt')])));
  expect(await takeMessage()).toMatchObject({
    notificationType: 'warning',
    label: get('NETWORK_ERROR'),
  });
  expect(booking.duration).not.toBe(90);
});

test('uploads a file again when the server has lost it', async () => {
  const booking = openForm();
  const saved = change(booking, {}, [createFile('map.txt')]);
  const release = session.server.hold(updateRequest);
  dispatch(actions.updateBooking(saved));
  await until(() => session.server.requests(updateRequest).length > 0);
  // Removes the uploaded file while the update that refers to it is held, so the server has to
  // reject that update.
  session.server.data.files.pop();
  release();
  expect((await takeMessage()).label).toContain('was not uploaded');
  // Sends the very same change, with the same file object. The earlier upload must not count as
  // done any more, or this attempt would fail like the first.
  dispatch(actions.updateBooking(saved));
  expect((await takeMessage()).notificationType).toBe('success');
  expect(booking.messages!.files).toHaveLength(1);
});

test('attaches only the files that the booking lacks when a change is sent again', async () => {
  const booking = openForm();
  const [map, letter] = ['map.txt', 'letter.txt'].map((name) => createFile(name));
  const first = change(booking, {}, [map]);
  await session.sendWithLostResponse(updateRequest, () => dispatch(actions.updateBooking(first)));
  expect((await takeMessage()).label).toBe(get('NETWORK_ERROR'));
  session.server.clearFaults();
  const second = change(booking, { duration: 60 }, [map, letter]);
  // Keeps the booking of the first attempt, as a form that stayed open would. The server already
  // has the map from that attempt, so the result must be two files, not three.
  dispatch(actions.updateBooking({ ...second, booking: first.booking }));
  expect((await takeMessage()).notificationType).toBe('success');
  expect([booking.messages!.files.length, booking.duration]).toEqual([2, 60]);
});

test('saves another change after a lost response, even if the booking’s status has changed', async () => {
  const booking = openForm({ status_id: 2, translator_id: 201 });
  const first = change(booking);
  await session.sendWithLostResponse(updateRequest, () => dispatch(actions.updateBooking(first)));
  expect((await takeMessage()).label).toBe(get('NETWORK_ERROR'));
  session.server.clearFaults();
  // Simulate a form that was restored after a sign-in, with a newer version of the booking.
  booking.status_id = 1;
  // Takes just the edited topics from a fresh change; the rest comes from the first attempt, as in
  // a restored form.
  const { topics } = change(booking, { duration: 60 });
  dispatch(
    actions.updateBooking({ ...first, topics, booking: { ...first.booking, status_id: 1 } }),
  );
  expect((await takeMessage()).notificationType).toBe('success');
  expect(booking.duration).toBe(60);
});

test.each([0, 1])(
  'removes a file that the user deletes after a lost response (other files: %i)',
  async (otherCount) => {
    const booking = openForm();
    const files = [createFile('right.pdf', 'application/pdf'), createFile('wrong.txt')];
    // With 0 other files, the first attempt sends `wrong.txt` alone and the second sends none.
    // With 1, it sends both, and the second keeps `right.pdf`.
    const first = change(booking, {}, files.slice(1 - otherCount));
    await session.sendWithLostResponse(updateRequest, () => dispatch(actions.updateBooking(first)));
    expect((await takeMessage()).label).toBe(get('NETWORK_ERROR'));
    session.server.clearFaults();
    dispatch(actions.updateBooking({ ...first, files: files.slice(0, otherCount) }));
    expect((await takeMessage()).notificationType).toBe('success');
    expect(booking.messages!.files.map(({ extension }) => extension)).toEqual(
      otherCount ? ['pdf'] : [],
    );
  },
);

test('reports that an edited booking was cancelled instead of saving it', async () => {
  const booking = openForm();
  // Overrides the default of 90 minutes with the booking's own duration, so there is no edit to
  // save. The cancellation must be reported even then.
  const unchanged = change(booking, { duration: booking.duration });
  booking.status_id = 5;
  dispatch(actions.updateBooking(unchanged));
  expect((await takeMessage()).label).toBe(get('BOOKING_NOT_AVAILABLE'));
});

test('removes a booking from the list when its change fails because it was cancelled', async () => {
  const booking = openForm();
  const isListed = () => state().myBookings.normal.some(({ id }) => id === booking.id);
  dispatch(actions.getMyBooking({}));
  await until(isListed);
  const edited = change(booking);
  booking.status_id = 5;
  dispatch(actions.validateEditBooking(edited, 1));
  // The list isn't requested again here: `reloadOnFailure` does it when the validation fails.
  await until(() => !isListed());
});

test('doesn’t resend the edits of a failed attempt after the booking form was reopened', async () => {
  const booking = openForm();
  const { duration } = booking;
  session.server.fail(updateRequest, 0, '');
  dispatch(actions.updateBooking(change(booking)));
  expect((await takeMessage()).notificationType).toBe('warning');
  session.server.clearFaults();
  // Built before the duration on the server becomes 75, so the form still holds the original one.
  // As the user hasn't edited it, the 75 must survive; a 90 would come from the failed attempt.
  const next = change(booking, { duration, from_language_id: 40 });
  booking.duration = 75;
  // A different `formId` marks this as a reopened form, not as another attempt from the first one.
  dispatch(actions.updateBooking({ ...next, formId: 'another' }));
  expect((await takeMessage()).notificationType).toBe('success');
  expect(booking).toMatchObject({ duration: 75, from_language_id: 40 });
});

test.each([
  ['success', 'response'],
  ['a failure', 'request'],
] as const)('reports %s when the %s of a change was lost', async (_outcome, lost) => {
  const isLost = lost === 'response';
  const booking = openForm();
  // Runs once without files and once with one, since a lost response has to be resolved in both
  // cases.
  for (const files of [[], [createFile('map.txt')]]) {
    open('editBooking');
    if (isLost) session.server.dropResponses(updateRequest, 1);
    else session.server.fail(updateRequest, 0, '');
    // Gives 70 minutes in the first round and 71 in the second, so the second still has something
    // to change after the first was saved.
    dispatch(actions.updateBooking(change(booking, { duration: 70 + files.length }, files)));
    expect((await takeMessage()).notificationType).toBe(isLost ? 'success' : 'warning');
  }
});

test('changes the address of a meeting', async () => {
  const booking = openForm({ type: 'physical' });
  // This action takes the whole booking instead of a change, and its saga sends it without a
  // preview, a confirmation or a form to close.
  dispatch(actions.updatePhysicalVideo({ ...booking, address: 'Ny gata 1' } as never));
  expect(await takeMessage()).toMatchObject({ notificationType: 'success' });
  expect(booking.address).toBe('Ny gata 1');
});

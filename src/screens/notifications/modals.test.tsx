/*
 * Tests the modals about bookings and messages, and the list of changes that one of them shows.
 * Tests that need a booking add it to the shared `session`, render a modal directly and press its
 * buttons by name. They then check the visible texts, the recorded requests or the open scenes.
 * Since rendering bypasses the router, a test that checks how a modal closes first pushes the
 * scene itself.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import * as alerts from '@/platform/alert';
import * as links from '@/platform/links';
import { listChanges } from '@/store/bookings/changeTexts';
import { BookingApi } from '@/store/bookings/services';
import { setUpSession } from '@/store/testing/session';
import { BookingCancellationModal } from './BookingCancellationModal';
import { BookingNotificationModal } from './BookingNotificationModal';
import { CustomNotificationModal } from './CustomNotificationModal';
import { EditedBookingModal } from './EditedBookingModal';

/**
 * Shared by the tests below: it supplies the store, adds bookings and records the requests that
 * the modals send.
 */
const session = setUpSession();
/**
 * Finds a button by its role and name, so it fails if the button lacks an accessible name. The
 * result has to be awaited.
 */
const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));

/**
 * Covers one case per field: a value with a unit, a null beside a list of mixed entries, a field
 * that has no label, and a change that is itself null.
 */
const changes = {
  duration: { from: 60, to: 90 },
  specific_translators: { from: null, to: [{ id: 1, name: 'Samira' }, 'Yusuf'] },
  unheard_of: { from: { floor: 2 }, to: [] },
  address: null,
};

test('lists the old and new values of a changed offer as texts', () => {
  // The dash stands for null, for an empty list and for a change without values. An object is
  // shown by its name, or by its values if it has none: { floor: 2 } becomes '2'.
  expect(listChanges(changes).map(({ from, to }) => [from, to])).toEqual([
    ['60 mins', '90 mins'],
    ['–', 'Samira, Yusuf'],
    ['2', '–'],
    ['–', '–'],
  ]);
});

test('accepts a changed offer without checking for conflicts again', async () => {
  // The cast lets the record of the session stand in for a full booking, which the types would
  // otherwise reject.
  const booking = session.addBooking({ type: 'phone', status_id: 1 });
  app.scenes.push({ key: 'editedBookingModal' });
  await render(<EditedBookingModal booking={booking as never} changes={changes} />, session.store);
  await press('Yes');
  // The request is sent after the press has returned, so the test has to wait for it. Checking for
  // conflicts before this point would prove nothing.
  await waitUntil(() => session.requestLines('/accept').length);
  expect(session.requestLines('/conflicts')).toEqual([]);
  // Wait for the message about the outcome. Otherwise, it would open during the next test.
  await waitUntil(() => app.scenes.length);
  // Also proves that the modal for the changed offer was closed, since its scene was pushed above.
  expect(app.scenes.map(({ key }) => key)).toEqual(['notificationModal']);
});

test('shows all details of a changed offer, not only the change', async () => {
  // The end time tells the durations apart: 10:00 plus 90 minutes is 11:30, whereas the old 60
  // minutes would give 11:00.
  const due = '2039-01-06 10:00:00';
  const { id } = session.addBooking({ type: 'phone', due, duration: 90 });
  // Read through the API, so that the modal gets a booking in the form that the service returns.
  const booking = await BookingApi.getBookingById(id);
  const changes = { duration: { from: 60, to: 90 } };
  await render(<EditedBookingModal booking={booking} changes={changes} />, session.store);
  screen.getByText(/^2039-01-06 10:00–11:30, Telephone/);
});

test('asks for one of several times before a changed offer is accepted', async () => {
  // The request is expected to name this slot by its date and start without seconds: '2039-01-06
  // 10:00'.
  const slot = { date: '2039-01-06', start_time: '10:00:00', end_time: '11:00:00' };
  const { id } = session.addBooking({ time_slots: [slot] });
  const booking = await BookingApi.getBookingById(id);
  app.scenes.push({ key: 'editedBookingModal' });
  await render(<EditedBookingModal booking={booking} changes={{}} />, session.store);
  // With time slots, this press leads to a choice of times first; the offer is accepted further
  // down.
  await press('Yes');
  // Takes the last radio button, whatever others are shown before it.
  await fireEvent.press(screen.getAllByRole('radio').at(-1)!);
  // Answers the confirmation at once by pressing its last button. Without this, nobody would press
  // it and the request would not be sent.
  const alert = jest.spyOn(alerts, 'showAlert').mockImplementation((_title, _text, buttons) => {
    buttons!.at(-1)!.onPress!();
  });
  await press('Accept');
  // The list of scenes may be empty while the test waits, hence the optional access.
  await waitUntil(() => app.scenes.at(-1)?.key === 'notificationModal');
  expect(session.requests('/accept')[0].body).toMatchObject({ time_slot: '2039-01-06 10:00' });
  // Puts the real function back for the tests that follow.
  alert.mockRestore();
});

test('shows an error in the booking notification if the booking no longer exists', async () => {
  // Pushed so that the empty list at the end shows that OK has closed the modal.
  app.scenes.push({ key: 'bookingNotificationModal' });
  await render(<BookingNotificationModal bookingId={1} notificationType="expired" />);
  // No booking is added in this test, so loading number 1 fails and the card shows the message of
  // the failure.
  await screen.findByText('There is no booking #1');
  await press('OK');
  expect(app.scenes).toEqual([]);
});

// Each row gives the name of the test, the type of booking and whether its address should appear.
// `as const` keeps the types as literals instead of plain strings.
test.each([
  ['the time of a new message', 'convey', false],
  ['the time of a new phone booking', 'phone', false],
  ['the time and the address of a new on-site booking', 'physical', true],
] as const)('shows %s in a notification', async (_, type, hasAddress) => {
  const due = '2030-01-02 10:00:00';
  // All three bookings have an address, so its absence shows that the modal hides it, not that it
  // was missing.
  const { id } = session.addBooking({ type, due, duration: 30, address: 'Storgatan 1' });
  await render(<BookingNotificationModal bookingId={id} notificationType="new" />);
  await screen.findByText('BOKNING TILLSATT');
  // Accepts the month with or without a full stop and in either case, as its spelling depends on
  // the locale.
  screen.getByText(/^02 jan\.? 2030 10:00$/i);
  expect(!!screen.queryByText('Storgatan 1')).toBe(hasAddress);
});

test('says that the interpreter is paid for a booking that was withdrawn at short notice', async () => {
  // The type 'video_skype' should read as plain 'video' in the sentence, and the date should
  // appear exactly as passed in.
  const props = { bookingId: 7, due: '2030-01-02 10:00:00', bookingType: 'video_skype' };
  await render(<BookingCancellationModal {...props} isLateWithdrawal />);
  screen.getByText(/video booking 7 scheduled for 2030-01-02 10:00:00.* compensated/);
});

test.each([
  ['adds "http://" to a link in a message', 'www.example.com', 'http://www.example.com'],
  ['opens a complete link in a message unchanged', 'https://example.com', 'https://example.com'],
  [
    'doesn’t run JavaScript from a link in a message',
    'javascript:alert(1)',
    'http://javascript:alert(1)',
  ],
  ['opens nothing if the link in a message is missing', undefined, undefined],
])('%s', async (_title, message_link, opened) => {
  // Opening fails on purpose, so the test also covers a device that has no app for the link.
  const open = jest.spyOn(links, 'openLink').mockRejectedValue(new Error('No app for it'));
  // The script precedes the paragraph to show that the paragraph is still rendered after it.
  const data = { title: 'News', content: '<script>x</script><p>Hi</p>', text_link: 'More' };
  await render(<CustomNotificationModal data={{ ...data, message_link }} />, session.store);
  screen.getByText('Hi');
  await fireEvent.press(screen.getByText('More'));
  // Compares the full list of calls: one call with the completed address, or none if the link is
  // missing.
  expect(open.mock.calls).toEqual(opened ? [[opened]] : []);
  open.mockRestore();
});

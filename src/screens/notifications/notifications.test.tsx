/*
 * Runs the notification list, the texts for notification types, the modal messages and the meeting
 * screen against a test server and the app's store. `session` supplies both: tests change
 * `session.server.data` or make a path fail, then look at the rendered text, at the requests the
 * server received and at `app.scenes`, the list of open scenes. Tests of a modal that closes
 * itself push its scene before rendering, so that the scenes left at the end show whether it
 * closed and what followed. Since loading and navigation finish later than a press, checks that
 * depend on them come after a wait.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { dayjs } from '@/core/dates';
import { app } from '@/core/testing/app';
import * as alerts from '@/platform/alert';
import * as links from '@/platform/links';
import { listChanges } from '@/store/bookings/differences';
import { BookingApi } from '@/store/bookings/services';
import { notifications, type Notification } from '@/store/notifications';
import { setUpSession, until } from '@/store/testing/session';
import {
  BookingCancellationModal,
  BookingNotificationModal,
  CustomNotificationModal,
} from './messages';
import { EditedBookingModal } from './EditedBookingModal';
import { JitsiMeetComponent } from './JitsiMeetComponent';
import { Notifications, timeText } from './Notifications';
import { handleNotificationTypes } from './kinds';

const session = setUpSession();
/**
 * A function rather than a value, so that each poll in a wait reads the current state.
 */
const state = () => session.store.getState().notifications;
const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));
/**
 * Finds the rows by their time text, which the last list test describes. With no match it returns
 * an empty list instead of throwing, so waits can poll it while the list is still empty.
 */
const tiles = () => screen.queryAllByText(/^(Today at|Yesterday at|last|\d\d \w{3} \d{4}) /);

describe('Notifications', () => {
  const open = async () => {
    await render(<Notifications />, session.store);
    // Checks `meta` as well as `loading`, because `loading` alone can't tell a finished load from
    // one that hasn't begun.
    await waitUntil(() => state().meta && !state().loading);
  };

  test('keeps the filter "only unread" when notifications are marked as read', async () => {
    await open();
    // The filter leaves 3 rows, so there must be more than 3 before it, or the test couldn't tell
    // that it removed anything.
    expect(tiles().length).toBeGreaterThan(3);
    screen.getByText('All notifications');
    await fireEvent.press(screen.getByRole('switch', { name: 'Show only unread' }));
    await waitUntil(() => !state().loading);
    expect(screen.getAllByTestId('unread')).toHaveLength(3);
    expect(tiles()).toHaveLength(3);
    screen.getByText('Unread notifications');
    screen.getByText('No notifications to display');

    // The accessible name of the row has commas between the digits of the booking number: 5004
    // becomes "5,0,0,4".
    await press(/^You have been assigned to Booking #5,0,0,4/);
    // The pressed row is now read and drops out of the filtered list, which goes from 3 rows to 2.
    await waitUntil(() => tiles().length === 2);
    expect(app.scenes[0].key).toBe('bookingDetails');
    // `at(-1)` is the latest request for the list. It must still carry the filter, or
    // notifications that are already read would return.
    expect(session.requests('/notifications/').at(-1)!.query).toMatchObject({
      unread_only: 'true',
    });

    await press('Mark all as read');
    await waitUntil(() => !tiles().length);
    expect(session.requests('/notifications/').at(-1)!.query).toMatchObject({
      unread_only: 'true',
    });
  });

  test('hides notifications without a title, and shows an error while loading fails', async () => {
    // An empty title has to keep the row out of the list, even though the server still returns the
    // record.
    session.server.data.notifications.find(({ id }) => id === 300)!.data.title = '';
    // Set before rendering, so that the very first load gets the 500. The load dispatched further
    // down succeeds, and the alert must then disappear.
    session.server.fail('/notifications', 500, {}, 1);
    await render(<Notifications />, session.store);
    await waitUntil(() => screen.queryByRole('alert'));
    await act(() => session.store.dispatch(notifications.actions.getAllNotifications()));
    await waitUntil(() => tiles().length);
    expect(screen.queryByText('You have been assigned to Booking #5004')).toBeNull();
    expect(screen.queryByRole('alert')).toBeNull();
  });

  test.each([0, 3])(
    'loads further pages until another notification can be shown (%i are shown already)',
    async (rows) => {
      const { notifications } = session.server.data;
      // `notifications[0]` is the record just added, as new ones go to the front. With `rows` = 3,
      // `left` runs from 20 to 4 with titles removed, which hides 17 records; the last 3 keep
      // theirs and end up at the top. With `rows` = 0 all 20 are hidden, so the list has to load
      // on without any scrolling.
      for (let left = 20; left; left -= 1) {
        session.server.notify(201, 'booking.accepted.by.admin');
        if (left > rows) notifications[0].data.title = '';
      }
      await open();
      // One event is enough: the list doesn't report its end again until it has new rows.
      if (rows) await fireEvent(tiles()[0], 'endReached');
      // More rows than at the start can only come from an older page, behind the hidden records.
      await waitUntil(() => tiles().length > rows);
    },
  );

  test('stops loading further pages when the server returns the same page again', async () => {
    // Each answer claims to be page 1 of 2, so the list has reason to ask for more, but gets the
    // same record again. That record has no title, so no row appears either.
    const pagination = { total: 20, current_page: 1, total_pages: 2 };
    const answer = { data: { notifications: [{ id: 1, data: {} }] }, meta: { pagination } };
    session.server.respond('/notifications', answer);
    await open();
    await waitUntil(() => screen.queryByText('No notifications to display'));
    // Leaves time for a surplus request to arrive. Without the pause, the count below could pass
    // before an endless loop shows.
    await act(() => new Promise((resolve) => setTimeout(resolve, 300)));
    // One request for the first page and one attempt at the next; the repeated page must end the
    // loading.
    expect(session.requestLines('/notifications')).toHaveLength(2);
  });

  test('shows an error instead of "no notifications" if the filtered list can\'t be loaded', async () => {
    await open();
    // With everything read, the filtered list would be empty anyway. That makes it possible to mix
    // up a failed load with an empty result.
    await press('Mark all as read');
    await waitUntil(() => !state().loading && !screen.queryAllByTestId('unread').length);
    // Set only after the earlier loads have ended, so that the request caused by the switch is the
    // one that fails.
    session.server.fail('/notifications', 500, {}, 1);
    await fireEvent.press(screen.getByRole('switch', { name: 'Show only unread' }));
    await waitUntil(() => screen.queryByRole('alert'));
    expect(screen.queryByText('No notifications to display')).toBeNull();
  });

  test('shows recent notifications with a relative day', () => {
    // The time is fixed at 09:30 and only the day moves, so the result doesn't depend on the hour
    // at which the test runs.
    const at = (days: number) => dayjs().subtract(days, 'day').format('YYYY-MM-DD 09:30:00');
    const today = dayjs().format('YYYY-MM-DD');
    expect(timeText(at(0), today)).toBe('Today at 09:30');
    expect(timeText(at(1), today)).toBe('Yesterday at 09:30');
    expect(timeText(at(2), today)).toMatch(/^last \S+ at 09:30$/);
    // From three days back the full date is used. The brackets make dayjs print 09:30 literally.
    expect(timeText(at(3), today)).toBe(dayjs().subtract(3, 'day').format('DD MMM YYYY [09:30]'));
  });
});

// Each row has a label, a type, the extra data fields and the text expected in `content`. An
// unreadable start such as "soon" must give the same sentence as no start at all, not "Invalid
// Date". In the last row the address contains `$&`, which `String.replace` would expand to the
// matched placeholder if the address were passed as a plain replacement string; the expected text
// keeps it as it is. The second `{booking_id}` stays because just the first is filled in.
test.each([
  [
    'a reminder with the start of the booking',
    'booking.started.reminder',
    { booking_due: '2024-05-01 14:30:00' },
    /2024-05-01, 02:30pm/,
  ],
  ['a reminder without a start', 'booking.started.reminder', {}, /Booking 7 is about to begin/],
  [
    'a reminder with an invalid start',
    'booking.started.reminder',
    { booking_due: 'soon' },
    /Booking 7 is about to begin/,
  ],
  [
    'the first reminder of a translation with its deadline',
    'text-translation.deadline-reminder',
    { title: 'text_translation_first_reminder_title', deadline: '2024-05-01 14:30:00' },
    /due to 01-05-2024 14:30/,
  ],
  [
    'the third reminder of a translation with its deadline in words',
    'text-translation.deadline-reminder',
    { title: 'text_translation_third_reminder_title', deadline_text: 'noon' },
    /by noon/,
  ],
  [
    'an unknown reminder with the text that the server sent',
    'text-translation.deadline-reminder',
    { title: 'Second reminder', content: 'Hand it in' },
    /^Hand it in$/,
  ],
  [
    'an unknown type with the text that the server sent',
    'unheard-of',
    { title: 'T', content: 'As it is' },
    /^As it is$/,
  ],
  [
    'a changed booking, and fills in only the first of equal placeholders',
    'translator-match-after-customer-changes',
    { title: 'changed', message: 'why', new_booking: { type: 'phone', address: '$& 1' } },
    /^7 {booking_id} now Telephone at \$& 1$/,
  ],
])('describes %s', (_kind, notification_type, fields, text) => {
  // `changed` and `why` are the keys that the last row uses as title and message, so its text is
  // looked up here rather than taken from the data.
  const verbiages = {
    en: { changed: 'Changed', why: '{booking_id} {booking_id} now {type} at {address}' },
  };
  session.store.dispatch({ type: 'SET_VERBIAGES', payload: verbiages });
  const data = { notification_type, booking_id: 7, ...fields };
  expect(handleNotificationTypes({ data } as unknown as Notification).content).toMatch(text);
});

describe('messages', () => {
  test('shows the changes of an offer, and accepts it without checking for conflicts', async () => {
    const booking = session.addBooking({ type: 'phone', status_id: 1 });
    // Covers the shapes a change can have. Numbers of minutes get a unit, lists of objects and
    // plain strings are joined by name, an unknown field shows the values inside its object, and
    // null, an empty list or a missing change becomes a dash.
    const changes = {
      duration: { from: 60, to: 90 },
      specific_translators: { from: null, to: [{ id: 1, name: 'Samira' }, 'Yusuf'] },
      unheard_of: { from: { floor: 2 }, to: [] },
      address: null,
    };
    expect(listChanges(changes).map(({ from, to }) => [from, to])).toEqual([
      ['60 mins', '90 mins'],
      ['–', 'Samira, Yusuf'],
      ['2', '–'],
      ['–', '–'],
    ]);
    // The modal's own scene. It has to be gone at the end, with just the message about the outcome
    // left.
    app.scenes.push({ key: 'editedBookingModal' });
    await render(
      <EditedBookingModal booking={booking as never} changes={changes} />,
      session.store,
    );
    await press('Yes');
    await waitUntil(() => session.requestLines('/accept').length);
    expect(session.requestLines('/conflicts')).toEqual([]);
    // Wait for the message about the outcome. Otherwise it would open during the next test.
    await waitUntil(() => app.scenes.length);
    expect(app.scenes.map(({ key }) => key)).toEqual(['notificationModal']);
  });

  test('shows the whole offer, not only its last change', async () => {
    const due = '2039-01-06 10:00:00';
    const { id } = session.addBooking({ type: 'phone', due, duration: 90 });
    const booking = await BookingApi.getBookingById(id);
    const changes = { duration: { from: 60, to: 90 } };
    await render(<EditedBookingModal booking={booking} changes={changes} />, session.store);
    // The start and the 90 minutes give 10:00–11:30. Date and type appear as well, although
    // `changes` mentions only the duration.
    screen.getByText(/^2039-01-06 10:00–11:30, Telephone/);
  });

  test('lets the interpreter choose one of several times before accepting a changed offer', async () => {
    const slot = { date: '2039-01-06', start_time: '10:00:00', end_time: '11:00:00' };
    const { id } = session.addBooking({ time_slots: [slot] });
    const booking = await BookingApi.getBookingById(id);
    app.scenes.push({ key: 'editedBookingModal' });
    await render(<EditedBookingModal booking={booking} changes={{}} />, session.store);
    await press('Yes');
    // Picks the last choice, which the request body below shows to be the slot: 10:00:00 on
    // 2039-01-06 is sent as "2039-01-06 10:00", without seconds.
    await fireEvent.press(screen.getAllByRole('radio').at(-1)!);
    // Answers the alert at once by pressing its last button, since there is no native dialog to
    // press in the test.
    const answer = jest.spyOn(alerts, 'showAlert').mockImplementation((_title, _text, buttons) => {
      buttons!.at(-1)!.onPress!();
    });
    await press('Accept');
    await waitUntil(() => app.scenes.at(-1)?.key === 'notificationModal');
    expect(session.requests('/accept')[0].body).toMatchObject({ time_slot: '2039-01-06 10:00' });
    // Puts the real `showAlert` back for the tests that follow.
    answer.mockRestore();
  });

  test('shows an error, and can be closed, if the booking that it is about no longer exists', async () => {
    app.scenes.push({ key: 'bookingNotificationModal' });
    await render(<BookingNotificationModal bookingId={1} notificationType="expired" />);
    await screen.findByText('There is no booking #1');
    await press('OK');
    expect(app.scenes).toEqual([]);
  });

  test.each([
    ['convey', '10:00', false],
    ['phone', '10:00', false],
    ['physical', '10:00', true],
  ] as const)(
    'shows a %s booking with its time, and its address only if it is on site',
    async (type, time, hasAddress) => {
      const due = '2030-01-02 10:00:00';
      const { id } = session.addBooking({ type, due, duration: 30, address: 'Storgatan 1' });
      await render(<BookingNotificationModal bookingId={id} notificationType="new" />);
      await screen.findByText('BOKNING TILLSATT');
      // The dot after the month is optional and case is ignored, so that different locale data for
      // the abbreviation passes. The anchors rule out an end time, despite the duration of 30
      // minutes.
      screen.getByText(new RegExp(`^02 jan\\.? 2030 ${time}$`, 'i'));
      expect(!!screen.queryByText('Storgatan 1')).toBe(hasAddress);
    },
  );

  test('says that an interpreter who was taken off a booking at short notice is paid', async () => {
    const props = { bookingId: 7, due: '2030-01-02 10:00:00', bookingType: 'video_skype' };
    await render(<BookingCancellationModal {...props} isLateWithdrawal />);
    // The type `video_skype` has to be shown as just "video".
    screen.getByText(/video booking 7 scheduled for 2030-01-02 10:00:00.* compensated/);
  });

  // A `javascript:` link gets the same prefix as a bare host name, so it reaches `openLink` as an
  // http address rather than as a script.
  test.each([
    ['adds "http://" to a link that lacks it', 'www.example.com', 'http://www.example.com'],
    ['opens a complete link unchanged', 'https://example.com', 'https://example.com'],
    ['doesn’t run a link with JavaScript', 'javascript:alert(1)', 'http://javascript:alert(1)'],
    ['opens nothing if the link is missing', undefined, undefined],
  ])('%s', async (_title, message_link, opened) => {
    // The promise rejects each time, so these rows also cover a device on which no app can open
    // the link.
    const open = jest.spyOn(links, 'openLink').mockRejectedValue(new Error('No app for it'));
    const data = { title: 'News', content: '<script>x</script><p>Hi</p>', text_link: 'More' };
    await render(<CustomNotificationModal data={{ ...data, message_link }} />, session.store);
    // `getByText` compares the whole text, so the "x" from the script element must not end up next
    // to "Hi".
    screen.getByText('Hi');
    await fireEvent.press(screen.getByText('More'));
    // Compares the full list of calls: exactly one call with one argument, or none if there is no
    // link.
    expect(open.mock.calls).toEqual(opened ? [[opened]] : []);
    open.mockRestore();
  });
});

describe('JitsiMeetComponent', () => {
  const scenes = () => app.scenes.map(({ key }) => key);
  const enter = (jitsiUrl: string, role: object) => {
    // The meeting's own scene, which must be replaced when the meeting ends.
    app.scenes.push({ key: 'jitsi' });
    return render(<JitsiMeetComponent jitsiUrl={jitsiUrl} user="Eve" email={null} {...role} />);
  };

  test.each([
    ['a customer', 'customerMyBooking', { isCustomer: true }],
    ['an interpreter', 'translatorMyBooking', { isTranslator: true }],
    ['a guest', 'root', {}],
  ])('takes %s to the scene "%s" once when the meeting ends', async (_user, list, role) => {
    await enter('https://meet.example/room-1', role);
    const message = { nativeEvent: { data: 'ended' } };
    // The same message is sent twice on purpose. A second navigation would show up as a second
    // entry in the scenes.
    await fireEvent(screen.getByTestId('webview'), 'message', message);
    await fireEvent(screen.getByTestId('webview'), 'message', message);
    expect(scenes()).toEqual([list]);
  });

  test("closes with a message if the meeting can't start", async () => {
    await enter('no room', { isCustomer: true });
    // The scene has already changed when rendering is done, while the message opens later and
    // needs the wait below.
    expect(scenes()).toEqual(['customerMyBooking']);
    await until(() => scenes().includes('notificationModal'));
  });
});

/*
 * Checks the compact booking card and the rules behind its actions: texts for each role, the
 * countdown of an offer, personal requests, menu entries, confirmation and re-rendering. Before
 * each test the clock is set to 12:00 UTC on 2 March 2026 and an interpreter is signed in, and the
 * dates and roles below rely on both. Some tests press controls and read what callbackAction
 * received, while others call nextStep or menuEntries directly. As the popup menu is replaced by
 * its bare rows, menu items and the card's own button are on screen together.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { Alert } from 'react-native';
import { RecordList } from '@/components';
import { render } from '@/components/testing/render';
import { mockNavigator } from '@/components/testing/mockNavigator';
import { Config } from '@/core/config';
import { store } from '@/store';
import type { Booking } from '@/store/bookings/records';
import { BookingTile, type BookingTileProps } from '.';
import { menuEntries, nextStep } from './menuEntries';
import { signInAs, ME } from './testing/signInAs';
import { makeBooking } from './testing/bookings';

// Always shows the menu's entries. The real menu can't open in tests, as it measures its position.
const mockClose = jest.fn();
// Jest lifts this call above the imports, and its factory may use outside variables only if their
// names begin with "mock". mockClose is read when a menu renders, by which time it has its value.
jest.mock('@/components/overlays/PopupMenu', () => ({
  // The rows are drawn in place and get mockClose where the real menu would pass its own function
  // to close.
  PopupMenu: ({ children }: { children: (close: () => void) => ReactNode }) => children(mockClose),
}));

const callbackAction = jest.fn();
/**
 * `changes` go into the booking and `more` into the props. As `more` is spread last, it can
 * replace the callback too.
 */
const show = (changes: Partial<Booking>, more: Partial<BookingTileProps> = {}) =>
  render(<BookingTile booking={makeBooking(changes)} callbackAction={callbackAction} {...more} />);
/**
 * Just the action types, in the order of the calls, for tests in which the data passed along
 * doesn't matter.
 */
const runActions = () => callbackAction.mock.calls.map(([{ actionType }]) => actionType);
const pending = { status_id: 1, status: { code: 'pending', name: 'Pending' } };

beforeEach(() => {
  // Cards leave out the year if it is the current one, and the menu looks at the month, so the
  // date has to be fixed.
  jest.useFakeTimers({ now: new Date('2026-03-02T12:00:00Z') });
  // callbackAction and mockClose are shared by the tests, so calls from one test would otherwise
  // be counted in the next.
  jest.clearAllMocks();
  mockNavigator('dashboard');
  signInAs('interpreter');
});
afterEach(() => jest.useRealTimers());

test.each<
  [role: 'customer' | 'interpreter', expected: string, kind: string, changes: Partial<Booking>]
>([
  ['interpreter', 'Cancelled', 'a booking that the customer has cancelled late', { status_id: 12 }],
  ['interpreter', 'Pending', 'an offer', { status_id: 16 }],
  ['interpreter', 'Planned', 'a planned booking', { status_id: 15 }],
  ['customer', 'Pending', 'a booking that is still to be planned', { status_id: 14 }],
  ['customer', 'Assigned', 'a planned booking', { status_id: 15 }],
  [
    'customer',
    'Started',
    'a translation with the status "declined"',
    { status_id: 24, type: 'text_translation' },
  ],
  [
    'customer',
    'Planned',
    'a booking for which the server sends the code "planned"',
    { status_id: 24 },
  ],
])('shows the %s the status "%s" for %s', async (role, expected, _kind, changes) => {
  signInAs(role);
  // Each row gets the name "Planned" from the server, so a row that expects another text shows
  // that the id, type or role outweighs it. Status 12, for example, must read "Cancelled" for an
  // interpreter. Status 24 keeps "Planned" for a customer, unless the booking is a translation,
  // which reads "Started".
  await show({ status: { code: 'planned', name: 'Planned' }, ...changes });
  screen.getByText(expected);
});

// With the clock in 2026, a date in 2026 loses its year and one in 2027 keeps it. The message at
// 23:30 lasts 60 minutes and so would run past midnight, yet only its due moment is shown. In the
// last row the name has 27 characters, of which the card keeps 25, "Stockholms stads utbildni",
// and adds four dots. That row holds a pattern, hence the cast in a column of strings.
test.each<[expected: string, kind: string, changes: Partial<Booking>]>([
  ['05 Mar 14:00', 'a booking of this year', { due: '2026-03-05 14:00:00' }],
  ['05 Mar 2027 14:00', 'a booking of another year', { due: '2027-03-05 14:00:00' }],
  [
    '05 Mar 23:30',
    'a message that is due before midnight',
    { due: '2026-03-05 23:30:00', duration: 60, type: 'convey' },
  ],
  ['Zoom', 'a meeting in Zoom', { type: 'video_skype', video_booking: { provider: 'zoom' } }],
  [
    'Other',
    'a meeting on an unknown platform',
    { type: 'video_skype', video_booking: { provider: 'other' } },
  ],
  ['1 h 30 min', 'a booking of 90 minutes', { duration: 90 }],
  [
    /Stockholms stads utbildni\.{4}$/ as never,
    'a booking in a municipality with a long name',
    { municipality_name: 'Stockholms stads utbildning' },
  ],
])('shows "%s" on the card of %s', async (expected, _kind, changes) => {
  await show(changes);
  screen.getByText(expected);
});

// The first record has only an id. The second has a null status and a due date that is no date,
// and neither may stop the card from rendering.
test('shows a booking card even if the record lacks most fields', async () => {
  await render(
    <>
      <BookingTile booking={{ id: 5001 } as Booking} callbackAction={callbackAction} />
      <BookingTile
        booking={makeBooking({ id: 5002, type: 'video_skype', status: null, due: 'soon' })}
        callbackAction={callbackAction}
      />
    </>,
  );
  screen.getByText('5001');
  screen.getByText('Use of alternative video tools');
});

test('counts down an exclusive offer in Stockholm time, and then says that others can see it', async () => {
  // Stockholm is one hour ahead of UTC on this day, so the offer ends at 13:00:02 UTC. From
  // 12:00:00 that leaves 1 hour and 2 seconds.
  await show({ ...pending, is_exclusive: true, exclusive_until: '2026-03-02 14:00:02' });
  screen.getByText('01:00:02');
  // 3,601 of the 3,602 seconds pass, so one is left. The step of 1,000 ms further down then
  // reaches the end exactly.
  await act(() => jest.advanceTimersByTime(3_601_000));
  screen.getByText('00:00:01');
  screen.getByText(/only offered to you/);
  await act(() => jest.advanceTimersByTime(1000));
  screen.getByText(/Several interpreters/);
  expect(screen.queryByText(/^00:/)).toBeNull();
});

test('covers a booking card with the customer\'s personal request until "OK" is pressed', async () => {
  // The request names the interpreter who is signed in, which is what makes the card cover its
  // contents.
  const request = { specific_translators: [{ translator_id: ME }] };
  await show({ ...pending, ...request });
  expect(screen.queryByRole('button', { name: 'Accept booking' })).toBeNull();
  await fireEvent.press(screen.getByRole('button', { name: 'OK' }));
  await fireEvent.press(screen.getByRole('button', { name: 'Accept booking' }));
  expect(runActions()).toEqual(['AcceptBooking']);
});

test('reserves a missed booking when the interpreter presses "I want this job"', async () => {
  await show(pending, { isMissedBooking: true });
  await fireEvent.press(screen.getByText('I want this job'));
  // Reserving passes the booking without the isMissedBooking mark, unlike opening the details in
  // the next test.
  expect(callbackAction.mock.calls).toEqual([
    [{ data: makeBooking(pending), actionType: 'ReserveBooking' }],
  ]);
});

test('opens the details of a missed booking, and marks them as missed', async () => {
  await show(pending, { isMissedBooking: true });
  // The label for screen readers spells the id digit by digit, so booking 5001 is found as "5 0 0
  // 1".
  await fireEvent.press(screen.getByRole('button', { name: /^5 0 0 1/ }));
  const data = { ...makeBooking(pending), isMissedBooking: true };
  expect(callbackAction.mock.calls).toEqual([[{ data, actionType: 'ViewDetails' }]]);
  // The card changes the route in the store itself. The callback is a bare mock here, so the
  // change can't come from there.
  expect(store.getState().app.currentRoute).toBe('bookingDetails');
});

// The same action can be reached from the card's button and from the menu, and both have to ask
// first.
test.each([
  ['button', 'button'],
  ['menu item', 'menuitem'],
])(
  'asks for confirmation before the %s "End interpretation" ends a session',
  async (_control, role) => {
    // The alert is replaced by one that does nothing, so the test can check that no action has run
    // before it gives the answer itself.
    const ask = jest.spyOn(Alert, 'alert').mockReturnValue();
    await show({ status_id: 3 });
    await fireEvent.press(screen.getByRole(role as 'button', { name: /End interpretation/ }));
    expect(runActions()).toEqual([]);
    // The third argument of Alert.alert is the list of buttons. The one at index 1 confirms, and
    // calling its handler stands for the user's press.
    ask.mock.calls[0][2]![1].onPress!();
    expect(runActions()).toEqual(['EndSession']);
  },
);

test('shows the button to start or end a message job only to interpreters', async () => {
  // The setting is a text, so this is the word "false" and not a boolean.
  Config.CONVEYING_RESTRICTIONS = 'false';
  // Status 2 is an assigned job and status 3 a started one; the two records are otherwise equal.
  const [assigned, started] = [2, 3].map((status_id) => makeBooking({ type: 'convey', status_id }));
  expect(nextStep(assigned, {})?.title).toBe('START_JOB');
  expect(nextStep(started, {})?.title).toBe('JOB_DONE');
  Config.CONVEYING_RESTRICTIONS = undefined;
  // Without the setting, a started message ends with END_SESSION instead of JOB_DONE.
  expect(nextStep(started, {})?.title).toBe('END_SESSION');
  signInAs('customer');
  for (const restrictions of ['false', undefined]) {
    // The last pass leaves the setting undefined, so the tests that follow don't inherit "false".
    Config.CONVEYING_RESTRICTIONS = restrictions;
    expect(nextStep(assigned, {})).toBeUndefined();
    // Being the customer of the booking doesn't help either: ME is the signed-in user.
    expect(nextStep({ ...started, customer_id: ME }, {})).toBeUndefined();
  }
});

test('updates the names of alternative languages on a booking card once they have loaded', async () => {
  const name = (allLanguages: object[]) =>
    act(() =>
      store.dispatch({ type: 'LANGUAGES_SET_ALL_LANGUAGES', payload: allLanguages as never }),
    );
  await show({ alternative_languages: [{ language_id: 3 }, { language_id: 4 }] });
  screen.getByText('Arabiska');
  await name([{ id: 3, language: 'Dari' }]);
  // Only language 3 was loaded, so it gets its name, while language 4 reads "Language Missing".
  // Before the names came, the card showed the main language alone.
  screen.getByText('Arabiska or Dari, Language Missing');
  // The store outlives the test, so the list of languages is emptied again.
  await name([]);
});

test('closes the menu of a card when an action is chosen, and runs the action', async () => {
  await show({});
  await fireEvent.press(screen.getByRole('menuitem', { name: /Cancel booking/ }));
  expect(mockClose).toHaveBeenCalledTimes(1);
  expect(runActions()).toEqual(['CancelBooking']);
});

const translation = { type: 'text_translation', text_translation: { id: 1, status: 6 } } as const;
/**
 * With an empty list of feedback, the interpreter still gets a FEEDBACK entry. The customer's row
 * below sets null instead and gets none.
 */
const done = { status_id: 4, feedback: [], customer: { id: 1 }, assigned_translator: { id: ME } };

// The expected titles are joined in order, so a changed order fails too. 28 February is only two
// days before the fixed date but in another month, and EDIT_SESSION and CUSTOMER_DID_NOT_USE are
// gone: the calendar month counts, not the number of days.
test.each<
  [
    role: 'customer' | 'interpreter',
    expected: string,
    kind: string,
    changes: Partial<Booking>,
    place?: object,
  ]
>([
  ['interpreter', 'VIEW_DETAILS ACCEPT_BOOKING REJECT', 'a pending booking', { status_id: 1 }],
  ['interpreter', 'VIEW_DETAILS', 'a missed booking', { status_id: 1 }, { isMissedBooking: true }],
  [
    'interpreter',
    'VIEW_DETAILS FEEDBACK EDIT_SESSION CUSTOMER_DID_NOT_USE',
    'a booking completed this month',
    done,
  ],
  [
    'interpreter',
    'VIEW_DETAILS FEEDBACK',
    'a booking completed last month',
    { ...done, due: '2026-02-28 10:00:00' },
  ],
  [
    'interpreter',
    'VIEW_DETAILS FEEDBACK SUBMIT_TRANSLATION',
    'a completed translation on the dashboard',
    { ...done, ...translation },
    { isDashboard: true },
  ],
  [
    'customer',
    'VIEW_DETAILS EDIT CANCEL_BOOKING CLONE_BOOKING',
    'a pending booking',
    { status_id: 1 },
  ],
  [
    'customer',
    'VIEW_DETAILS REQUEST_FILE_RESUBMIT',
    'a completed translation without feedback',
    { ...done, ...translation, feedback: null },
  ],
])(
  'offers the %s the actions "%s" in the menu of %s',
  (role, expected, _kind, changes, place = {}) => {
    signInAs(role);
    const titles = menuEntries(makeBooking(changes), place).map(({ title }) => title);
    expect(titles.join(' ')).toBe(expected);
  },
);

test('re-renders only the card of the booking that changed', async () => {
  const rendered: unknown[] = [];
  const watched = (booking: Booking) =>
    // Cards read `language_name` each time they render, so this getter records the renders.
    Object.defineProperty({ ...booking }, 'language_name', {
      enumerable: true,
      // `void` discards the new length that push returns, so the card reads undefined as the name
      // while its id is recorded.
      get: () => void rendered.push(booking.id),
    });
  const renderItem = (booking: Booking) => (
    <BookingTile booking={watched(booking)} callbackAction={callbackAction} />
  );
  // Called once for each render of the list, so unchanged bookings come back as new records with
  // the same content. The list has to compare more than object identity to leave them alone.
  const bookings = () => Array.from({ length: 10 }, (_, index) => makeBooking({ id: index + 1 }));
  const list = { renderItem, isLoading: false, onRefresh: () => {} };
  await render(<RecordList {...list} items={bookings()} />);
  expect(new Set(rendered).size).toBe(10);
  // Empties the array in place, because the getters made earlier hold on to this same array.
  rendered.length = 0;
  // The ids start at 1, so index 4 holds booking 5, the only one whose duration changes.
  await screen.rerender(
    <RecordList {...list} items={bookings().with(4, makeBooking({ id: 5, duration: 15 }))} />,
  );
  // A card may read the name more than once in a render, so a set compares which cards rendered,
  // not how often.
  expect(new Set(rendered)).toEqual(new Set([5]));
});

test('updates the date and the actions of a card when a new year begins', async () => {
  // 22:00 UTC is 23:00 in Stockholm, still in the old year. The time set later, 08:00 UTC on 1
  // January, is in the new year in both.
  jest.setSystemTime(new Date('2026-12-31T22:00:00Z'));
  await show({ due: '2026-12-31 14:00:00', status_id: 4 });
  screen.getByText('31 Dec 14:00');
  screen.getByText('Edit session time');
  jest.setSystemTime(new Date('2027-01-01T08:00:00Z'));
  // Moving the clock redraws nothing by itself. This change in the store has nothing to do with
  // the booking, but it makes the card look at the date again.
  await act(() => store.dispatch({ type: 'BOOKING_SET_LOADING', payload: true }));
  screen.getByText('31 Dec 2026 14:00');
  expect(screen.queryByText('Edit session time')).toBeNull();
});

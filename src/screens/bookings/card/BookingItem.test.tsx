/*
 * Checks the large booking card, the choice of its buttons and the feedback tile. An interpreter
 * is signed in before each test, and tests about customers switch the role before they render, as
 * the role decides which texts and people are shown. The table of buttons calls itemButtons
 * directly, while the other tests render a component and read the screen.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { mockNavigator } from '@/components/testing/mockNavigator';
import { BookingListType } from '@/core/constants';
import type { Booking } from '@/store/bookings/records';
import { BookingItem, FeedbackTile } from '.';
import { itemButtons, type ListType } from './itemButtons';
import { signInAs } from './testing/signInAs';
import { makeBooking } from './testing/bookings';

const { plannedBookings, myBooking, historicBooking, potentialBooking } = BookingListType;
/**
 * A customer has to see "Pending" for this record, although the name sent with it is "Planned".
 */
const planned = { status_id: 15, status: { code: 'planned', name: 'Planned' } };

beforeEach(() => signInAs('interpreter'));

test('lets the interpreter reject a planned booking while its card is expanded', async () => {
  const callbackAction = jest.fn();
  const data = makeBooking({ ...planned, type: 'convey', due: '2026-03-05 23:30:00' });
  await render(
    <BookingItem data={data} bookingType={plannedBookings} callbackAction={callbackAction} />,
  );
  screen.getByText('05 Mar 2026 at 23:30');
  // The test sets no duration, so this is what the card shows for the duration of the default
  // booking.
  screen.getByText('01:30');
  await fireEvent.press(screen.getByRole('button', { name: 'Reject' }));
  // Comparing the full list of calls also shows that one press reports the action once.
  expect(callbackAction.mock.calls).toEqual([[{ data, actionType: 'RejectBooking' }]]);
  // The card starts expanded, so the arrow can be found by that state. Pressing it folds the
  // buttons away.
  await fireEvent.press(screen.getByRole('button', { expanded: true }));
  expect(screen.queryByText('Reject')).toBeNull();
});

test('shows customers a planned booking as pending', async () => {
  signInAs('customer');
  await render(<BookingItem data={makeBooking(planned)} callbackAction={jest.fn()} />);
  screen.getByText('Pending');
});

test('shows a booking of which only the id is known', async () => {
  signInAs('customer');
  // The cast allows a record with nothing but an id, so the test fails if the card reads a nested
  // field without checking for its parent.
  await render(<BookingItem data={{ id: 5002 } as Booking} callbackAction={jest.fn()} />);
  screen.getByText('BOOKING. ID: 5002');
});

// Each row gives the list that the card stands in and the changes to a default booking. The same
// status can lead to other buttons in another list or for another type: status 3 gives two buttons
// for a message but only "End session" for a phone booking.
test.each<[title: string, list: ListType, expected: string, changes: Partial<Booking>]>([
  [
    'no buttons for an assigned job in the list of planned jobs',
    plannedBookings,
    '',
    { status_id: 2 },
  ],
  ['"Accept" for an offer', potentialBooking, 'ACCEPT_BOOKING', { status_id: 16 }],
  [
    '"Cancel" and "Start" for an assigned message',
    myBooking,
    'CANCEL_BOOKING START_JOB',
    { status_id: 2, type: 'convey' },
  ],
  [
    '"Delivered" and "Not delivered" for a started message',
    myBooking,
    'JOB_DONE JOB_NOT_DONE',
    { status_id: 3, type: 'convey' },
  ],
  [
    '"End session" for a started phone booking',
    myBooking,
    'END_SESSION',
    { status_id: 3, type: 'phone' },
  ],
  [
    '"Edit session time" for a booking of an earlier year',
    historicBooking,
    'EDIT_SESSION',
    { status_id: 4, due: '2020-01-01 10:00:00' },
  ],
])('shows %s (large booking card)', (_title, list, expected, changes) => {
  // The titles are translation keys here, not yet words, and joining them makes their order count
  // as well.
  const titles = itemButtons(makeBooking(changes), list).map(({ title }) => title);
  expect(titles.join(' ')).toBe(expected);
});

const booking = makeBooking({ language_name: 'Kurdiska (nordkurdiska, kurmanji, b)' });
const item = { rating: 4, review_from_id: 9, review_from: { id: 9, name: 'Samira' } };

test('hides the author of feedback from interpreters', async () => {
  await render(<FeedbackTile booking={booking} item={item} />);
  // The name is cut after 35 characters, at the "b", and four dots follow.
  screen.getByText('Kurdiska (nordkurdiska, kurmanji, b....');
  expect(screen.queryByText('Samira (9)')).toBeNull();
});

test('shows customers the author of feedback, and opens the full feedback', async () => {
  const { calls, callParams } = mockNavigator('dashboard');
  signInAs('customer');
  await render(<FeedbackTile booking={booking} item={item} />);
  screen.getByText('Samira (9)');
  await fireEvent.press(screen.getByRole('button', { name: 'View Feedback' }));
  // The two lists run in parallel: the first route that was opened belongs with the first set of
  // parameters.
  expect([calls, callParams]).toEqual([
    ['open feedbackView'],
    [{ booking, feedback: item, isCustomer: true }],
  ]);
});

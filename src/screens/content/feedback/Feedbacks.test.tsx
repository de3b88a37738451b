/*
 * Checks the list of received feedback and the view of a single one. The list must tell a failed
 * load from an empty result and recover on refresh, and a review must open even without its
 * booking. The view must show the comment uncut and name the author only to customers.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { setUpSession } from '@/store/testing/session';
import { pullToRefresh } from '../../interpreter/testing/interpreterSession';
import { Feedbacks } from './Feedbacks';
import { FeedbackView } from './FeedbackView';
import { SAMIRA } from './testing/pastSession';

const session = setUpSession();

test("shows an error instead of an empty list when the feedback can't be loaded", async () => {
  // The last argument limits the failure to one request, so the refresh below gets real records.
  session.server.fail('feedback/for-me', 500, {}, 1);
  await render(<Feedbacks />, session.store);
  await screen.findByRole('alert');
  expect(screen.queryByText(get('NO_DATA'))).toBeNull();
  await pullToRefresh();
  const [first] = await screen.findAllByText('View Feedback');
  await fireEvent.press(first);
  expect(app.scenes.at(-1)).toMatchObject({
    key: 'feedbackView',
    params: { feedback: { review_to_id: SAMIRA }, isCustomer: false },
  });
});

test('opens a feedback even if its booking was deleted', async () => {
  // Only `booking_id` is left to identify the booking, and `FeedbackView` reads `booking.id`
  // directly. Finding 77 on the screen shows that the tile passed on a booking built from that
  // number.
  const feedback = [{ id: 1, booking: null, booking_id: 77, rating: 2, comment: 'Kom aldrig' }];
  session.server.respond('feedback/for-me', { data: { feedback } }, 1);
  await render(<Feedbacks />, session.store);
  await fireEvent.press(await screen.findByText('View Feedback'));
  // The view gets the very params that the press produced, so the test covers the handover between
  // tile and view too.
  const { params } = app.scenes.at(-1)!;
  await render(<FeedbackView {...(params as any)} />, session.store);
  expect(screen.getByText('77')).toBeTruthy();
  expect(screen.getByText('Kom aldrig')).toBeTruthy();
});

test.each([
  ['customers the full comment and the author of feedback', true],
  ['interpreters the full comment of feedback without its author', false],
])('shows %s', async (_what, isCustomer) => {
  const booking = {
    id: 7,
    type: 'convey',
    due: '2026-05-04 10:00:00',
    duration: 30,
  } as Booking;
  // The comment is 12 × 20 = 240 characters long, far above the limit of 35 for the shortened
  // facts, and the name is long enough to be cut.
  const feedback = {
    rating: 2,
    comment: 'Kom aldrig. '.repeat(20),
    review_from_id: SAMIRA,
    review_from: { id: SAMIRA, name: 'Samira Abdirahman Mohamed Haddad' },
  };
  await render(
    <FeedbackView booking={booking} feedback={feedback} isCustomer={isCustomer} />,
    session.store,
  );
  // The month is left open because its short name depends on the language.
  expect(screen.getByText(/^04 \w+ 2026 10:00$/)).toBeTruthy();
  expect(screen.getByText(/Convey$/)).toBeTruthy();
  expect(screen.getByText(feedback.comment)).toBeTruthy();
  // The name has 32 characters, so with a space, the bracket and the first digit of the id the 35
  // are used up; four dots follow.
  const author = screen.queryByText(/Samira Abdirahman Mohamed Haddad \(2\.{4}/);
  expect(!!author).toBe(isCustomer);
});

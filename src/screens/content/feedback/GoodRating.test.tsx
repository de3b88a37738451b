/*
 * Renders the congratulation once for each side that can give a rating, and checks the heading,
 * the stars and whose name appears.
 */
import { screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { FeedbackNotificationModal } from './GoodRating';

// `as const` keeps the sides and headings as literal types, which the props and `get` require.
test.each([
  ['customer', 'RECEIVED_POSITIVE_FEEDBACK', ['Karin', 'Göteborg'], ['Samira']],
  ['translator', 'RECEIVED_POSITIVE_FEEDBACK_FROM_INTERPRETER', ['Samira'], ['Karin', 'Göteborg']],
] as const)('names the %s who gave the good rating', async (ratedFrom, heading, shown, hidden) => {
  // Holds both people, so a hidden name is left out by choice and not for lack of data.
  const booking = {
    id: 7,
    customer: [{ name: 'Karin', customer_data: { department: { company: { name: 'Göteborg' } } } }],
    assigned_translator: { name: 'Samira' },
  } as Booking;
  await render(<FeedbackNotificationModal ratedFrom={ratedFrom} booking={booking} rating={5} />);
  screen.getByText(`${get(heading)}:`);
  screen.getByLabelText('5/5');
  for (const name of shown) screen.getByText(name);
  for (const name of hidden) expect(screen.queryByText(name)).toBeNull();
});

/*
 * Mounts the reminder for a past booking and tries two ways out of it. Choosing a star must open
 * the form on top of the reminder, and declining must close the reminder and send one request,
 * even when the server answers with an error.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { setUpSession } from '@/store/testing/session';
import { FeedbackReminder } from './FeedbackReminder';
import { addPastSession, KARIN } from './testing/pastSession';

const session = setUpSession();

/**
 * The scene is pushed by hand since rendering the component doesn't register it, and the reminder
 * checks that it is the current scene before it opens the form.
 */
const openReminder = async () => {
  await session.signIn(KARIN);
  const booking = await addPastSession(session);
  app.scenes.push({ key: 'feedbackReminder' });
  await render(<FeedbackReminder booking={booking} />, session.store);
  return booking;
};

test('opens the feedback form with the rating that was chosen in the reminder', async () => {
  const booking = await openReminder();
  expect(screen.getByText('Samira Haddad')).toBeTruthy();
  await fireEvent.press(screen.getByRole('radio', { name: '2/5' }));
  // The form opens after a short timeout, so its scene isn't there right after the press.
  await waitUntil(() => app.scenes.length === 2);
  expect(app.scenes.at(-1)).toEqual({ key: 'feedback', params: { booking, rating: 2 } });
});

test('closes the feedback reminder when the user declines, even if the request fails', async () => {
  const booking = await openReminder();
  session.server.fail('/feedback/close', 500);
  await fireEvent.press(screen.getByRole('button', { name: get('CLOSE') }));
  const requests = () => session.requestLines(`${booking.id}/feedback/close`).length;
  // The closing animation and the request finish independently, so both are awaited before the
  // count is checked.
  await waitUntil(() => !app.scenes.length && requests());
  expect(requests()).toBe(1);
});

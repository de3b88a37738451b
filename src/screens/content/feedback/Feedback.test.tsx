/*
 * Drives the feedback form as a user would and checks what reaches the test server. `open` signs
 * somebody in, adds a past session, puts the scene on the stack and renders the form; small
 * helpers then find controls by role and translated text. Alerts are spied on, so a test answers
 * them by calling the handlers that the form passed. Sending is asynchronous, so tests wait for
 * its visible result, often for the form to leave `app.scenes`, before they read the requests.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { app } from '@/core/testing/app';
import { get, type TextKey } from '@/i18n';
import * as alerts from '@/platform/alert';
import { setUpSession } from '@/store/testing/session';
import { Feedback } from './Feedback';
import { addPastSession, KARIN, SAMIRA } from './testing/pastSession';

/**
 * Takes the place of SAMIRA as the interpreter in the last test.
 */
const YUSUF = 202;

const session = setUpSession();
const press = (key: TextKey) => fireEvent.press(screen.getByRole('button', { name: get(key) }));
const checkbox = (key: TextKey) => screen.getByRole('checkbox', { name: get(key) });
const tick = (key: TextKey) => fireEvent.press(checkbox(key));
const rate = (stars: number) => fireEvent.press(screen.getByRole('radio', { name: `${stars}/5` }));
const comment = () => screen.getByLabelText(get('OTHER_COMMENTS'));
/**
 * The bodies in the order of the requests; an empty array means that nothing was posted there.
 */
const sent = (path: string) =>
  session.requests(`POST /api/v3/core/${path}`).map(({ body }) => body);

const alert = jest.spyOn(alerts, 'showAlert');
const answer = (key: TextKey) => {
  // Takes the buttons of the latest alert, so when an answer raises a second question, the next
  // `answer` goes to that one. A button without a handler does nothing.
  const [, , buttons] = alert.mock.lastCall!;
  return act(() => buttons!.find(({ text }) => text === get(key))!.onPress?.());
};

beforeEach(() => {
  // `Config` is shared by the tests and one of them turns this off. Old alert calls must go too,
  // or `lastCall` could come from an earlier test.
  Config.BLOCK_UNBLOCK_TRANSLATOR = 'true';
  alert.mockReset();
});

const open = async (user: number, rating?: number) => {
  await session.signIn(user);
  const booking = await addPastSession(session);
  // Rendering alone doesn't put the form on the stack, and without this entry a wait for an empty
  // stack would end at once.
  app.scenes.push({ key: 'feedback', params: { booking } });
  await render(<Feedback booking={booking} rating={rating} />, session.store);
  // The form can't send before the full booking has loaded.
  await waitFor(() => expect(screen.queryByLabelText(get('LOADING'))).toBeNull());
  return booking;
};

test('sends the rating with the ticked reasons, and blocks the interpreter', async () => {
  const { id } = await open(KARIN);
  screen.getByRole('heading', { name: 'Samira Haddad' });
  await rate(1);
  await tick('LATE');
  await tick('YES_BLOCK');
  await press('SEND');
  await waitUntil(() => !app.scenes.length);
  // The reason has no field of its own here: its text is the comment.
  expect(sent('bookings')).toEqual([
    {
      review_to_id: SAMIRA,
      booking_id: id,
      rating: 1,
      comment: get('LATE'),
      created_via: 'qm-mobile-ios',
    },
  ]);
  expect(sent('blacklisted-users')).toEqual([{ user_id: KARIN, translator_id: SAMIRA }]);
});

test('asks for a reason instead of sending a low rating without one', async () => {
  await open(KARIN);
  // Two stars count as low and three don't, so this is the highest rating that needs a reason or a
  // comment.
  await rate(2);
  await press('SEND');
  expect(alert.mock.lastCall![1]).toBe(get('BELOW_3_STAR'));
  expect(sent('bookings')).toEqual([]);
});

test('adds a ticked reason to the feedback comment, and removes it when it is unticked', async () => {
  await open(KARIN);
  await fireEvent.changeText(comment(), 'She came early.');
  await tick('FRIENDLY');
  await tick('PROFESSIONAL');
  // The second press unticks FRIENDLY; the typed text and the other reason stay, each on its own
  // line.
  await tick('FRIENDLY');
  expect(comment().props.value).toBe(`She came early.\n${get('PROFESSIONAL')}`);
});

test('removes the reasons for a high rating when the rating becomes low', async () => {
  await open(KARIN);
  await fireEvent.changeText(comment(), 'She came early.');
  await tick('PROFESSIONAL');
  // Going from the initial five stars to two crosses into the low ratings, which have other
  // reasons.
  await rate(2);
  expect(screen.queryByText(get('PROFESSIONAL'))).toBeNull();
  expect(comment().props.value).toBe('She came early.');
});

test('keeps the edited text of a reason in the comment when the reason is unticked', async () => {
  await open(KARIN, 2);
  await tick('LATE');
  // The line no longer equals the text of the reason, so unticking must not cut the user's own
  // words.
  const lateBy = `${get('LATE')} 10 min`;
  await fireEvent.changeText(comment(), lateBy);
  await tick('LATE');
  expect(comment().props.value).toBe(lateBy);
});

test("doesn't block the interpreter if the rating is no longer low", async () => {
  await open(KARIN, 2);
  await tick('YES_BLOCK');
  // The form still holds `isBlocked: true` after this, as `rate` doesn't touch it. The wish must
  // therefore be dropped when the feedback is sent.
  await rate(3);
  expect(screen.queryByText(get('YES_BLOCK'))).toBeNull();
  await press('SEND');
  await waitUntil(() => !app.scenes.length);
  expect(sent('blacklisted-users')).toEqual([]);
});

test('shows the option to block an interpreter only to customers, if the brand allows it', async () => {
  // The rating is low in both halves, so only the role hides the option here, and only the setting
  // below.
  await open(SAMIRA, 1);
  expect(screen.queryByText(get('YES_BLOCK'))).toBeNull();
  await screen.unmount();
  Config.BLOCK_UNBLOCK_TRANSLATOR = 'false';
  await open(KARIN, 1);
  expect(screen.queryByText(get('YES_BLOCK'))).toBeNull();
});

test('asks again only about blocking the interpreter if the rating was already saved', async () => {
  // Fails one request only. The rating itself is saved, which leaves the form open with just the
  // question about blocking.
  session.server.fail('blacklisted-users', 422, { message: 'Not now' }, 1);
  await open(KARIN, 2);
  await tick('LATE');
  await tick('YES_BLOCK');
  await press('SEND');
  await waitUntil(() => screen.queryByText(get('FEEDBACK_SUCCESS')));
  expect(screen.queryByRole('radio')).toBeNull();
  expect(screen.queryByText(get('LATE'))).toBeNull();

  await tick('NO_DONT_BLOCK');
  await press('SEND');
  // Only the form has to be gone; other scenes may remain on the stack.
  await waitUntil(() => !app.scenes.some(({ key }) => key === 'feedback'));
  // The one block request is the failed one: after the change of mind, the second press posts
  // neither the rating nor the block again.
  expect([sent('bookings').length, sent('blacklisted-users').length]).toEqual([1, 1]);
});

test('keeps the typed comment if the user has already sent other feedback from another device', async () => {
  const { id } = await open(KARIN);
  await fireEvent.changeText(comment(), 'Arrived early');
  // Added after the form has opened, so the form learns of it only from the answer to its own
  // request.
  session.server.data.feedback.push({
    ...session.server.data.feedback[0],
    booking_id: id,
    review_from_id: KARIN,
    comment: 'Thanks',
  });
  await press('SEND');
  await waitUntil(() => app.scenes.at(-1)!.params!.label?.includes('Thanks'));
  expect(screen.queryByText(get('FEEDBACK_SUCCESS'))).toBeNull();
  expect(comment().props.value).toBe('Arrived early');
});

test("reports that the customer didn't use the booking after the interpreter has confirmed this", async () => {
  const { id } = await open(SAMIRA, 1);
  screen.getByRole('heading', { name: 'Karin Ekström' });
  await tick('CUSTOMER_DID_NOT_USE');
  // The first OK leads to the second question, and the second OK leaves the reason ticked.
  await answer('OK');
  await answer('OK');
  await press('SEND');
  await waitUntil(() => !app.scenes.length);
  expect(sent('bookings')[0]).toMatchObject({ review_to_id: KARIN, rating: 1 });
  // The report is the last request, after the rating.
  expect(session.requestLines('POST').at(-1)).toBe(`POST /core/bookings/${id}/invalidate`);
});

test('unticks "Customer didn\'t use" unless the interpreter confirms that reason', async () => {
  await open(SAMIRA, 1);
  await tick('CUSTOMER_DID_NOT_USE');
  await answer('OK');
  await answer('CANCEL');
  expect(checkbox('CUSTOMER_DID_NOT_USE')).not.toBeChecked();
  expect(comment().props.value).toBe('');

  await tick('CUSTOMER_DID_NOT_USE');
  // The fourth argument handles an alert that closes unanswered. Here that is the first of the two
  // questions.
  const [, , , onDismiss] = alert.mock.lastCall!;
  await act(() => onDismiss!());
  expect(checkbox('CUSTOMER_DID_NOT_USE')).not.toBeChecked();
});

test('rates the interpreter who came, even if the list still names another one', async () => {
  await session.signIn(KARIN);
  const booking = await addPastSession(session);
  session.server.data.bookings.find(({ id }) => id === booking.id)!.translator_id = YUSUF;
  // Fails the first load only, so that REFRESH succeeds. `open` can't be used here, because the
  // booking changes between signing in and rendering.
  session.server.fail(`GET /api/v3/core/bookings/${booking.id}`, 500, {}, 1);
  app.scenes.push({ key: 'feedback', params: { booking } });
  await render(<Feedback booking={booking} />, session.store);
  await screen.findByRole('alert');
  // Without the full booking the form doesn't know whom to rate, so this press must send nothing.
  await press('SEND');
  expect(sent('bookings')).toEqual([]);
  await press('REFRESH');
  await screen.findByText('Yusuf Warsame');
  await press('SEND');
  await waitUntil(() => !app.scenes.length);
  expect(sent('bookings')).toMatchObject([{ review_to_id: YUSUF }]);
});

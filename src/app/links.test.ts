/*
 * Follows links against a stub backend and checks which scenes, actions or messages come out.
 * Before each test, the stub app and the backend are reset and an interpreter is signed in twice,
 * in `app.state.user` and in `AccountStore`, because the link code asks both. Tests that need a
 * booking replace `getBookingById` for a single call, then follow a link and read what was
 * recorded in `app.scenes`.
 */
import { startStubServer } from '@/core/testing/stubServer';
import { app } from '@/core/testing/app';
import { BookingStatus } from '@/core/constants';
import { Config } from '@/core/config';
import { AccountStore } from '@/core/storage';
import { followLaunchLink, followLink } from './links';

let backend: Awaited<ReturnType<typeof startStubServer>>;
beforeAll(async () => {
  backend = await startStubServer();
});
afterAll(() => backend.stop());

const interpreter = { id: 201, type: '3' };
const opened = () => app.scenes.map(({ key }) => key);

beforeEach(async () => {
  app.reset();
  backend.reset();
  app.state.user = {
    language: 'en',
    userDetails: interpreter,
    isSignedIn: true,
    isCustomer: false,
  };
  await AccountStore.setUserDetails(interpreter);
});

/**
 * Answers only the next `getBookingById` call, so it has to run before the link is followed. The
 * fields of `booking` are spread last and could replace the id 42.
 */
const bookingIs = (booking: object) =>
  jest
    .spyOn(require('@/store/bookings/services').BookingApi, 'getBookingById')
    .mockResolvedValueOnce({ id: 42, ...booking });

test('signs in with the token in a link from the admin app', async () => {
  await followLink('vtapp://login-as/abc');
  expect(app.actions).toEqual(['AUTH_LOGIN_FROM_ADMIN']);
  expect(opened()).toEqual([]);
});

test('opens the registration from its link only if the brand has a registration', async () => {
  const register = 'https://www.vantorel.example/register?step=2&token=t';
  // Both links are followed without a reset in between, so the single expected scene also proves
  // that the first one opened nothing. The setting is a string: 'false' would be truthy, which is
  // why the code compares it with 'true'. Of the query, only `token` reaches the scene.
  jest.replaceProperty(Config, 'REGISTER', 'false');
  await followLink(register);
  jest.replaceProperty(Config, 'REGISTER', 'true');
  await followLink(register);
  expect(app.scenes).toEqual([{ key: 'customerRegistration', params: { token: 't' } }]);
});

test('opens the password reset from its link only if the link has a token', async () => {
  // This path ends in a slash, and the pattern in `followLink` demands another last character, so
  // no form opens.
  await followLink('https://www.vantorel.example/password/reset/');
  await followLink('https://www.vantorel.example/password/reset/xyz');
  expect(app.scenes).toEqual([{ key: 'resetpassword', params: { token: 'xyz' } }]);
});

/**
 * Values for `assigned_translator`. An empty object means that nobody has accepted the booking,
 * and 201 is the id of the signed-in `interpreter`.
 */
const interpreters = {
  'no interpreter': {},
  'this interpreter': { translator_id: 201 },
  'another interpreter': { translator_id: 7 },
};

// The first column is a scene key, the text key of a message in capitals, or 'nothing'. An accept
// link also works for a booking without an interpreter, whereas the edit-session rows open the
// details for the assigned interpreter only. The status `toBePlanned` fits no case of an accept
// link, so nothing is shown.
test.each([
  ['bookingDetailsModal', 'accept', 'pending', 'no interpreter'],
  ['bookingDetailsModal', 'accept', 'offered', 'no interpreter'],
  ['bookingDetailsModal', 'accept', 'assigned', 'this interpreter'],
  ['BOOKING_NOT_AVAILABLE', 'accept', 'assigned', 'another interpreter'],
  ['BOOKING_EXPIRED_CANT_ACCEPT', 'accept', 'expired', 'no interpreter'],
  ['BOOKING_CANCELLED', 'accept', 'lateCancelledCustomer', 'no interpreter'],
  ['nothing', 'accept', 'toBePlanned', 'no interpreter'],
  ['nothing', 'edit-session', 'completed', 'no interpreter'],
  ['nothing', 'edit-session', 'completed', 'another interpreter'],
  ['bookingDetailsModal', 'edit-session', 'completed', 'this interpreter'],
  ['feedback', 'feedback', 'completed', 'this interpreter'],
] as const)(
  'opens %s for the link /public/%s if the booking has the status %s and %s',
  async (expected, action, status, interpreterName) => {
    const { get } = require('@/i18n');
    const assigned_translator = interpreters[interpreterName];
    bookingIs({ assigned_translator, status_id: BookingStatus[status] });
    await followLink(`vtapp://public/${action}?booking_id=42`);
    // Puts the text of a message in place of its scene key, so that messages and screens can be
    // compared in one list.
    const shown = app.scenes.map(({ key, params }) =>
      key === 'notificationModal' ? params?.label : key,
    );
    // Text keys equal their upper-case form, as 'BOOKING_CANCELLED' does, while 'feedback'
    // doesn't. 'nothing' isn't a text key either and is handled separately below.
    const isText = expected === expected.toUpperCase();
    expect(shown).toEqual(expected === 'nothing' ? [] : [isText ? get(expected) : expected]);
  },
);

// Both bookings are assigned to interpreter 201. Otherwise `followLink` would stop before
// `openFeedback`, and no message would appear.
test.each([
  ['already rated', { feedback: [{ review_from_id: 201 }] }, 'FEEDBACK_SUCCESS'],
  ['too old', { due: '2020-01-01 10:00:00' }, 'FEEDBACK_DISABLE'],
] as const)(
  'shows a message instead of the feedback form for a booking that is %s',
  async (_, fields, key) => {
    const { get } = require('@/i18n');
    bookingIs({ assigned_translator: { translator_id: 201 }, ...fields });
    await followLink('vtapp://public/feedback?booking_id=42');
    expect(app.scenes).toMatchObject([{ key: 'notificationModal', params: { label: get(key) } }]);
  },
);

// Checks the two conditions one by one: first a customer with a stored account, then an
// interpreter whose account is gone from `AccountStore` although the state still holds the
// profile. As `getBookingById` isn't replaced here, a link that got through would show up as a
// request.
test('ignores public links to bookings unless an interpreter is signed in', async () => {
  const link = 'vtapp://public/accept/42';
  app.state.user.isCustomer = true;
  await followLink(link);
  app.state.user.isCustomer = false;
  await AccountStore.logout(interpreter.id);
  await followLink(link);
  expect(backend.requests()).toEqual([]);
});

test("shows a message when the booking of a public link doesn't exist", async () => {
  const message = 'There is no booking #42';
  jest
    .spyOn(require('@/store/bookings/services').BookingApi, 'getBookingById')
    .mockRejectedValueOnce({ status: 404, message, reasonKeys: [] });
  await followLink('vtapp://public/accept/42');
  expect(opened()).toEqual(['notificationModal']);
  expect(app.scenes[0].params?.label).toBe(message);
});

test("doesn't show the booking of a link if another user has signed in meanwhile", async () => {
  jest
    .spyOn(require('@/store/bookings/services').BookingApi, 'getBookingById')
    .mockImplementationOnce(async () => {
      // Changes the account while the request is running, between the two steps of the account
      // check in `followLink`. The copy leaves the shared `interpreter` untouched. Without that
      // check, the pending booking would open its details.
      app.state.user.userDetails = { ...interpreter, id: 202 };
      return { id: 42, status_id: BookingStatus.pending };
    });
  await followLink('vtapp://public/accept/42');
  expect(opened()).toEqual([]);
});

test('follows the link that started the app as soon as the session is restored', async () => {
  // The app must wait for `isSignedIn`, which is set after the profile. Before that, the role is
  // unknown, and a customer would count as an interpreter.
  app.state.user.isSignedIn = false;
  bookingIs({ status_id: BookingStatus.pending });
  // Not awaited yet: the promise can't settle before the session is restored further down.
  const followed = followLaunchLink('vtapp://public/accept/42');
  // Gives a link that is followed too early the time to open its scene.
  await new Promise((next) => setTimeout(next, 150));
  expect(opened()).toEqual([]);
  app.state.user.isSignedIn = true;
  // The booking must open on top of the first screen, so the order of the two keys matters below.
  app.scenes.push({ key: 'dashboard' });
  await followed;
  expect(opened()).toEqual(['dashboard', 'bookingDetailsModal']);
});

// A password reset needs no signed-in user, so its link must still open after the logout.
test('opens the link that started the app without delay if the session has expired', async () => {
  app.state.user.isSignedIn = false;
  const start = performance.now();
  const followed = followLaunchLink('https://www.vantorel.example/password/reset/xyz');
  await AccountStore.logout(interpreter.id);
  await followed;
  expect(opened()).toEqual(['resetpassword']);
  // Links wait up to ten seconds for a session to be restored. After an expired session, there is
  // nothing to wait for.
  expect(performance.now() - start).toBeLessThan(9000);
});

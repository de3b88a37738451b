/*
 * Checks that the user module's load actions fill their fields in the store, with a simulated
 * agency as the server. Further tests cover figures and texts, job applications, and the live chat
 * status that is restored from the device.
 */
import { EventBus } from '@/core/eventBus';
import { app } from '@/core/testing/app';
import { until } from '../testing/signedIn';
import { user as userModule } from '.';
import { ChatSessionStorage } from './inbox';
import { agency, message, run, store, user } from '../testing/userPhone';

const { actions } = userModule;

// Each row holds the action to dispatch, the action that reports its result, and the field of the
// user state that must then have entries.
test.each([
  [actions.getCustomerTypes(), 'USER_SET_CUSTOMER_TYPES', 'customerTypes'],
  [actions.getMunicipalites(), 'USER_SET_MUNICIPALITIES', 'municipalities'],
  [actions.getTrainings(), 'USER_SET_TRAININGS', 'trainings'],
  [actions.getKalmeoFields(), 'USER_SET_KALMEO_FIELDS', 'kalmeoFields'],
  [actions.getInbox(), 'USER_SET_INBOX', 'inbox'],
  [actions.getUserDeptCustomers(11), 'SET_USER_DEPARTMENT_CUSTOMER', 'customers'],
] as const)('%j fills its list', async (action, type, field) => {
  store.dispatch(action);
  await store.hears(type);
  expect(user()[field].length).toBeGreaterThan(0);
  // These lists load in the background, so none may leave the general loading flag on.
  expect(user().loading).toBe(false);
});

test('figures and texts are loaded', async () => {
  await run(actions.getStatistics('date_range=due,2020-01-01,2020-01-02'));
  expect(user().statistics).toMatchObject({ received: 0, feedbacks: { low_rating: [{}] } });
  store.dispatch(actions.getVerbiages());
  store.dispatch(actions.getFeedbacks());
  store.dispatch(actions.getUserEmploymentPlaning(202));
  for (const type of ['SET_VERBIAGES', 'SET_RATINGS', 'USER_SET_USER_EMPLOYEMENT_STATUS'] as const)
    await store.hears(type);
  expect(user()).toMatchObject({ verbiages: { se: {} }, userEmploymentStatus: true });
  expect(user().ratings).toBeGreaterThan(4);

  // Keeps the object itself: `toBe` below compares identity, so even an equal copy from the second
  // load would fail the test.
  const { verbiages } = user();
  store.dispatch(actions.getVerbiages());
  // Two requests in all, the first from the load above. The statistics that are run next give the
  // second answer time to be handled before the check.
  await until(() => agency.asked('/generate').length === 2);
  await run(actions.getStatistics());
  expect(user().verbiages).toBe(verbiages);
});

test('a job application counts as sent when it was submitted, not when it was found valid', async () => {
  const application = { email: 'samira@example.com', first_name: 'Samira' };
  // Each round makes the submission itself fail once, while validation still succeeds. The user
  // must get a warning and not the success screen.
  for (const status of [0, 503]) {
    agency.fail('submit-application', status, {}, 1);
    await run(actions.submitKalmeoForm(application));
    expect(message()).toMatch(/^warning: ./);
    expect(app.scenes.splice(0)).toHaveLength(1);
  }

  await run(actions.submitKalmeoForm(application));
  expect(app.scenes).toEqual([{ key: 'kalmeoSuccess' }]);
  // A single entry shows that neither failed round has left an application on the server.
  expect(agency.data.forms).toEqual([{ kind: 'job application', body: application }]);

  await run(actions.submitKalmeoForm(application));
  expect(message()).toBe('warning: The email has already been taken.');
});

// Each row holds the stored status, whether the chat should be open afterwards, and the sound
// events expected. A stored "false" stops the sound, while a device without any status causes no
// event.
test.each([
  ['true', true, ['start']],
  ['false', false, ['stop']],
  [undefined, false, []],
])('a live chat kept as %j goes on after a restart: %s', async (kept, isOpen, sounds) => {
  const heard: string[] = [];
  // Both listeners write to one array, so the check covers which events came, how often and in
  // which order.
  EventBus.on('startChatSoundNotification', () => heard.push('start'));
  EventBus.on('stopChatSoundNotification', () => heard.push('stop'));
  if (kept) ChatSessionStorage.setChatSession(kept);
  store.dispatch({ type: 'USER_GET_CHAT_SESSION_STATUS' });
  await store.hears('USER_SET_CHAT_SESSION_STATUS');
  expect([user().isChatSessionOpen, heard]).toEqual([isOpen, sounds]);
});

import { until } from '../testing/session';
import { user as userModule } from '.';
import { message, run, session, user } from './testing/userSession';

const { actions } = userModule;

const reply = { id: 1, data: { comment: 'Late bus' }, attachments: [] };
const ticket = { title: 'RE', body: 'Late bus', vt_user_id: 201, attachments: [] };

test.each([
  ['customerTypes', actions.getCustomerTypes(), 'USER_SET_CUSTOMER_TYPES'],
  ['municipalities', actions.getMunicipalites(), 'USER_SET_MUNICIPALITIES'],
  ['trainings', actions.getTrainings(), 'USER_SET_TRAININGS'],
  ['kalmeoFields', actions.getKalmeoFields(), 'USER_SET_KALMEO_FIELDS'],
  ['inbox', actions.getInbox(), 'USER_SET_INBOX'],
  ['customers', actions.getUserDeptCustomers(11), 'SET_USER_DEPARTMENT_CUSTOMER'],
] as const)('loads the list `%s` into the store', async (field, action, type) => {
  session.store.dispatch(action);
  await session.store.waitForAction(type);
  expect(user()[field].length).toBeGreaterThan(0);
  expect(user().loading).toBe(false);
});

test("loads the user's statistics, ratings, notification texts and employment status", async () => {
  await run(actions.getStatistics('date_range=due,2020-01-01,2020-01-02'));
  expect(user().statistics).toMatchObject({ received: 0, booking_type: { text: 0 } });
  session.store.dispatch(actions.getVerbiages());
  session.store.dispatch(actions.getFeedbacks());
  session.store.dispatch(actions.getUserEmploymentPlaning(202));
  for (const type of ['SET_VERBIAGES', 'SET_RATINGS', 'USER_SET_USER_EMPLOYEMENT_STATUS'] as const)
    await session.store.waitForAction(type);
  expect(user()).toMatchObject({ verbiages: { se: {} }, userEmploymentStatus: true });
  expect(user().ratings).toBeGreaterThan(4);

  const { verbiages } = user();
  session.store.dispatch(actions.getVerbiages());
  await until(() => session.server.requests('/generate').length === 2);
  await run(actions.getStatistics());
  expect(user().verbiages).toBe(verbiages);
});

test.each([
  [
    'colleagues',
    actions.getUserDeptCustomers(11),
    'SET_USER_DEPARTMENT_CUSTOMER',
    '/customers',
    {},
  ],
  ['texts of notifications', actions.getVerbiages(), 'SET_VERBIAGES', '/generate', 'Busy'],
] as const)(
  'keeps the loaded %s when a response contains none',
  async (_, action, type, path, response) => {
    session.store.dispatch(action);
    await session.store.waitForAction(type);
    const before = user();
    session.server.respond(path, response);
    session.store.dispatched.length = 0;
    session.store.dispatch(action);
    await session.store.waitForAction('LOAD_FAILED');
    expect(user()).toMatchObject({ customers: before.customers, verbiages: before.verbiages });
  },
);

test.each([
  ['changing the profile', actions.updateProfileSetting({ mobile: '070' })],
  ['blocking an interpreter', actions.blockTranslator({ translator_id: 1 })],
  ['unblocking an interpreter', actions.unBlockTranslator(1)],
  ['answering a question about a booking', actions.replyToIssue(reply as never, ticket as never)],
  [
    'sending an inbox comment',
    actions.sendInboxComment({ id: 1, body: 'Thanks', attachments: [] }),
  ],
  ['checking in by hand', actions.saveCurrentCoordinates({ booking_id: 1, manualSave: true })],
  ['deleting a check-in', actions.deleteCheckin({ location_id: 1 })],
  ['loading a payslip', actions.getPayrollPDF({ id: 1 })],
])('shows a warning when %s fails', async (_, action) => {
  session.server.fail(/./, 500);
  await run(action);
  expect(message()).toMatch(/^warning: ./);
});

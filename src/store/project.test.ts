import { plugInToast } from '@/core/toast';
import { project } from './project';
import { setUpSession, until } from './testing/session';

const { actions } = project;
const session = setUpSession({ modules: [project] });
const state = () => session.store.getState().project;

test('reloads the profile after it saves declined customer types, but not after a failure', async () => {
  session.store.dispatch(actions.getCustomerTypes());
  await until(() => state().customerTypes.length);

  const toasts: string[] = [];
  plugInToast((text) => toasts.push(text));
  session.store.dispatch(actions.saveProjectTypes({ disallowed_customer_types: [] }));
  await session.store.waitForAction('USER_GET_USER_DETAILS');
  await until(() => toasts.length);

  session.server.fail('PUT', 500);
  session.store.dispatch(actions.saveProjectTypes({ disallowed_customer_types: [] }));
  await until(() => !state().loading);
  expect(session.store.types().filter((type) => type === 'USER_GET_USER_DETAILS')).toHaveLength(1);
});

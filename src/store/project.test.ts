import { plugInToast } from '@/core/toast';
import { openSessionOf, until } from './testing/session';
import { project } from './project';

const { actions } = project;
const phone = openSessionOf(project);
const state = () => phone.store.getState().project;

test('customer types are loaded, and a choice is saved into the profile', async () => {
  phone.store.dispatch(actions.getCustomerTypes());
  await until(() => state().customerTypes.length);

  const toasts: string[] = [];
  plugInToast((text) => toasts.push(text));
  phone.store.dispatch(actions.saveProjectTypes({ disallowed_customer_types: [] }));
  await phone.store.hears('USER_GET_USER_DETAILS');
  await until(() => toasts.length);

  phone.agency.fail('PUT', 500);
  phone.store.dispatch(actions.saveProjectTypes({ disallowed_customer_types: [] }));
  await until(() => !state().loading);
  expect(phone.store.types().filter((type) => type === 'USER_GET_USER_DETAILS')).toHaveLength(1);
});

import { AccountStore } from '@/core/storage';
import { phone } from '@/platform/testing/phone';
import type { Tenant } from './records';
import { store, user } from '../testing/userPhone';

const sweden = { id: 1, name: 'Vantorel Sweden', locale: 'sv', default_to_language_id: 72 };
const denmark = { ...sweden, id: 2, name: 'Vantorel Denmark', locale: 'da' };
const CLEARED = ['BOOKING_RESET', 'CALENDAR_RESET', 'BLOG_RESET'];

test.each<[string, Tenant | undefined, Tenant, { cleared: boolean; loaded: boolean }]>([
  ['the only one, at a sign-in', undefined, denmark, { cleared: false, loaded: false }],
  ['the stored one, at a restart', denmark, denmark, { cleared: false, loaded: false }],
  [
    'the same one again',
    denmark,
    { ...denmark, userSelected: true },
    { cleared: false, loaded: false },
  ],
  [
    'the same one, kept under its id as text',
    { ...denmark, id: '2' as never },
    { ...denmark, userSelected: true },
    { cleared: false, loaded: false },
  ],
  ['another one', sweden, { ...denmark, userSelected: true }, { cleared: true, loaded: true }],
  [
    'one where none had been settled',
    undefined,
    { ...denmark, userSelected: true },
    { cleared: true, loaded: true },
  ],
])('choosing %s', async (_, chosen, tenant, { cleared, loaded }) => {
  if (chosen) await AccountStore.setUserTenant(chosen, 201);
  store.heard.length = 0;
  // As another module's state would hand it out, and as the device may have stored it.
  const payload = Object.freeze({ ...tenant, id: String(tenant.id) });
  store.dispatch({ type: 'USER_ON_SELECT_TENANT', payload });
  await store.hears(loaded ? 'SOCKETIO_INIT' : 'USER_SET_PREFERRED_LANGUAGE');

  expect(user().tenant).toMatchObject({ id: 2, name: 'Vantorel Denmark' });
  expect(await AccountStore.getUserTenant()).toMatchObject({ id: 2, user_id: 201 });
  const types = store.types();
  expect(types.slice(1, 4).join() === CLEARED.join()).toBe(cleared);
  expect(types.includes('BOOKING_GET_MY_BOOKING')).toBe(loaded);
});

test('a tenant is settled also where the stored language can not be read', async () => {
  phone.storage.set('@VANTOREL:USER_LANGUAGE', '"da"');
  phone.storage.set('@VANTOREL:USER_LANGUAGE_CHOICE', '{');
  store.dispatch({ type: 'USER_ON_SELECT_TENANT', payload: denmark });
  await store.hears('USER_SET_PREFERRED_LANGUAGE');
  expect(user()).toMatchObject({ tenant: { id: 2 }, language: 'da' });
});

import { app } from '@/core/testing/app';
import { plugInToast } from '@/core/toast';
import { UnavailableTimeStorage } from '@/core/storage';
import { get } from '@/i18n';
import { openSessionOf, until } from './testing/session';
import { unavailableTime } from './unavailableTime';

const { actions } = unavailableTime;
const phone = openSessionOf(unavailableTime);
const state = () => phone.store.getState().unavailableTime;
const toasts: string[] = [];

const period = {
  translator_id: 201,
  address: '',
  unavailable_from: '2030-01-01 10:00:00',
  unavailable_until: '2030-01-02 10:00:00',
  description: 'Semester',
  booking_types: ['all'],
};

const run = async (action: Parameters<typeof phone.store.dispatch>[0]) => {
  phone.store.dispatch(action);
  expect(state().loading).toBe(true);
  await until(() => !state().loading);
  await until(() => !state().isFetching);
};

beforeEach(() => {
  toasts.length = 0;
  plugInToast((text) => toasts.push(text));
  app.scenes.push({ key: 'unavailabletime' });
});

test('a period is added, changed and deleted, and the calendar follows', async () => {
  await run(actions.newUnavailableTime(period));
  await until(() => state().data.length === 2);
  expect(phone.store.types()).toContain('CALENDAR_SET_UNAVAILABLETIME_TO_CALENDAR');
  expect(await new UnavailableTimeStorage().getUnavailableTime()).toEqual(state().data);
  expect(app.scenes).toEqual([]);

  const { id } = state().data[0];
  await run(actions.updateUnavailableTime({ ...period, id, description: 'Sjuk' }));
  await until(() => state().data[0].description === 'Sjuk');
  await run(actions.deleteUnavailableTime(id));
  await until(() => state().data.length === 1);
  expect(toasts).toEqual(
    ['SUCCESS_CREATE_ITEM', 'SUCCESS_UPDATE_ITEM', 'SUCCESS_DELETE_ITEM'].map((key) => get(key)),
  );
});

test.each([
  ['addition', actions.newUnavailableTime(period)],
  ['deletion', actions.deleteUnavailableTime(1)],
])('an %s during maintenance leaves the editor open and says why', async (_what, action) => {
  phone.agency.maintenance({ read_only: true });
  await run(action);
  expect(app.scenes.map(({ key }) => key)).toEqual(['unavailabletime']);
  await until(() => app.scenes.length === 2);
  expect(app.scenes[1].params).toMatchObject({ notificationType: 'warning' });
  expect(app.scenes[1].params!.label).toContain(get('UNDERMAINTENANCE_MSG'));
  expect(toasts).toEqual([]);
});

test('an empty answer is no word that a time was stored', async () => {
  phone.agency.fail('POST', 200, '');
  await run(actions.newUnavailableTime(period));
  await until(() => app.scenes.at(-1)?.key === 'notificationModal');
  expect([app.scenes[0].key, toasts]).toEqual(['unavailabletime', []]);
});

test('whoever leaves the editor before the answer stays where they are then', async () => {
  app.scenes.push({ key: 'addressSelector' });
  phone.store.dispatch(actions.newUnavailableTime(period));
  app.scenes.pop();
  await until(() => toasts.length);
  expect(app.scenes.map(({ key }) => key)).toEqual(['unavailabletime']);
});

test('the times go with the account, and customers have none', async () => {
  phone.store.dispatch(actions.getUnavailableTime());
  await until(() => state().data.length);
  phone.store.dispatch({ type: 'BOOKING_RESET' });
  expect(state().data).toEqual([]);

  await phone.signIn(101);
  const asked = phone.requests().length;
  phone.store.dispatch(actions.getUnavailableTime());
  expect([state().isFetching, phone.requests().length]).toEqual([false, asked]);
});

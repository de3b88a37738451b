import { app } from '@/core/testing/app';
import { plugInToast } from '@/core/toast';
import { UnavailableTimeStorage } from '@/core/storage';
import { get } from '@/i18n';
import { setUpSession, until } from './testing/session';
import { unavailableTime } from './unavailableTime';

const { actions } = unavailableTime;
const session = setUpSession({ modules: [unavailableTime] });
const state = () => session.store.getState().unavailableTime;
const toasts: string[] = [];

const period = {
  translator_id: 201,
  address: '',
  unavailable_from: '2030-01-01 10:00:00',
  unavailable_until: '2030-01-02 10:00:00',
  description: 'Semester',
  booking_types: ['all'],
};

const run = async (action: Parameters<typeof session.store.dispatch>[0]) => {
  session.store.dispatch(action);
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
  expect(session.store.types()).toContain('CALENDAR_SET_UNAVAILABLETIME_TO_CALENDAR');
  expect(await new UnavailableTimeStorage().getUnavailableTime()).toEqual(state().data);
  expect(app.scenes).toEqual([]);

  const [shown] = state().data;
  const data = { ...period, description: 'Sjuk' };
  await run(actions.updateUnavailableTime({ shown, data }));
  await until(() => state().data[0].description === 'Sjuk');
  await run(actions.deleteUnavailableTime(shown.id));
  await until(() => state().data.length === 1);
  expect(toasts).toEqual(
    ['SUCCESS_CREATE_ITEM', 'SUCCESS_UPDATE_ITEM', 'SUCCESS_DELETE_ITEM'].map((key) => get(key)),
  );
});

test.each([
  ['addition', actions.newUnavailableTime(period)],
  ['deletion', actions.deleteUnavailableTime(1)],
])('an %s during maintenance leaves the editor open and says why', async (_what, action) => {
  session.server.maintenance({ read_only: true });
  await run(action);
  expect(app.scenes.map(({ key }) => key)).toEqual(['unavailabletime']);
  await until(() => app.scenes.length === 2);
  expect(app.scenes[1].params).toMatchObject({ notificationType: 'warning' });
  expect(app.scenes[1].params!.label).toContain(get('UNDERMAINTENANCE_MSG'));
  expect(toasts).toEqual([]);
});

test('a time whose answer was lost is there once, and a deleted one is gone', async () => {
  session.store.dispatch(actions.getUnavailableTime());
  await until(() => state().data.length);
  const [{ id }] = state().data;

  session.server.dropResponses('POST', 1);
  await run(actions.newUnavailableTime(period));
  session.server.dropResponses('DELETE', 1);
  await run(actions.deleteUnavailableTime(id));
  await until(() => state().data.length === 1);
  expect(state().data).toMatchObject([{ description: 'Semester' }]);
  expect(toasts).toEqual([get('SUCCESS_CREATE_ITEM'), get('SUCCESS_DELETE_ITEM')]);
  expect(app.scenes).toEqual([]);
});

test('a time that got lost leaves those alone that were still to be loaded', async () => {
  const held = [...session.server.data.unavailableTimes];
  session.server.fail('POST', 0, '', 1);
  await run(actions.newUnavailableTime(period));
  await until(() => app.scenes.length === 2);
  app.scenes.pop();
  await run(actions.newUnavailableTime(period));
  expect(toasts).toEqual([get('SUCCESS_CREATE_ITEM')]);
  expect(session.server.data.unavailableTimes).toMatchObject([
    ...held,
    { description: 'Semester' },
  ]);
});

test('a time that was refused is no other that is there already', async () => {
  await run(actions.newUnavailableTime(period));
  await until(() => state().data.length === 2);
  app.scenes.push({ key: 'unavailabletime' });
  session.server.fail('POST', 422, { message: 'It overlaps' }, 1);
  await run(actions.newUnavailableTime(period));
  await until(() => app.scenes.at(-1)?.params?.label === 'It overlaps');
});

test('a damaged time takes none of the others along, and a missing list leaves what was there', async () => {
  const [whole] = session.server.data.unavailableTimes;
  const broken = { id: 99, unavailable_until: 5, translator_unavailable_booking_types: [null] };
  const answer = (data: object) =>
    session.server.fail('GET /api/v3/core/translator', 200, { data });
  answer({ translator_unavailable_times: [null, broken, whole] });
  session.store.dispatch(actions.getUnavailableTime());
  await until(() => state().data.length);
  expect(state().data).toMatchObject([
    { id: 99, unavailable_from: '', translator_unavailable_booking_types: [] },
    { id: whole.id },
  ]);
  answer({});
  session.store.dispatch(actions.getUnavailableTime());
  await session.store.waitForAction('LOAD_FAILED');
  expect(state().data).toHaveLength(2);
});

test('an empty answer is no word that a time was stored', async () => {
  session.server.fail('POST', 200, '');
  await run(actions.newUnavailableTime(period));
  await until(() => app.scenes.at(-1)?.key === 'notificationModal');
  expect([app.scenes[0].key, toasts]).toEqual(['unavailabletime', []]);
});

test('whoever leaves the editor before the answer stays where they are then', async () => {
  app.scenes.push({ key: 'addressSelector' });
  session.store.dispatch(actions.newUnavailableTime(period));
  app.scenes.pop();
  await until(() => toasts.length);
  expect(app.scenes.map(({ key }) => key)).toEqual(['unavailabletime']);
});

test('an editor that is done closes also from under a message, once that is read', async () => {
  session.store.dispatch(actions.newUnavailableTime(period));
  app.scenes.push({ key: 'notificationModal' });
  await until(() => toasts.length);
  expect(app.scenes).toHaveLength(2);
  app.scenes.pop();
  await until(() => !app.scenes.length);
});

test('the times go with the account, and customers have none', async () => {
  session.store.dispatch(actions.getUnavailableTime());
  await until(() => state().data.length);
  session.store.dispatch({ type: 'BOOKING_RESET' });
  expect(state().data).toEqual([]);

  await session.signIn(101);
  const asked = session.requestLines().length;
  session.store.dispatch(actions.getUnavailableTime());
  expect([state().isFetching, session.requestLines().length]).toEqual([false, asked]);
});

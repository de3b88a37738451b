import { runSaga } from '@redux-saga/core';
import { UnavailableTimeStorage } from '@/core/storage';
import { app } from '@/core/testing/app';
import { plugInToast } from '@/core/toast';
import { get } from '@/i18n';
import { ownRecords } from './ownRecords';
import { setUpSession, until } from './testing/session';
import { unavailableTime } from './unavailableTime';

const { actions } = unavailableTime;
const session = setUpSession({ modules: [unavailableTime] });
const state = () => session.store.getState().unavailableTime;
const serverRecords = () => session.server.data.unavailableTimes;
const scenes = () => app.scenes.map(({ key }) => key);

const period = {
  translator_id: 201,
  address: '',
  unavailable_from: '2030-01-01 10:00:00',
  unavailable_until: '2030-01-02 10:00:00',
  description: 'Semester',
  booking_types: ['all'],
};

const toasts: string[] = [];
beforeEach(() => {
  toasts.length = 0;
  plugInToast((text) => toasts.push(text));
  app.scenes.push({ key: 'addressSelector' });
});

type Action = Parameters<typeof session.store.dispatch>[0];

const run = async (action: Action) => {
  session.store.dispatch(action);
  expect(state().loading).toBe(true);
  await until(() => !state().loading);
  await until(() => !state().isFetching);
};
const load = async () => {
  session.store.dispatch(actions.getUnavailableTime());
  await until(() => state().data.length);
};

test('adds, changes and deletes an unavailable time', async () => {
  await run(actions.newUnavailableTime(period, 'form'));
  await until(() => state().data.length === 2);
  expect(scenes()).toEqual([]);

  const [shown] = state().data;
  const data = { ...period, description: 'Sjuk' };
  await run(actions.updateUnavailableTime({ shown, data }, 'form'));
  await until(() => state().data[0].description === 'Sjuk');
  await run(actions.deleteUnavailableTime(shown.id));
  await until(() => state().data.length === 1);
  expect(toasts).toEqual(
    ['SUCCESS_CREATE_ITEM', 'SUCCESS_UPDATE_ITEM', 'SUCCESS_DELETE_ITEM'].map((key) => get(key)),
  );
});

test.each([
  ['can’t be added', actions.newUnavailableTime(period, 'form')],
  ['can’t be deleted', actions.deleteUnavailableTime(1)],
])(
  'keeps the form open and shows the reason when an unavailable time %s',
  async (_what, action) => {
    session.server.maintenance({ read_only: true });
    await run(action);
    expect(scenes()).toEqual(['addressSelector']);
    await until(() => app.scenes.length === 2);
    expect(app.scenes[1].params).toMatchObject({ notificationType: 'warning' });
    expect(app.scenes[1].params!.label).toContain(get('UNDERMAINTENANCE_MSG'));
    expect(toasts).toEqual([]);
  },
);

test("keeps the form for an unavailable time open when the server's response is empty", async () => {
  session.server.respond('POST', '');
  await run(actions.newUnavailableTime(period, 'form'));
  await until(() => scenes().at(-1) === 'notificationModal');
  expect([scenes()[0], toasts]).toEqual(['addressSelector', []]);
});

test('reports an unavailable time as saved or deleted when only the response was lost', async () => {
  await load();
  const [{ id }] = state().data;
  session.server.dropResponses('POST', 1);
  await run(actions.newUnavailableTime(period, 'form'));
  session.server.dropResponses('DELETE', 1);
  await run(actions.deleteUnavailableTime(id));
  await until(() => state().data.length === 1);
  expect(state().data).toMatchObject([{ description: 'Semester' }]);
  expect(toasts).toEqual([get('SUCCESS_CREATE_ITEM'), get('SUCCESS_DELETE_ITEM')]);
});

test('adds an unavailable time on a retry despite an older one with the same period', async () => {
  Object.assign(serverRecords()[0], period, { description: 'Older' });
  session.server.fail('POST', 0, '', 1);
  await run(actions.newUnavailableTime(period, 'form'));
  await until(() => app.scenes.length === 2);
  app.scenes.pop();
  await run(actions.newUnavailableTime(period, 'form'));
  expect(toasts).toEqual([get('SUCCESS_CREATE_ITEM')]);
  expect(serverRecords()).toMatchObject([{ description: 'Older' }, { description: 'Semester' }]);
});

test('says that an unavailable time may have been saved if the list and the response are missing', async () => {
  Object.assign(serverRecords()[0], period);
  session.server.fail('GET /api/v3/core/translator-unavailable-times', 500, {}, 1);
  session.server.dropResponses('POST', 1);
  await run(actions.newUnavailableTime(period, 'form'));
  await until(() => app.scenes.length === 2);
  expect(app.scenes.pop()!.params!.label).toContain(get('ENTRY_UNCONFIRMED'));
  expect(toasts).toEqual([]);
  await run(actions.newUnavailableTime(period, 'form'));
  expect(toasts).toEqual([get('SUCCESS_CREATE_ITEM')]);
  expect(serverRecords()).toHaveLength(3);
});

test('shows the error for a rejected unavailable time even if an equal one exists', async () => {
  await run(actions.newUnavailableTime(period, 'form'));
  app.scenes.push({ key: 'addressSelector' });
  session.server.fail('POST', 422, { message: 'It overlaps' }, 1);
  await run(actions.newUnavailableTime(period, 'form'));
  await until(() => app.scenes.at(-1)?.params?.label === 'It overlaps');
});

test.each([
  ['changed', 'updateUnavailableTime', ['Sjuk', 'Other']],
  ['deleted', 'deleteUnavailableTime', ['Other']],
] as const)(
  'keeps the other stored unavailable times if one is %s before the list has loaded',
  async (_change, action, descriptions) => {
    await load();
    const [shown] = state().data;
    const storage = new UnavailableTimeStorage();
    storage.setUnavailableTime([shown, { ...shown, id: 99, description: 'Other' }]);
    session.restart();
    session.server.fail('GET /api/v3/core/translator', 500);
    const data = { ...period, description: 'Sjuk' };
    const payload = action === 'deleteUnavailableTime' ? shown.id : { shown, data };
    await run(actions[action](payload as never));
    expect(state().data.map(({ description }) => description)).toEqual(descriptions);
    expect(await storage.getUnavailableTime()).toEqual(state().data);
  },
);

test('closes the form of a saved unavailable time under another open form', async () => {
  app.scenes[0].params = { formId: 'form' };
  app.scenes.push({ key: 'addressSelector', params: { formId: 'another' } });
  await run(actions.newUnavailableTime(period, 'form'));
  await until(() => toasts.length);
  expect(app.scenes).toMatchObject([{ params: { formId: 'another' } }]);
});

test('replaces a saved record that the user corrects after a lost response if the server can’t change it', async () => {
  type Car = { id: number; plate: string; seats: number };
  let cars: Car[] = [];
  let isOnline = false;
  const respond = <Data>(data: Data) => {
    if (!isOnline) throw new Error('No network');
    return data;
  };
  const { add } = ownRecords<Car, Omit<Car, 'id'>>({
    actions: {
      load: 'UNAVAILABLETIME_GET_UNAVAILABLE_TIME',
      setData: 'UNAVAILABLETIME_SET_DATA',
      setLoading: 'UNAVAILABLETIME_SET_LOADING',
      setFetching: 'UNAVAILABLETIME_SET_IS_FETCHING',
    },
    requests: {
      load: async () => (cars.length ? respond(cars) : []),
      async add(car) {
        const id = cars.length + 1;
        cars = [...cars, { ...car, id }];
        return respond({ data: { id } });
      },
      remove: async (id) => void (cars = cars.filter((car) => car.id !== id)),
    },
    storage: { get: async () => cars, set() {} },
    identity: ['plate'],
  });
  const save = (seats: number) =>
    runSaga({ dispatch: () => {}, onError: () => {} }, add, {
      payload: { plate: 'ABC 123', seats },
      formId: 'car',
    }).toPromise();
  await expect(save(4)).rejects.toThrow('No network');
  isOnline = true;
  await save(5);
  expect(cars).toMatchObject([{ plate: 'ABC 123', seats: 5 }]);
});

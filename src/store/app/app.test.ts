/*
 * Tests the app module through a real store: each test prepares the mocked device, dispatches an
 * action, waits for the sagas, and then looks at the alerts, the scenes or the state. Stored
 * values live in the mocked device and not in the store, so creating a second store stands for a
 * restart of the app.
 */
import { plugInStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { responsiveFontSize } from '@/core/scaling';
import { AppSettingsStorage } from '@/core/storage';
import { app as mockApp } from '@/core/testing/app';
import { fontSizes, theme } from '@/core/theme';
import { get } from '@/i18n';
import * as alert from '@/platform/alert';
import * as device from '@/platform/device';
import * as links from '@/platform/links';
import * as stores from '@/platform/storeVersion';
import { mockDevice } from '@/platform/testing/mockDevice';
import { createAppStore } from '../kit';
import { app as appModule } from '.';
import { AppVersionService } from './updates';

const storage = new AppSettingsStorage();
/**
 * Waits in real time, so it can't be used while fake timers are on: the promise would never
 * resolve.
 */
const waitForSagas = () => new Promise((next) => setTimeout(next, 30));

const start = () => createAppStore([appModule]);

afterEach(() => {
  jest.restoreAllMocks();
  // The maintenance tests switch to fake timers. Without this line, a later `waitForSagas` would
  // hang.
  jest.useRealTimers();
});

describe('APP_CHECK_UPDATES', () => {
  const check = async (running: string, published: string | undefined) => {
    const showAlert = jest.spyOn(alert, 'showAlert').mockImplementation();
    jest.spyOn(device, 'appVersion').mockReturnValue(running);
    jest.spyOn(stores, 'publishedVersion').mockResolvedValue(published);
    const store = start();
    store.dispatch(appModule.actions.checkUpdates());
    await waitForSagas();
    // One entry for each alert, holding the labels of its buttons. No alert gives an empty list,
    // and a forced update shows as a single button.
    return showAlert.mock.calls.map(([, , buttons]) => buttons!.map(({ text }) => text));
  };
  const optional = () => [get('IGNORE'), get('UPDATE')];
  const forced = () => [get('UPDATE')];

  // The parts are compared as numbers: 2.10.0 is newer than 2.9.9, although it sorts before it as
  // text. An unknown or unreadable version in the store leads to no alert.
  test.each([
    ['2.4.0', '2.5.0', forced],
    ['2.9.9', '2.10.0', forced],
    ['2.10.0', '2.9.9', undefined],
    ['2.4', '2.3.9', undefined],
    ['2.4.0', '2.4.0', undefined],
    ['2.4.0', undefined, undefined],
    ['2.4.0', 'varies', undefined],
  ])(
    'asks the user to update only to a newer version (installed: %s, in the app store: %s)',
    async (running, published, buttons) => {
      expect(await check(running, published)).toEqual(buttons ? [buttons()] : []);
    },
  );

  test.each([
    ['ios', 'https://apps.apple.com/app/id123'],
    ['android', 'https://play.google.com/store/apps/details?id=example.vantorel'],
  ] as const)(
    'opens the app store on %s when the user agrees to update',
    async (platform, address) => {
      Config.APPLE_STORE_ID = '123';
      jest.replaceProperty(device, 'platform', platform);
      jest.spyOn(device, 'packageName').mockReturnValue('example.vantorel');
      const openLink = jest.spyOn(links, 'openLink').mockResolvedValue();
      await check('2.4.0', '2.5.0');
      const [[title, message, buttons]] = jest.mocked(alert.showAlert).mock.calls;
      expect([title, message]).toEqual([get('APP_NAME'), get('NEW_APP_VERSION')]);
      // The update is forced here, so the first button is the one that updates. For an optional
      // update it would be the one that ignores.
      buttons![0].onPress!();
      expect(openLink).toHaveBeenCalledWith(address);
    },
  );

  test.each([
    ['last week', () => storage.setWeekNum(dayjs().week() - 1)],
    ['unreadable', () => mockDevice.storage.set('@VANTOREL:APP_WEEKNUM', '{')],
  ])(
    'suggests an update to a patch version only once a week (stored week: %s)',
    async (_, storeWeek) => {
      storeWeek();
      expect(await check('2.4.0', '2.4.1')).toEqual([optional()]);
      // Clears the recorded alert, so that the second check counts only its own. The stored week
      // is kept, and that is what suppresses the second alert.
      jest.restoreAllMocks();
      expect(await check('2.4.0', '2.4.1')).toEqual([]);
    },
  );
});

test('restores the stored text size after a restart, unless `setSizeFactor` has overwritten it', async () => {
  const first = start();
  first.dispatch(appModule.actions.saveFontClass({ fontClass: 5 }));
  await waitForSagas();
  const second = start();
  second.dispatch(appModule.actions.onInit());
  await waitForSagas();
  expect(second.getState().app.fontClass).toBe(5);

  // Saving the size factor replaces the stored settings as a whole, so the next start finds no
  // `fontClass`. The factor isn't restored either: the new store has 1, not 2.
  second.dispatch(appModule.actions.setSizeFactor(2));
  const third = start();
  third.dispatch(appModule.actions.onInit());
  await waitForSagas();
  expect(third.getState().app).toMatchObject({ fontClass: undefined, sizeFactor: 1 });
});

test('uses the chosen text size until the next start when it cannot be stored', async () => {
  jest.spyOn(mockDevice.storage, 'set').mockImplementation(() => {
    throw new Error('The disk is full');
  });
  // The saga writes to the storage before it updates the state. The size can only arrive in the
  // state if the failed write doesn't end the saga.
  const store = start();
  store.dispatch(appModule.actions.saveFontClass({ fontClass: 5 }));
  await waitForSagas();
  expect(store.getState().app.fontClass).toBe(5);
});

test('uses the middle text size when the stored size is corrupt', async () => {
  // Valid JSON, but not a usable size: `valueOf` and `toString` are numbers instead of functions,
  // so converting this object to a number or a string throws a TypeError.
  mockDevice.storage.set('@VANTOREL:APP_SETTINGS', '{"fontClass":{"valueOf":1,"toString":1}}');
  const store = start();
  // `fontSizes` takes no store as an argument, so this one has to be plugged in before the sizes
  // are read.
  plugInStore(store as never);
  store.dispatch(appModule.actions.onInit());
  await waitForSagas();
  expect(fontSizes().h1).toBe(responsiveFontSize(theme.fontSizes.m.h1));
});

test.each([
  [
    'opens the maintenance screen while the server is closed',
    { fully_closed: true },
    [],
    ['underMaintenance'],
  ],
  [
    'opens the maintenance screen only once',
    { fully_closed: true },
    ['underMaintenance'],
    ['underMaintenance'],
  ],
  ['opens no maintenance screen while the server is only read-only', { read_only: true }, [], []],
  ['closes the maintenance screen when the server is back', {}, ['underMaintenance'], []],
])('%s', async (_title, changes, before, scenes) => {
  const state = { fully_closed: false, read_only: false, ...changes };
  mockApp.reset();
  mockApp.scenes.push(...before.map((key) => ({ key })));
  jest.spyOn(AppVersionService, 'checkUnderMaintenance').mockResolvedValue(state);
  jest.useFakeTimers();
  start().dispatch({ type: 'APP_CHECK_UNDER_MAINTENANCE' });
  // Longer than the 600 ms that the saga waits before it opens the screen. The async variant also
  // lets the promises settle between the timers.
  await jest.advanceTimersByTimeAsync(1000);
  expect(mockApp.scenes.map(({ key }) => key)).toEqual(scenes);
});

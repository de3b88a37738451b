import { AccountStore, StorageKeys, TokenStore } from '@/core/storage';
import { fromBase64 } from '@/platform/base64';
import { documentCacheFolder, downloadFolder, exists, writeFile } from '@/platform/files';
import { mockDevice } from '@/platform/testing/mockDevice';
import { until } from '../testing/session';
import { auth } from '.';
import {
  breakPush,
  credentials,
  currentId,
  currentScene,
  session,
  state,
} from './testing/authSession';

const { onInit, onLogin, onLogout } = auth.actions;

const storageKey = (key: string) => `@VANTOREL:${key}`;
const ofAccounts = ['USER', 'USER_TOKEN', 'USER_TENANTS', 'USER_TENANT', 'CALENDER_COPIES'];
const ofDevice = ['APP_SETTINGS', 'APP_WEEKNUM', 'CALENDER_SYNC', 'LANGUAGES'];
const ofChat = ['LIVECHAT_SESSION_STATUS_KEY', 'LIVECHAT_VISITOR'];
const ofLanguage = ['USER_LANGUAGE', 'USER_LANGUAGE_CHOICE'];

test("deletes the account's data on sign-out even if the push service and crash reporter fail", async () => {
  await session.storeAccount(201);
  session.store.dispatch(onInit());
  await session.store.waitForAction('BOOKING_GET_LAST_SESSION');
  for (const key of Object.values(StorageKeys))
    if (!mockDevice.storage.has(storageKey(key))) mockDevice.storage.set(storageKey(key), '[]');
  const [payslip, download] = [documentCacheFolder, downloadFolder].map(
    (folder) => `${folder}/1.pdf`,
  );
  for (const path of [payslip, download]) await writeFile(path, fromBase64(btoa('%PDF')));
  breakPush();

  session.store.dispatch(onLogout());
  await session.store.waitForAction('USER_LOGOUT');
  expect(currentScene()!.key).toBe('login');
  expect(await currentId()).toBeUndefined();
  const kept = [...ofAccounts, ...ofDevice, ...ofLanguage, ...ofChat];
  expect(new Set(mockDevice.storage.keys())).toEqual(new Set(kept.map(storageKey)));
  expect(await TokenStore.getAllUserTokens()).toEqual([]);
  expect([await exists(payslip), await exists(download)]).toEqual([false, true]);
  expect(session.store.types()).toEqual(
    expect.arrayContaining([
      'CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR',
      'BOOKING_RESET',
      'CALENDAR_RESET',
      'BLOG_RESET',
    ]),
  );
});

test('ignores a profile that arrives after the sign-out', async () => {
  const release = session.server.hold(/profile\?include=.*municipality/);
  session.store.dispatch(onLogin(credentials('karin@example.com')));
  await session.store.waitForAction('USER_GET_MY_ISSUES');
  session.store.dispatched.length = 0;
  session.store.dispatch(onLogout());
  await session.store.waitForAction('USER_LOGOUT');
  expect([state().auth.loading, mockDevice.push.enabled]).toEqual([false, false]);
  release();
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(await currentId()).toBeUndefined();
  expect(session.store.types()).not.toContain('SOCKETIO_INIT');
  expect(currentScene()!.key).toBe('login');
});

test('stops restoring a session when the user signs out', async () => {
  await session.storeAccount(201);
  let finishReading: ((tenants: null) => void) | undefined;
  const slow = new Promise<null>((resolve) => (finishReading = resolve));
  const read = jest.spyOn(AccountStore, 'getUserTenants').mockReturnValueOnce(slow);
  session.store.dispatch(onInit());
  await until(() => read.mock.calls.length);
  session.store.dispatch(onLogout());
  await session.store.waitForAction('USER_LOGOUT');
  finishReading!(null);
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(currentScene()!.key).toBe('login');
  expect(state().user.isTranslator).toBe(false);
});

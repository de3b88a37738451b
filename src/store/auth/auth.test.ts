import { Config } from '@/core/config';
import { PushService } from '@/core/pushService';
import { throwIfError } from '@/core/http/serviceError';
import { AccountStore, BookingCache, StorageKeys, TokenStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import { plugInToast } from '@/core/toast';
import { get, type TextKey } from '@/i18n';
import * as alert from '@/platform/alert';
import { fromBase64 } from '@/platform/base64';
import { documentCacheFolder, downloadFolder, exists, writeFile } from '@/platform/files';
import { mockDevice } from '@/platform/testing/mockDevice';
import { setUpSession, until } from '../testing/session';
import { user } from '../user';
import { leavePasswordScreen } from './passwords';
import { auth } from '.';

const session = setUpSession({ modules: [auth], user: null });

const { onInit, onLogin, onLoginFromAdmin, onLogout, forgotPassword, resetPassword } = auth.actions;
const state = () => session.store.getState();
const currentScene = () => app.scenes.at(-1);
const currentId = async () => throwIfError(await AccountStore.getUserDetails())?.id;
const untilLoaded = () => until(() => !state().auth.loading);
const credentials = (email: string, password = 'interpret') => ({ email, password });

const breakPush = () => {
  for (const call of ['enabledPush', 'disabledPush'] as const)
    jest.spyOn(PushService, call).mockImplementation(() => {
      throw new Error('The push service is down');
    });
};

beforeEach(() => {
  app.scenes.push({ key: 'login' });
});
afterEach(() => jest.restoreAllMocks());

describe('signing in', () => {
  test('opens the dashboard of the new current account and loads its lists', async () => {
    session.store.dispatch(
      onLogin({ ...credentials('samira@example.com'), user_agent: 'iOS Device' }),
    );
    expect(state().auth.loading).toBe(true);
    await untilLoaded();

    expect(currentScene()!.key).toBe('todaysDashboard');
    expect(await currentId()).toBe(201);
    expect(state().user).toMatchObject({ isTranslator: true, userDetails: { id: 201 } });
    expect(mockDevice.push).toMatchObject({ userId: '201', enabled: true });
    const types = session.store.types();
    expect(types.indexOf('USER_SET_TRANSLATOR')).toBeLessThan(
      types.indexOf('UNAVAILABLETIME_GET_UNAVAILABLE_TIME'),
    );
    const loads = ['GET_NOTIFICATIONS', 'BOOKING_GET_MY_BOOKING', 'BOOKING_GET_POTENTIAL_BOOKING'];
    expect(types).toEqual(expect.arrayContaining([...loads, 'SOCKETIO_INIT']));

    const [request] = session.server.requests('oauth/token');
    expect(Object.keys(request.body as object)).toEqual([
      'client_id',
      'tenant',
      'grant_type',
      'username',
      'password',
    ]);
    expect(await TokenStore.getUserToken()).toMatchObject({ id: 201, token_type: 'Bearer' });
  });

  test("stores the token under the user's id, even if the responses contain another one", async () => {
    session.server.data.tokens.set('token', 101);
    const token = { token_type: 'Bearer', access_token: 'token', id: 'of-the-token' };
    session.server.respond('oauth/token', token);
    session.store.dispatch(onLogin(credentials('karin@example.com')));
    await untilLoaded();
    expect(await TokenStore.getUserToken()).toMatchObject({ id: 101, access_token: 'token' });
  });

  test('shows the welcome slides after the choice of a tenant, and again after the next start', async () => {
    session.store.dispatch(onLogin(credentials('mikkel@example.com')));
    await untilLoaded();
    expect(app.scenes.map(({ key }) => key)).toEqual(['tenants']);
    expect(state().user.tenants).toHaveLength(2);
    expect(state().user.tenant.pivot!.user_id).toBe(102);
    session.store.dispatch(
      user.actions.selectTenant({ ...state().user.tenants[0], userSelected: true }),
    );
    await until(() => currentScene()!.key === 'slider');

    session.restart();
    session.store.dispatch(onInit());
    await session.store.waitForAction('BOOKING_GET_LAST_SESSION');
    expect(app.scenes.slice(-2).map(({ key }) => key)).toEqual(['todaysDashboard', 'slider']);
  });

  test('keeps the tenant that the user chose before the last sign-out', async () => {
    const signIn = async () => {
      session.store.dispatch(onLogin(credentials('mikkel@example.com')));
      await untilLoaded();
    };
    await signIn();
    const other = state().user.tenants.find(({ id }) => id !== state().user.tenant.id)!;
    session.store.dispatch(user.actions.selectTenant({ ...other, userSelected: true }));
    await session.store.waitForAction('USER_SET_TENANT');
    session.store.dispatch({ type: 'AUTH_ON_LOGOUT' });
    await session.store.waitForAction('USER_LOGOUT');
    await signIn();
    expect(state().user.tenant).toMatchObject({ id: other.id, userSelected: true });
  });

  const fail =
    (path: string, status: number, body?: object) =>
    ({ server }: typeof session) =>
      server.fail(path, status, body);
  const profile = 'profile?include';

  test.each([
    ['no response', fail('POST /auth', 0), 'NETWORK_ERROR'],
    ['a server error', fail('POST /auth', 503), 'SOMETHING_WENT_WRONG'],
    ['an incomplete response', fail('/config', 200, {}), 'SOMETHING_WENT_WRONG'],
    ['too many tries', fail('POST /auth', 429, { message: 'Too many tries' }), 'Too many tries'],
    ['an account without a profile', fail(profile, 403, { message: 'Not yours' }), 'Not yours'],
    ['a rejected request for the profile', fail(profile, 401, {}), 'SOMETHING_WENT_WRONG'],
    ['a response without a profile', fail(profile, 200, { data: {} }), 'SOMETHING_WENT_WRONG'],
    [
      'the device cannot store the token',
      () =>
        jest.spyOn(mockDevice.secureStorage, 'set').mockImplementation(() => {
          throw new Error('The disk is full');
        }),
      'SOMETHING_WENT_WRONG',
    ],
  ])(
    'shows the reason and stores no token when a sign-in fails: %s',
    async (_case, prepare, text) => {
      prepare(session);
      session.store.dispatch(onLogin(credentials('karin@example.com')));
      await until(() => currentScene()!.key === 'notificationModal');
      expect(currentScene()!.params).toMatchObject({
        notificationType: 'danger',
        label: get(text) || text,
      });
      expect(state().auth).toMatchObject({ isFail: true, isSuccess: false, loading: false });
      expect(await currentId()).toBeUndefined();
      expect(await TokenStore.getAllUserTokens()).toEqual([]);
    },
  );

  test('shows that the credentials are invalid when the server rejects the password', async () => {
    session.store.dispatch(onLogin(credentials('karin@example.com', 'mistyped')));
    await until(() => currentScene()!.key === 'notificationModal');
    expect(currentScene()!.params).toMatchObject({ label: get('INVALID_CREDENTIALS') });
  });

  test('keeps the token of a stored account when a new sign-in to it fails', async () => {
    await session.storeAccount(101);
    await AccountStore.deactivate(101);
    session.server.fail(profile, 500);
    session.store.dispatch(onLogin(credentials('karin@example.com')));
    await until(() => currentScene()!.key === 'notificationModal');
    expect(await TokenStore.getAllUserTokens()).toMatchObject([{ id: 101 }]);
  });

  test('signs in although push notifications and the second request for the profile fail', async () => {
    session.server.fail(/profile\?include=.*municipality/, 500);
    breakPush();
    session.store.dispatch(onLogin(credentials('karin@example.com')));
    await untilLoaded();
    expect(session.store.types()).toEqual(
      expect.arrayContaining(['SOCKETIO_INIT', 'BOOKING_GET_LAST_SESSION']),
    );
  });

  test('shows a general error when the device cannot store the account', async () => {
    jest.spyOn(AccountStore, 'setUserDetails').mockRejectedValueOnce(new Error('The disk is full'));
    session.store.dispatch(onLogin(credentials('karin@example.com')));
    await until(() => currentScene()!.key === 'notificationModal');
    expect(currentScene()!.params).toMatchObject({ label: get('SOMETHING_WENT_WRONG') });
    expect(state().auth.isFail).toBe(false);
    expect(await TokenStore.getAllUserTokens()).toEqual([]);
    session.store.dispatch(onLogin(credentials('karin@example.com')));
    await untilLoaded();
    expect(currentScene()!.key).toBe('todaysDashboard');
  });

  test('deactivates the previous account when another user signs in', async () => {
    await session.storeAccount(201);
    session.store.dispatch(onLogin(credentials('karin@example.com')));
    await untilLoaded();
    expect(await currentId()).toBe(101);
    expect(await AccountStore.getUserById(201)).toMatchObject({ isActive: false, isLogout: false });
  });
});

describe('restoring the session at the start', () => {
  test('opens the dashboard at the start and keeps the cached lists', async () => {
    await session.storeAccount(201);
    new BookingCache().setMyBooking({ id: 201, data: '[]' });
    // A locked phone can't read the token. The app must not treat it as lost.
    jest.spyOn(TokenStore, 'getUserToken').mockResolvedValueOnce(new Error('Locked'));
    session.store.dispatch(onInit());
    await session.store.waitForAction('BOOKING_GET_LAST_SESSION');
    expect(currentScene()!.key).toBe('todaysDashboard');
    expect(state().user).toMatchObject({ isTranslator: true, userDetails: { id: 201 } });
    expect(await new BookingCache().getMyBooking()).toEqual({ id: 201, data: '[]' });

    // The login screen dispatches `onInit` again when the user returns from a video meeting.
    session.store.dispatched.length = 0;
    app.scenes.length = 0;
    session.store.dispatch(onInit());
    await new Promise((resolve) => setTimeout(resolve, 50));
    expect(session.store.types()).not.toContain('BOOKING_GET_MY_BOOKING');
    expect(app.scenes).toEqual([]);
  });

  test("retries and keeps push enabled when the device's storage is unavailable at first", async () => {
    await session.storeAccount(201);
    mockDevice.push.enabled = true;
    const push = jest.spyOn(PushService, 'disabledPush');
    const read = jest.spyOn(AccountStore, 'getUserDetails');
    for (let times = 6; times; times--) read.mockResolvedValueOnce(new Error('Locked'));
    session.store.dispatch(onInit());
    await session.store.waitForAction('BOOKING_GET_LAST_SESSION');
    expect(currentScene()!.key).toBe('todaysDashboard');
    expect(push).not.toHaveBeenCalled();
  });

  test("doesn't open the welcome slides when the user has opened another scene meanwhile", async () => {
    await session.storeAccount(102);
    session.store.dispatch(onInit());
    await until(() => currentScene()!.key === 'todaysDashboard');
    app.scenes.push({ key: 'loadingScreen' });
    await session.store.waitForAction('BOOKING_GET_LAST_SESSION');
    expect(currentScene()!.key).toBe('loadingScreen');
  });

  test('signs out when the device has lost its secure storage', async () => {
    await session.storeAccount(201);
    mockDevice.secureStorage.clear();
    session.store.dispatch(onInit());
    await session.store.waitForAction('USER_LOGOUT');
    expect(await currentId()).toBeUndefined();
    expect(app.scenes).toEqual([{ key: 'login' }]);
    expect(session.store.types()).not.toContain('BOOKING_GET_MY_BOOKING');
  });

  test('signs out with a message when the token has expired', async () => {
    await session.storeAccount(201);
    session.server.data.tokens.clear();
    session.store.dispatch(onInit());
    await until(() => currentScene()!.key === 'notificationModal');
    expect(currentScene()!.params).toMatchObject({ label: 'Please signin again' });
    expect(app.scenes.at(-2)!.key).toBe('login');
    expect(await currentId()).toBeUndefined();
    expect(session.store.types().filter((type) => type === 'AUTH_ON_LOGOUT')).toHaveLength(1);
  });

  test('stays at the login when the user had signed out', async () => {
    await session.storeAccount(201);
    await AccountStore.logout(201);
    mockDevice.push.enabled = true;
    session.store.dispatch(onInit());
    await until(() => !mockDevice.push.enabled);
    expect(session.store.types()).toEqual(['AUTH_ON_INIT', 'LANGUAGES_ON_INIT']);
    expect(currentScene()!.key).toBe('login');
  });
});

test.each([
  [['whenInUse', 'always'], 'true', 201, 'always'],
  [['whenInUse'], 'true', 201, 'whenInUse'],
  [[], 'true', 101, 'always'],
  [[], 'false', 201, 'always'],
] as const)(
  'stores the location permissions %j (CHECKIN=%s, user %i, allowed: %s)',
  async (expected, checkin, id, permission) => {
    jest.replaceProperty(Config, 'CHECKIN', checkin);
    jest.replaceProperty(mockDevice.location, 'permission', permission);
    await session.storeAccount(id);
    session.store.dispatch(onInit());
    await session.store.waitForAction('BOOKING_GET_LAST_SESSION');
    await new Promise((resolve) => setTimeout(resolve, 20));
    const stored = session.store.dispatched.filter(
      ({ type }) => type === 'APP_SET_LOCATION_PERMISSION',
    );
    expect(stored.map(({ payload }) => payload)).toEqual(expected);
  },
);

describe('signing out', () => {
  const storageKey = (key: string) => `@VANTOREL:${key}`;
  const ofAccounts = ['USER', 'USER_TOKEN', 'USER_TENANTS', 'USER_TENANT', 'CALENDER_COPIES'];
  const ofDevice = ['APP_SETTINGS', 'APP_WEEKNUM', 'CALENDER_SYNC', 'LANGUAGES'];
  const ofChat = ['LIVECHAT_SESSION_STATUS_KEY', 'LIVECHAT_VISITOR'];
  const ofLanguage = ['USER_LANGUAGE', 'USER_LANGUAGE_CHOICE'];

  test("deletes the account's data even if push and crash reports fail", async () => {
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
});

describe('a link from the admin app', () => {
  const answerQuestion = (text: TextKey) =>
    jest
      .spyOn(alert, 'showAlert')
      .mockImplementation((_title, _message, buttons) =>
        buttons!.find((button) => button.text === get(text))!.onPress!(),
      );

  test.each([
    ['asks before a link signs a user in', undefined, 1],
    ['asks before a link switches to another account', 201, 1],
    ["doesn't ask when the user of the link is already signed in", 101, 0],
  ])('%s', async (_title, id, questions) => {
    session.server.data.tokens.set('from-admin', 101);
    if (id) await session.storeAccount(id);
    const showAlert = answerQuestion('NO');
    session.store.dispatch(onLoginFromAdmin('from-admin'));
    await until(() => currentScene()!.key === 'loadingScreen');
    await until(() => currentScene()!.key !== 'loadingScreen');
    expect(showAlert).toHaveBeenCalledTimes(questions);
    expect(await currentId()).toBe(id);
    const tokens = await TokenStore.getAllUserTokens();
    expect(tokens.some(({ access_token }) => access_token === 'from-admin')).toBe(!questions);
  });

  test('switches to the account of a link when the user agrees', async () => {
    session.server.data.tokens.set('from-admin', 101);
    await session.storeAccount(201);
    answerQuestion('YES');
    session.store.dispatch(onLoginFromAdmin('from-admin'));
    expect(currentScene()!.key).toBe('loadingScreen');
    await session.store.waitForAction('BOOKING_GET_LAST_SESSION');
    expect(app.scenes.map(({ key }) => key)).toEqual(['todaysDashboard']);
    expect(await TokenStore.getUserToken()).toMatchObject({ id: 101, access_token: 'from-admin' });
    expect(await AccountStore.getUserById(201)).toMatchObject({ isActive: false, isLogout: false });
  });

  test('keeps the current account when the token of a link is rejected', async () => {
    await session.storeAccount(201);
    session.store.dispatch(onLoginFromAdmin('made-up'));
    await until(() => currentScene()!.key === 'login');
    expect(await currentId()).toBe(201);
  });
});

describe('resetting a password', () => {
  const toasts: string[] = [];
  beforeEach(() => {
    toasts.length = 0;
    plugInToast((text) => toasts.push(text));
  });

  test('changes the password with the mailed link, even if a response is lost', async () => {
    app.scenes.push({ key: 'forgotpassword' });
    session.store.dispatch(forgotPassword('karin@example.com'));
    await untilLoaded();
    expect(toasts).toEqual([get('SUCCESS')]);
    expect(currentScene()!.key).toBe('login');

    const token = session.server.data.mails[0].text.split('/').pop()!;
    const password = 'a new one';
    app.scenes.push({ key: 'resetpassword' });
    const reset = resetPassword({
      email: 'karin@example.com',
      token,
      password,
      password_confirmation: password,
    });
    // The server rejects the second attempt, because the first one has changed the password.
    session.server.dropResponses('/password/reset', 1);
    session.server.fail('/oauth/token', 0, '', 1);
    session.store.dispatch(reset);
    await untilLoaded();
    expect(currentScene()!.params!.label).toBe(get('NETWORK_ERROR'));
    app.scenes.pop();
    session.store.dispatch(reset);
    await untilLoaded();
    expect(toasts).toHaveLength(2);
    session.store.dispatch(onLogin(credentials('karin@example.com', password)));
    await untilLoaded();
    expect(await currentId()).toBe(101);

    session.store.dispatch(resetPassword({ ...reset.payload, password: 'another' }));
    await untilLoaded();
    expect(currentScene()!.params!.label).toBe('This password reset token is invalid.');
  });

  test('returns a signed-in user to the previous scene', () => {
    session.store.dispatch({ type: 'USER_SET_CUSTOMER', userType: 2 });
    app.scenes.push({ key: 'addAccount' }, { key: 'resetpassword' });
    leavePasswordScreen();
    expect(currentScene()!.key).toBe('addAccount');
  });

  test('keeps the form open with an error when the e-mail address is unknown', async () => {
    app.scenes.push({ key: 'forgotpassword' });
    session.store.dispatch(forgotPassword('nobody@example.com'));
    await untilLoaded();
    expect(toasts).toEqual([]);
    expect(app.scenes.slice(-2)).toEqual([
      { key: 'forgotpassword' },
      {
        key: 'notificationModal',
        params: {
          notificationType: 'warning',
          label: "We can't find a user with that e-mail address.",
          renderButtons: null,
        },
      },
    ]);
  });
});

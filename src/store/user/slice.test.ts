import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { AccountStore, KeyValueStore, StorageKeys } from '@/core/storage';
import * as locale from '@/platform/locale';
import { mockDevice } from '@/platform/testing/mockDevice';
import { ChatSessionStorage } from './inbox';
import { initialLanguage } from './slice';
import { session, user } from './testing/userSession';
import { user as userModule } from '.';

const { actions } = userModule;

// As after a restart: what is shown by then is forgotten, what is stored is not.
const restart = async () => {
  session.store.dispatch({ type: 'USER_GET_PREFERRED_LANGUAGE' });
  session.store.dispatched.length = 0;
  await session.store.waitForAction('USER_SET_PREFERRED_LANGUAGE');
  return user().language;
};

test.each([
  ['nor', 'sv'],
  ['ger', 'sv'],
  ['en-GB', 'en'],
  ['da', 'da'],
])('the language %s is kept as %s, and is there again after a restart', async (code, coarse) => {
  session.store.dispatch(actions.setPreferredLanguage(code));
  expect([user().language, dayjs.locale()]).toEqual([code, coarse]);
  expect(await AccountStore.getUserLanguage()).toBe(coarse);
  expect(await restart()).toBe(code);
});

test('a language stored by an earlier version wins over an older choice', async () => {
  session.store.dispatch(actions.setPreferredLanguage('nor'));
  await AccountStore.setUserLanguage('en');
  expect(await restart()).toBe('en');
});

test('an English edition begins in English, and then keeps to what was chosen', async () => {
  jest.replaceProperty(Config, 'ENV', 'PELMARAPP');
  jest.spyOn(locale, 'deviceLocale').mockReturnValue('sv-SE');
  mockDevice.storage.clear();
  expect(await restart()).toBe('en');
  session.store.dispatch(actions.setPreferredLanguage('sv'));
  expect(await restart()).toBe('sv');
  jest.restoreAllMocks();
});

test("the device's language is the first one shown only where there are several tenants", () => {
  const before = Config.MULTI_TENANCY;
  const languages = ['true', 'false', undefined].map((setting) => {
    Config.MULTI_TENANCY = setting;
    return initialLanguage();
  });
  Config.MULTI_TENANCY = before;
  expect(languages).toEqual(['en', 'sv', 'sv']);
});

test.each([
  [Config.CUSTOMER_ROLE_ID, true, false],
  [Config.TRANSLATOR_ROLE_ID, false, true],
  ['99', false, true],
])(
  'the role %s stands at once, before anything is loaded by it',
  (role, isCustomer, isTranslator) => {
    session.store.dispatch({ type: 'USER_SET_USER_TYPE', userType: Number(role) });
    expect(user()).toMatchObject({ userType: Number(role), isCustomer, isTranslator });
  },
);

test('a sign-out leaves the record and empties what the next person must not see', async () => {
  session.store.dispatch(actions.setChatSessionStatus('true'));
  session.store.dispatch({ type: 'USER_SET_TENANT', payload: { id: 2 } });
  session.store.dispatch({ type: 'USER_SET_PAYROLL', payload: { data: {} } });
  session.store.dispatch(actions.logout());
  expect(user()).toMatchObject({
    userDetails: { id: 201 },
    tenant: { id: 1, userSelected: false },
    payrolls: {},
    isTranslator: false,
    isChatSessionOpen: false,
  });
  expect(await ChatSessionStorage.getChatSession()).toBe(false);
});

test('lists that the back-end or the device has as records, with empty entries, are lists', () => {
  const levels = { 1: 2, 3: null, 4: 3 };
  const slides = [{ id: 1, slider_slide: { 0: null, 2: { title: 'New' } } }];
  const userDetails = {
    id: 201,
    survey: { 0: [], 1: { id: 7 } },
    slider: slides,
    customer_data: { translator_levels_setting: levels },
    languages: null,
  };
  session.store.dispatch({
    type: 'USER_SET_USER_DETAILS',
    userDetails: Object.freeze(userDetails),
  });
  expect(user().userDetails).toEqual({
    id: 201,
    survey: [{ id: 7 }],
    slider: [{ id: 1, slider_slide: [{ title: 'New' }] }],
    customer_data: { translator_levels_setting: [2, 3] },
    languages: null,
  });
});

test('another person begins with nothing; the same one keeps everything', () => {
  const { userDetails } = user();
  session.store.dispatch({ type: 'SET_RATINGS', payload: 4.3 });
  session.store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails: { ...userDetails } });
  expect(user().ratings).toBe(4.3);
  session.store.dispatch({
    type: 'USER_SET_USER_DETAILS',
    userDetails: { ...userDetails, id: 202 },
  });
  expect(user().ratings).toBeNull();
});

test.each([
  ['true', true, 'startChatSoundNotification'],
  ['false', false, 'stopChatSoundNotification'],
])('a live chat "%s" is taken up after a restart', async (status, isOpen) => {
  session.store.dispatch(actions.setChatSessionStatus(status as 'true'));
  expect(await ChatSessionStorage.getChatSession()).toBe(status);
  session.store.dispatched.length = 0;
  session.store.dispatch({ type: 'USER_GET_CHAT_SESSION_STATUS' });
  await session.store.waitForAction('USER_SET_CHAT_SESSION_STATUS');
  expect(user().isChatSessionOpen).toBe(isOpen);
});

test('without a stored live chat there is none', async () => {
  session.store.dispatch({ type: 'USER_GET_CHAT_SESSION_STATUS' });
  await session.store.waitForAction('USER_SET_CHAT_SESSION_STATUS');
  expect(await new KeyValueStore().get(StorageKeys.LIVECHAT_SESSION_STATUS_KEY)).toBe(false);
});

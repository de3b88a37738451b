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

// Simulates a restart: reads the stored language.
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
])(
  'stores the language %s as %s, and restores the exact choice after a restart',
  async (code, stored) => {
    session.store.dispatch(actions.setPreferredLanguage(code));
    expect([user().language, dayjs.locale()]).toEqual([code, code.split('-')[0]]);
    expect(await AccountStore.getUserLanguage()).toBe(stored);
    expect(await restart()).toBe(code);
  },
);

test('prefers a language that was chosen later in an earlier version of the app', async () => {
  session.store.dispatch(actions.setPreferredLanguage('nor'));
  await AccountStore.setUserLanguage('en');
  expect(await restart()).toBe('en');
});

test('starts PELMARAPP in English until the user chooses a language', async () => {
  jest.replaceProperty(Config, 'ENV', 'PELMARAPP');
  jest.spyOn(locale, 'deviceLocale').mockReturnValue('sv-SE');
  mockDevice.storage.clear();
  expect(await restart()).toBe('en');
  session.store.dispatch(actions.setPreferredLanguage('sv'));
  expect(await restart()).toBe('sv');
  jest.restoreAllMocks();
});

test('starts in the language of the device only when there are several tenants', () => {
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
])('sets the flags of role %s at once', (role, isCustomer, isTranslator) => {
  session.store.dispatch({ type: 'USER_SET_USER_TYPE', userType: Number(role) });
  expect(user()).toMatchObject({ userType: Number(role), isCustomer, isTranslator });
});

test('keeps only `userDetails` after a sign-out', async () => {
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

test('turns lists that arrive as objects or with empty entries into plain arrays', () => {
  const levels = { 1: 2, 3: null, 4: 3 };
  const slides = [{ id: 1, slider_slide: { 0: null, 2: { title: 'New' } } }];
  const userDetails = {
    id: 201,
    survey: { 0: [], 1: { id: 7 } },
    slider: slides,
    customer_data: { translator_levels_setting: levels },
    languages: null,
    booking_types: '',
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
    booking_types: [],
  });
});

test('resets the state for another user, but not when the same profile is loaded again', () => {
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
])('restores the live chat status "%s" after a restart', async (status, isOpen) => {
  session.store.dispatch(actions.setChatSessionStatus(status as 'true'));
  expect(await ChatSessionStorage.getChatSession()).toBe(status);
  session.store.dispatched.length = 0;
  session.store.dispatch({ type: 'USER_GET_CHAT_SESSION_STATUS' });
  await session.store.waitForAction('USER_SET_CHAT_SESSION_STATUS');
  expect(user().isChatSessionOpen).toBe(isOpen);
});

test('closes the live chat when no status is stored', async () => {
  session.store.dispatch({ type: 'USER_GET_CHAT_SESSION_STATUS' });
  await session.store.waitForAction('USER_SET_CHAT_SESSION_STATUS');
  expect(await new KeyValueStore().get(StorageKeys.LIVECHAT_SESSION_STATUS_KEY)).toBe(false);
});

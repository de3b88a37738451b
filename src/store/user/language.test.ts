/*
 * Checks which language the app starts in, and how a choice survives a restart. A choice is stored
 * twice, as a coarse code for earlier versions and as the exact code, and the tests cover how the
 * two are combined when read.
 */
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { AccountStore } from '@/core/storage';
import * as locale from '@/platform/locale';
import { mockDevice } from '@/platform/testing/mockDevice';
import { user as userModule } from '.';
import { initialLanguage } from './slice';
import { session, user } from './testing/userSession';

const { actions } = userModule;

/** Loads the app's language again, as after a restart, and returns it. */
const restart = async () => {
  session.store.dispatch({ type: 'USER_GET_PREFERRED_LANGUAGE' });
  // Forgets the actions so far, because an earlier `USER_SET_PREFERRED_LANGUAGE` would end the
  // wait below too soon.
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

test('restores the language that the user last chose in an older version of the app', async () => {
  session.store.dispatch(actions.setPreferredLanguage('nor'));
  // Changes just the coarse code, as an older version would. The exact choice "nor" corresponds to
  // "sv", which no longer matches the stored "en", so "en" wins.
  await AccountStore.setUserLanguage('en');
  expect(await restart()).toBe('en');
});

test('starts PELMARAPP in English until the user chooses a language', async () => {
  jest.replaceProperty(Config, 'ENV', 'PELMARAPP');
  // With a Swedish device, English can come only from the brand's own default.
  jest.spyOn(locale, 'deviceLocale').mockReturnValue('sv-SE');
  mockDevice.storage.clear();
  expect(await restart()).toBe('en');
  session.store.dispatch(actions.setPreferredLanguage('sv'));
  expect(await restart()).toBe('sv');
  jest.restoreAllMocks();
});

test("starts in the device's language only if the brand has several tenants", () => {
  const before = Config.MULTI_TENANCY;
  const languages = ['true', 'false', undefined].map((setting) => {
    Config.MULTI_TENANCY = setting;
    return initialLanguage();
  });
  // Restored before the check, so that a failure doesn't leave the setting changed for other
  // tests.
  Config.MULTI_TENANCY = before;
  expect(languages).toEqual(['en', 'sv', 'sv']);
});

/*
 * Drives the languages module through real dispatches while the session's server is told to
 * answer, fail or wait. Most tests dispatch an action, poll the state with `until`, and then look
 * at the list shown or at the requests that the server has received. The brand tests change
 * `Config.ENV`, on which the translation of names depends. The last group saves the customer types
 * an interpreter excludes, and also follows the user state and the open scenes.
 */
import { Config } from '@/core/config';
import { app } from '@/core/testing/app';
import '../testing/fastTimers';
import { setUpSession, until } from '../testing/session';
import { LanguageNameTable } from './languageNameTable';
import { LanguageService, LanguageStorage, shownLanguage, withDisplayNames } from './service';
import { languages as languagesModule } from '.';

const { actions } = languagesModule;
const session = setUpSession({ modules: [languagesModule] });
const state = () => session.store.getState().languages;
const shown = () => state().filteredLanguages.map(({ language }) => language);

// This also undoes `jest.replaceProperty`, so a brand that one test sets does not leak into the
// next.
afterEach(() => jest.restoreAllMocks());

/**
 * The check right after the dispatch matters: if `isFetching` were still false, the wait below
 * would end at once, before anything has been loaded.
 */
const load = async (action = actions.getLanguages()) => {
  session.store.dispatch(action);
  expect(state().isFetching).toBe(true);
  await until(() => !state().isFetching);
  await new Promise((resolve) => setTimeout(resolve, 10));
};

test('loads the languages at the first start, and uses the stored languages later', async () => {
  session.store.dispatch({ type: 'LANGUAGES_ON_INIT' });
  await until(() => state().allLanguages.length);
  expect(shown()).toContain('Arabiska');
  expect(session.requests('/languages')[0].headers.authorization).toBeUndefined();

  // Empties the state but not the storage, so the second start can only fill the list from
  // storage. The request count of 1 proves that it did.
  session.store.dispatch({ type: 'LANGUAGES_SET_ALL_LANGUAGES', payload: [] });
  session.store.dispatch({ type: 'LANGUAGES_ON_INIT' });
  await until(() => state().allLanguages.length);
  expect(session.requests('/languages')).toHaveLength(1);
});

test('uses the stored languages when none can be loaded', async () => {
  session.server.fail('/languages-app/', 500);
  await load();
  expect(state().allLanguages).toEqual([]);
  // A load that the user asks for makes a single attempt, whereas `LANGUAGES_ON_INIT` keeps
  // trying, as the next test shows.
  expect(session.requests('/languages')).toHaveLength(1);

  session.server.respond('/languages-app/', { data: { languages: [] } });
  // The empty answer does not overwrite this entry, because the service stores a list only when it
  // has at least one language.
  LanguageStorage.setLanguages([{ id: 3, name: 'Arabiska', language: 'Arabiska' }]);
  await load();
  expect(shown()).toEqual(['Arabiska']);
});

test('retries until the languages are loaded when none are stored', async () => {
  // The last argument limits the failure to two requests, so the third succeeds. That gives the 3
  // requests expected below.
  session.server.fail('/languages-app/', 500, {}, 2);
  session.store.dispatch({ type: 'LANGUAGES_ON_INIT' });
  await until(() => state().allLanguages.length);
  expect(shown()).toContain('Arabiska');
  expect(session.requests('/languages')).toHaveLength(3);
});

test('stops requesting languages if the agency has none', async () => {
  session.server.respond('/languages-app/', { data: { languages: [] } });
  session.store.dispatch({ type: 'LANGUAGES_ON_INIT' });
  const requestCount = () => session.requests('/languages').length;
  // An empty answer is asked for once more, and then accepted as final.
  await until(() => requestCount() === 2);
  // Longer than the pause between two attempts.
  await new Promise((resolve) => setTimeout(resolve, 15_000));
  expect(requestCount()).toBe(2);
});

test('finds languages by name, and can list only those of the dictionary', async () => {
  await load();
  const search = (language: string) =>
    session.store.dispatch(actions.searchLanguage({ data: state().allLanguages, language }));
  // The odd capitals show that the search ignores case.
  search('aRAb');
  expect(shown()).toEqual(['Arabiska']);
  // An empty search text matches every language, which is how a filter is cleared.
  search('');
  expect(shown()).toHaveLength(state().allLanguages.length);

  // The dictionary sends its own records, of which the service keeps those with `active` equal to
  // 1.
  await load(actions.getDictionaryLanguages());
  expect(shown()).toContain('Arabiska');
  expect(shown()).not.toContain('Latin');
});

test('finds languages by their English and Swedish names in the brand PELMARAPP', async () => {
  jest.replaceProperty(Config, 'ENV', 'PELMARAPP');
  await load();
  // The list holds "Arabic" here. "arabic" matches that name directly, while "arabiska" matches
  // only by way of the Swedish name in the table.
  for (const language of ['arabic', 'arabiska']) {
    session.store.dispatch(actions.searchLanguage({ data: state().allLanguages, language }));
    expect(shown()).toEqual(['Arabic']);
  }
});

test('shows the list of languages that was requested last, even if an earlier list arrives later', async () => {
  // Latin is marked as active so that the late dictionary list would pass the filter and replace
  // the other list if it were not ignored.
  session.server.respond('get-languages', [{ id: 3, name: 'Latin', active: 1 }]);
  const release = session.server.hold('get-languages');
  const loadDictionary = jest.spyOn(LanguageService, 'languagesFromDictionary');
  session.store.dispatch(actions.getDictionaryLanguages());
  session.store.dispatch(actions.getLanguages());
  await until(() => shown().length);
  release();
  // Waits for the held answer itself. Without this, the check could pass merely because the
  // earlier list had not arrived yet.
  await loadDictionary.mock.results[0].value;
  expect(shown()).toContain('Arabiska');
});

test('translates the language names that it knows in the brand PELMARAPP', () => {
  const { ENV } = Config;
  Config.ENV = 'PELMARAPP';
  // Id 72 is one of the certain ids, so it becomes "Swedish" whatever its Swedish name says. Id 3
  // is not, so its three records are translated by name: "Arabiska" gives "Arabic", "Somaliska"
  // gives "Somali", and the unknown "Kalahariska" stays as it is. The id may be a number or a
  // string.
  const names = withDisplayNames([
    { id: 72, name: 'Svenska språket' },
    { id: '3', name: 'Arabiska' },
    { id: 3, name: 'Somaliska' },
    { id: 3, name: 'Kalahariska' },
    { id: 54, name: 'Engelska' },
  ]);
  const ofRecords = ['Arabiska', 'Kalahariska', null].map(shownLanguage);
  // The brand is put back before the first expectation, so that a failing one cannot leave it set
  // for later tests.
  Config.ENV = ENV;
  expect(ofRecords).toEqual(['Arabic', 'Kalahariska', '']);
  expect(names.map(({ name }) => name)).toEqual([
    'Swedish',
    'Arabic',
    'Somali',
    'Kalahariska',
    'Engelska',
  ]);
  expect(LanguageNameTable).toHaveLength(281);
  // Names must be unique because `shownLanguage` takes the first row with a matching name. A
  // second row with that name would never be found.
  expect(new Set(LanguageNameTable.map(({ name }) => name)).size).toBe(281);
});

describe('customer types that an interpreter excludes', () => {
  const types = { disallowed_customer_types: [{ customer_type_id: 2, language_id: 3 }] };
  const requests = () => session.server.requests('users/profile').map(({ method }) => method);

  // Puts the picker on the stack, so that the tests can tell whether it was closed.
  beforeEach(() => void app.scenes.push({ key: 'selectCustomerTypes' }));

  test.each([
    ['saves a customer type that is added in the picker, and closes the picker', false],
    ['saves the removal of a customer type, and keeps the screen open', true],
  ])('%s', async (_title, isRemove) => {
    // Counts from here, as the profile may have been requested before the action.
    const before = requests().length;
    const shown = session.store.getState().user.userDetails;
    session.store.dispatch(actions.disallowedCustomerTypes({ ...types, shown }, isRemove));
    // Only a removal shows the loading state of the user, since its screen stays open.
    expect(session.store.getState().user.loading).toBe(isRemove);
    await until(() => !state().loading);
    await until(() => requests().length === before + 3);
    // The profile is read before the write and again after it.
    expect(requests().slice(before)).toEqual(['GET', 'PUT', 'GET']);
    expect(session.store.getState().user).toMatchObject({ loading: false, userDetails: types });
    expect(app.scenes).toHaveLength(isRemove ? 1 : 0);
    await until(() => app.scenes.at(-1)?.key === 'notificationModal');
    expect(app.scenes.at(-1)!.params).toMatchObject({ notificationType: 'success' });
  });

  // The reload is the only source that fails here, so the new list must reach the state from the
  // save itself.
  test('shows the excluded customer types as saved when the profile cannot be reloaded', async () => {
    session.server.fail('GET /api/v3/core/users/profile', 500);
    session.store.dispatch(actions.disallowedCustomerTypes(types));
    await until(() => app.scenes.at(-1)?.key === 'notificationModal');
    expect(app.scenes.at(-1)!.params).toMatchObject({ notificationType: 'success' });
    expect(session.store.getState().user.userDetails).toMatchObject(types);
  });

  test('keeps the screen open with a warning when the excluded customer types cannot be saved', async () => {
    session.server.fail('PUT /api/v3/core/users/profile', 500);
    session.store.dispatch(actions.disallowedCustomerTypes(types));
    await until(() => !state().loading);
    expect(app.scenes.map(({ key }) => key)).toEqual(['selectCustomerTypes']);
    // The warning opens on top of the picker, which stays at index 0.
    await until(() => app.scenes[1]?.params!.notificationType === 'warning');
  });
});

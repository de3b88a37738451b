/*
 * Tests the translators module through a real store and the development server. Most tests
 * dispatch an action, wait in real time for the saga's result and then read the state; the others
 * call `TranslatorService` directly.
 */
import { setUpSession, until } from './testing/session';
import { TranslatorLevelStorage, translators, TranslatorService } from './translators';

const { actions } = translators;
const session = setUpSession({ modules: [translators] });
const state = () => session.store.getState().translators;
const names = (people: { name: string }[]) => people.map(({ name }) => name);

test('finds interpreters and customers by at least three letters', async () => {
  session.store.dispatch(actions.searchTranslator('had'));
  expect(state().loading).toBe(true);
  await until(() => state().translators.length);
  expect(names(state().translators)).toEqual(['Samira Haddad']);
  // A search without a name leaves the earlier results in place and only switches `loading` off.
  session.store.dispatch(actions.searchTranslator());
  expect([names(state().translators), state().loading]).toEqual([['Samira Haddad'], false]);

  // Two letters are too few: the list is emptied without a request, so the count below is still
  // the one from 'had'.
  session.store.dispatch(actions.searchTranslator('ha'));
  expect(state().translators).toEqual([]);
  expect(session.requestLines('/core/translators')).toHaveLength(1);

  session.store.dispatch(actions.searchCustomer('Ekström'));
  await until(() => state().customers.length);
  expect(names(state().customers)).toEqual(['Karin Ekström']);

  session.store.dispatch({ type: 'BOOKING_RESET' });
  expect(state()).toMatchObject({ translators: [], customers: [] });
});

test('ignores interpreters found by a search when the account has changed meanwhile', async () => {
  const release = session.server.hold('/core/translators');
  session.store.dispatch(actions.searchTranslator('had'));
  // The search has to reach the server under the first account before the second one signs in. Its
  // response is held until `release`, so it arrives after the change.
  await until(() => session.requestLines('/core/translators').length);
  await session.signIn(101);
  release();
  await until(() => !state().loading);
  expect(state().translators).toEqual([]);
});

test('escapes special characters in the URL when interpreters are searched by name', async () => {
  await TranslatorService.searchTranslator('a&b=#é');
  // Unescaped, `&` would end the filter's value, and the server would read just 'a'.
  expect(session.requests('/core/translators')[0].query['filter[name]']).toBe('a&b=#é');
});

test('lists the selectable interpreter levels in their fixed order', async () => {
  // The callback runs after the levels are in the state, so they can be read right after this
  // promise.
  await new Promise<void>((onLoadFinished) => {
    session.store.dispatch(actions.getTranslatorLevels({ onLoadFinished }));
  });
  const codes = state().translatorLevels.map(({ code }) => code);
  expect(codes).toEqual(['non-certified', 'certified', 'certified_in_health', 'certified_in_law']);
  const stored = await TranslatorLevelStorage.getTranslatorLevels();
  // Storage also keeps 'senior', which the state leaves out.
  expect(stored.map(({ code }) => code)).toEqual([...codes, 'senior']);
});

test('notifies every waiting form when the interpreter levels have loaded', async () => {
  const [form, picker] = [jest.fn(), jest.fn()];
  // The second dispatch comes while the first is still loading; neither may cancel the other, or
  // one callback would never run.
  for (const onLoadFinished of [form, picker])
    session.store.dispatch(actions.getTranslatorLevels({ onLoadFinished }));
  await until(() => form.mock.calls.length && picker.mock.calls.length);
});

test('loads the names of interpreters by their ids', async () => {
  expect(await TranslatorService.getTranslatorsByIds('201,202')).toEqual([
    { id: 201, name: 'Samira Haddad' },
    { id: 202, name: 'Yusuf Warsame' },
  ]);
});

test('loads the fields of the application form for interpreters', async () => {
  const { candidate_fields } = await TranslatorService.dynamicFields();
  expect(candidate_fields[0]).toMatchObject({ id: 1, is_required: true });
});

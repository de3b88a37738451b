/*
 * Checks the app info and accessibility screens against a real store and recorded requests. The
 * language tests go through the picker and read the result from the store or from the query of the
 * news request. The text size tests change the shared `Config` to choose a brand before they
 * render.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { setUpSession } from '@/store/testing/session';
import { Accessibility, AppInfo } from './AppInfo';

const session = setUpSession();
const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));
/**
 * Sets the language directly in the store, wrapped in `act` so that mounted components settle
 * before the test goes on.
 */
const setLanguage = (payload: string) =>
  act(() => session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload }));
const state = () => session.store.getState();

beforeEach(() => setLanguage('en'));
// `Config` is one object shared by all tests here, so a brand or tenancy set in one test would
// leak into the next without this.
afterEach(() => void Object.assign(Config, { ENV: 'QMAPP', MULTI_TENANCY: 'true' }));

test('changes the language, and reloads the news in the new language', async () => {
  await render(<AppInfo />, session.store);
  await press('Select language, English');
  await fireEvent.press(screen.getByRole('radio', { name: 'Norsk' }));
  await press('Done');
  screen.getByRole('button', { name: 'Velg språk, Norsk' });
  // A function, because the news request is only sent some time after "Done": each poll must read
  // the requests again.
  const languages = () =>
    session.requests('/core/blog?').map(({ query }) => query['filter[locale]']);
  await waitUntil(() => languages().includes('nor'));
});

test("selects no language if the current one isn't offered", async () => {
  // With this setting the picker offers two languages and Danish is not among them, so no radio
  // button may be checked.
  Config.MULTI_TENANCY = 'false';
  await setLanguage('da');
  await render(<AppInfo />, session.store);
  await press('Vælg sprog');
  expect(screen.getAllByRole('radio')).toHaveLength(2);
  expect(screen.queryByRole('radio', { checked: true })).toBeNull();
  // The button is found by its position, as the last one on the screen. Pressing it without a
  // choice must leave 'da' in the store.
  await fireEvent.press(screen.getAllByRole('button').at(-1)!);
  expect(state().user.language).toBe('da');
});

test.each([
  ['AppInfo', 'QMAPP', AppInfo],
  ['Accessibility', 'ZEBAPP', Accessibility],
])(
  'changes the text size with the slider in the scene "%s" (brand %s)',
  async (_name, brand, Screen) => {
    Config.ENV = brand;
    await render(<Screen />, session.store);
    // Fires the release of the slider and not a move, because only the release saves the size.
    await fireEvent(screen.getByLabelText(/^Text s/), 'slidingComplete', 5);
    expect(state().app.fontClass).toBe(5);
  },
);

test('hides the text size in the app info of ZEBAPP, whose profile offers it', async () => {
  Config.ENV = 'ZEBAPP';
  await render(<AppInfo />, session.store);
  expect(screen.queryByLabelText(/^Text s/)).toBeNull();
});

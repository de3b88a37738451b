/*
 * Tests the language, text size and password settings by operating the rendered screens against a
 * store and a test server. Results are read from the store, the recorded requests, the server's
 * data and the stack of scenes. The password tests replace the navigation and the alerts, so that
 * leaving the screen and answering a question can be triggered from the test.
 */
import { NavigationContext } from '@react-navigation/native';
import { act, fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { app } from '@/core/testing/app';
import * as alerts from '@/platform/alert';
import { setUpSession } from '@/store/testing/session';
import { Accessibility, AppInfo } from './AppInfo';
import { ChangePassword } from './ChangePassword';

const session = setUpSession();
const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));
const setLanguage = (payload: string) =>
  act(() => session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload }));
/**
 * Reads the store at each call, so that a check after an action sees the new values.
 */
const state = () => session.store.getState();

// The tests find controls by their English labels, so each one has to start in English.
beforeEach(() => setLanguage('en'));
afterEach(() => void Object.assign(Config, { ENV: 'QMAPP', MULTI_TENANCY: 'true' }));

// The button's own label turns Norwegian with the choice, which `getByRole` proves by throwing if
// it finds none. The news is awaited separately, as its request uses the locale "nor".
test('changes the language, and reloads the news in it', async () => {
  await render(<AppInfo />, session.store);
  await press('Select language, English');
  await fireEvent.press(screen.getByRole('radio', { name: 'Norsk' }));
  await press('Done');
  screen.getByRole('button', { name: 'Velg språk, Norsk' });
  const languages = () =>
    session.requests('/core/blog?').map(({ query }) => query['filter[locale]']);
  await waitUntil(() => languages().includes('nor'));
});

// Without multi-tenancy two languages are offered, and Danish isn't one of them. No option may
// appear checked, and pressing the last button must leave the language at "da".
test("selects no language if the current one isn't offered", async () => {
  Config.MULTI_TENANCY = 'false';
  await setLanguage('da');
  await render(<AppInfo />, session.store);
  await press('Vælg sprog');
  expect(screen.getAllByRole('radio')).toHaveLength(2);
  expect(screen.queryByRole('radio', { checked: true })).toBeNull();
  await fireEvent.press(screen.getAllByRole('button').at(-1)!);
  expect(state().user.language).toBe('da');
});

test.each([
  ['AppInfo', 'QMAPP', AppInfo],
  ['Accessibility', 'ZEBAPP', Accessibility],
])('%s changes the text size (%s)', async (_name, brand, Screen) => {
  Config.ENV = brand;
  await render(<Screen />, session.store);
  // Sends the value that the slider reports when the user lets go.
  await fireEvent(screen.getByLabelText(/^Text s/), 'slidingComplete', 5);
  expect(state().app.fontClass).toBe(5);
});

test('AppInfo has no text size if the profile has its own entry for it (ZEBAPP)', async () => {
  Config.ENV = 'ZEBAPP';
  await render(<AppInfo />, session.store);
  expect(screen.queryByLabelText(/^Text s/)).toBeNull();
});

describe('ChangePassword', () => {
  // Collects the texts of the alerts in order, including messages that ask nothing.
  const questions: string[] = [];
  const typed = () =>
    ['Current password', 'New password', 'Confirm password'].map(
      (label) => screen.getByLabelText(label).props.value,
    );
  const type = async (...texts: string[]) => {
    for (const [index, label] of ['Current', 'New', 'Confirm'].entries())
      await fireEvent.changeText(screen.getByLabelText(`${label} password`), texts[index]);
  };
  // Holds the screen's blur listeners. Calling them simulates that the screen loses focus, without
  // a real navigator.
  const blur: (() => void)[] = [];
  const navigation = {
    isFocused: () => true,
    addListener: (event: string, listener: () => void) => {
      if (event === 'blur') blur.push(listener);
      return () => {};
    },
  };

  beforeEach(async () => {
    // The arrays are emptied in place, because the mocks keep referring to the same ones.
    questions.length = 0;
    blur.length = 0;
    // Presses the last button of each alert at once, so the question about changing the password
    // counts as confirmed.
    jest.spyOn(alerts, 'showAlert').mockImplementation((_title, text, buttons) => {
      questions.push(text);
      buttons?.at(-1)?.onPress?.();
    });
    // Puts the screen on the stack, so that a test can see it being closed after a successful
    // save.
    app.scenes.push({ key: 'changePassword' });
    await render(
      <NavigationContext value={navigation as never}>
        <ChangePassword />
      </NavigationContext>,
      session.store,
    );
  });

  // An empty confirmation shows one error in the form and asks nothing. With "n" and "n " the
  // question comes first and the mismatch is reported after it: the trailing space counts as a
  // difference. Neither attempt sends a request, and the typed texts stay.
  test('submits only if both new passwords match', async () => {
    await type('interpret', 'n', '');
    await press('Save');
    expect([screen.getAllByRole('alert').length, questions]).toEqual([1, []]);
    await type('interpret', 'n', 'n ');
    await press('Save');
    expect(questions).toEqual([
      'Are you sure you want to change your password?',
      'Password and confirm password do not match',
    ]);
    expect(typed()).toEqual(['interpret', 'n', 'n ']);
    expect(session.server.requests('PUT')).toEqual([]);

    await type('interpret', 'new', 'new');
    await press('Save');
    // An empty stack means that the save has succeeded and the screen has closed.
    await waitUntil(() => !app.scenes.length);
    expect(session.server.data.people.find(({ id }) => id === 201)!.password).toBe('new');
    expect(typed()).toEqual(['', '', '']);
  });

  // The error message is a second scene on top of the form, so it blurs the form although the user
  // hasn't left it. The fields must survive that blur.
  test('keeps the passwords under an error message, and clears them when the user leaves', async () => {
    await type('a guess', 'new', 'new');
    await press('Save');
    await waitUntil(() => app.scenes.length === 2);
    expect(app.scenes.at(-1)!.params!.label).toBe('Your current password is wrong.');
    await act(() => blur.forEach((listener) => listener()));
    expect(typed()).toEqual(['a guess', 'new', 'new']);

    // Replaces both the form and the message with another scene. Now the same blur event means
    // that the user has left, and the fields are cleared.
    app.scenes.splice(0, 2, { key: 'subProfile' });
    await act(() => blur.forEach((listener) => listener()));
    expect(typed()).toEqual(['', '', '']);
  });
});

import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import * as locale from '@/platform/locale';
import { setUpSession, until } from '@/store/testing/session';
import { Login } from './Login';

const session = setUpSession();
const language = () => session.store.getState().user.language;
const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));

test.each([
  ['a sign-in', 'interpret'],
  ['a failed sign-in', 'wrong'],
])('keeps the chosen language English on a Swedish device after %s', async (_what, password) => {
  jest.spyOn(locale, 'deviceLocale').mockReturnValue('sv-SE');
  await act(() => session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'sv' }));
  await render(<Login />, session.store);
  await press(/^Välj språk/);
  await fireEvent.press(screen.getByRole('radio', { name: 'English' }));
  await press('Klar');
  await screen.unmount();

  await render(<Login />, session.store);
  await fireEvent.changeText(screen.getByLabelText('Username / Email'), 'samira@example.com');
  await fireEvent.changeText(screen.getByLabelText('Password'), password);
  await press('Log in');
  await act(() =>
    until(() => session.requestLines('token').length && !session.store.getState().auth.loading),
  );
  expect(language()).toBe('en');
});

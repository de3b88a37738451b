/*
 * Runs the form for another account from the filled-in user name to unmounting, and checks the
 * recorded store actions.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { AddAccount } from './AddAccount';
import { dispatch, recordActions } from './testing/recordActions';

const dispatched = recordActions();
const types = () => dispatched.map(({ type }) => type);

const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));
const accounts = [
  { id: 1, name: 'Karin', type: '2', username: '', email: 'karin@example.com' },
  { id: 2, name: 'Samira', type: '3', username: 'samira', email: 'samira@example.com' },
];

// The user name comes from the `email` prop, so only the password is typed.
test('signs in to another account, and resets the sign-in when the form closes', async () => {
  await act(() => dispatch({ type: 'USER_SET_ALL_USERS', payload: accounts }));
  await render(<AddAccount email="samira" />);
  await fireEvent.changeText(screen.getByLabelText('Password'), 'interpret');
  await press('Log in');
  expect(dispatched).toContainEqual({
    type: 'USER_ADD_USER',
    payload: { email: 'samira', password: 'interpret' },
  });
  // Adding an account must not start the app's sign-in state afresh.
  expect(types()).not.toContain('AUTH_ON_INIT');
  // Unmounting runs the effect's cleanup, whose reset must be the last action.
  await screen.unmount();
  expect(types().at(-1)).toBe('AUTH_RESET_STATES');
});

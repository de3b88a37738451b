import { act, fireEvent, screen } from '@testing-library/react-native';
import { mockNavigator } from '@/components/testing/mockNavigator';
import { render } from '@/components/testing/render';
import { get } from '@/i18n';
import { ResetPassword } from './ResetPassword';
import { dispatch, recordActions } from './testing/recordActions';

const dispatched = recordActions();
const types = () => dispatched.map(({ type }) => type);

const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));

test('rejects two different passwords, and keeps them in the form', async () => {
  const { callParams } = mockNavigator('resetpassword');
  await render(<ResetPassword token="abc" />);
  await fireEvent.changeText(screen.getByLabelText('Email'), 'karin@example.com ');
  await fireEvent.changeText(screen.getByLabelText('Password'), 'Secret');
  await fireEvent.changeText(screen.getByLabelText('Confirm password'), 'secret');
  await press('Reset password');
  expect(callParams).toEqual([
    expect.objectContaining({
      notificationType: 'warning',
      label: get('ERROR_PASSWORD_CONFIRMATION'),
    }),
  ]);
  expect(types()).toEqual([]);

  await fireEvent.changeText(screen.getByLabelText('Confirm password'), 'Secret');
  await press('Reset password');
  const payload = {
    email: 'karin@example.com',
    token: 'abc',
    password: 'Secret',
    password_confirmation: 'Secret',
  };
  expect(dispatched).toEqual([{ type: 'AUTH_RESET_PASSWORD', payload }]);
});

test('sends the new password only once, because the link works only once', async () => {
  await render(<ResetPassword token="abc" />);
  await fireEvent.changeText(screen.getByLabelText('Email'), 'karin@example.com');
  for (const label of ['Password', 'Confirm password'])
    await fireEvent.changeText(screen.getByLabelText(label), 'Secret');
  await press('Reset password');
  await act(() => dispatch({ type: 'AUTH_SET_LOADING', value: true }));
  await fireEvent(screen.getByLabelText('Confirm password'), 'submitEditing');
  await act(() => dispatch({ type: 'AUTH_RESET_STATES' }));
  expect(dispatched).toHaveLength(1);
});

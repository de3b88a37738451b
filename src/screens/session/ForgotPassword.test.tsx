/*
 * Submits the form with an invalid and then a valid address, and compares the recorded actions
 * after each attempt.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { get } from '@/i18n';
import { ForgotPassword } from './ForgotPassword';
import { recordActions } from './testing/recordActions';

const dispatched = recordActions();
const types = () => dispatched.map(({ type }) => type);

const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));

test('requests a new password only for a valid e-mail address', async () => {
  await render(<ForgotPassword />);
  // This address lacks a top-level domain, so pressing the button must dispatch nothing.
  await fireEvent.changeText(screen.getByLabelText('Email'), 'karin@example');
  await press(get('SUBMIT_FORGOT_PASSWORD'));
  expect(types()).toEqual([]);
  // The space at the end must be gone from the dispatched address.
  await fireEvent.changeText(screen.getByLabelText('Email'), 'karin@example.com ');
  await press(get('SUBMIT_FORGOT_PASSWORD'));
  expect(dispatched).toEqual([{ type: 'AUTH_FORGOT_PASSWORD', email: 'karin@example.com' }]);
});

import { Alert, AppState } from 'react-native';
import { cancelOpenAlerts, showAlert } from './alert';

const shown = jest.spyOn(Alert, 'alert').mockImplementation();

test('shows a dialog that was opened in the background when the app returns to the foreground', () => {
  const listen = jest.spyOn(AppState, 'addEventListener');
  AppState.currentState = 'background';
  showAlert('The booking has expired', '');
  expect(shown).not.toHaveBeenCalled();
  AppState.currentState = 'active';
  listen.mock.lastCall![1]('active');
  expect(shown).toHaveBeenCalledTimes(1);
});

test.each([
  ['Android dismisses the dialog', () => shown.mock.lastCall![3]!.onDismiss!()],
  ['all open questions are cancelled', cancelOpenAlerts],
])('runs only the action of the cancel button when %s', (_, dismiss) => {
  const answers: string[] = [];
  const button = (text: string) => ({ text, onPress: () => void answers.push(text) });
  showAlert('Cancel the booking?', '', [{ ...button('No'), style: 'cancel' }, button('Yes')]);
  dismiss();
  const [, yes] = shown.mock.lastCall![2]!;
  yes.onPress!();
  expect(answers).toEqual(['No']);
});

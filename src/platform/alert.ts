import { Alert, AppState } from 'react-native';

import { onReturn } from './appInFront';

export interface AlertButton {
  text: string;
  style?: 'default' | 'cancel' | 'destructive';
  onPress?: () => void;
}

let tellOfAnswer = () => {};

/** Whoever listens keeps the second tap of a double one from what lay under the dialog. */
export const onAnswer = (hear: () => void) => {
  tellOfAnswer = hear;
};

/** The system's own dialog: it stands over everything until one of its buttons is pressed. */
export function showAlert(
  title: string,
  message: string,
  buttons: AlertButton[] = [{ text: 'OK' }],
  /** Android shows one at a time: the next takes this one away, which says the same as its cancel button. */
  onReplaced = buttons.find(({ style }) => style === 'cancel')?.onPress,
): void {
  const answers = buttons.map((button) => ({
    ...button,
    onPress() {
      tellOfAnswer();
      button.onPress?.();
    },
  }));
  // Android has room for three: a fourth, the way out, is a tap beside the dialog.
  const options = { cancelable: buttons.length > 3, onDismiss: onReplaced };
  const show = () => Alert.alert(title, message, answers, options);
  // Both systems lose a dialog that comes while the app is behind others.
  if (AppState.currentState !== 'background') return show();
  const stop = onReturn(() => {
    stop();
    show();
  });
}

import { Alert, AppState } from 'react-native';

import { onForeground } from './appState';

export interface AlertButton {
  text: string;
  style?: 'default' | 'cancel' | 'destructive';
  onPress?: () => void;
}

let tellOfAnswer = () => {};

/** Whoever listens keeps the second tap of a double one from what lay under the dialog. */
export const onAlertPress = (hear: () => void) => {
  tellOfAnswer = hear;
};

/** How each question that is open is left without an answer. */
const open = new Set<() => void>();

/** Who was asked is gone: nobody else answers for them. */
export const cancelOpenAlerts = () => {
  for (const leave of open) leave();
};

/** The system's own dialog: it stands over everything until one of its buttons is pressed. */
export function showAlert(
  title: string,
  message: string,
  buttons: AlertButton[] = [{ text: 'OK' }],
  /** Android shows one at a time: the next takes this one away, which says the same as its cancel button. */
  onLeft?: () => void,
): void {
  const cancel = buttons.find(({ style }) => style === 'cancel');
  // No app can close it. What is pressed there after it was left does nothing.
  let isOver = false;
  const end = (answer?: () => void) => {
    open.delete(leave);
    if (isOver) return;
    isOver = true;
    answer?.();
  };
  const leave = () => end(onLeft ?? cancel?.onPress);
  if (onLeft || buttons.length > 1) open.add(leave);
  const answers = buttons.map((button) => ({
    ...button,
    onPress() {
      tellOfAnswer();
      end(button.onPress);
    },
  }));
  // Android has room for three: a fourth, the way out, is a tap beside the dialog.
  const options = { cancelable: buttons.length > 3, onDismiss: leave };
  const show = () => {
    if (!isOver) Alert.alert(title, message, answers, options);
  };
  // Both systems lose a dialog that comes while the app is behind others.
  if (AppState.currentState !== 'background') return show();
  const stop = onForeground(() => {
    stop();
    show();
  });
}

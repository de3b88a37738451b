import { Alert, AppState } from 'react-native';

import { onForeground } from './appState';

export interface AlertButton {
  text: string;
  style?: 'default' | 'cancel' | 'destructive';
  onPress?: () => void;
}

let notifyPress = () => {};

/**
 * Registers a listener for presses in dialogs. It protects the view under a dialog from the second
 * press of a double tap.
 */
export const onAlertPress = (listener: () => void) => {
  notifyPress = listener;
};

/**
 * Sets the factor by which dialogs enlarge their texts. Only used on the web: iOS and Android apply
 * the text size of the system.
 */
export const setAlertTextScale = (_getScale: () => number) => {};

const openQuestions = new Set<() => void>();

/** Dismisses all open dialogs, for example because the user who was asked has signed out. */
export const cancelOpenAlerts = () => {
  for (const dismiss of openQuestions) dismiss();
};

/** Shows a dialog of the system, in which the user has to choose a button. */
export function showAlert(
  title: string,
  message: string,
  buttons: AlertButton[] = [{ text: 'OK' }],
  /**
   * Called if the dialog closes without an answer. By default, this runs the action of the cancel
   * button. Android shows only one dialog at a time, so the next one closes this one.
   */
  onDismissed?: () => void,
): void {
  const cancel = buttons.find(({ style }) => style === 'cancel');
  // The app can't close a dialog of the system: after `cancelOpenAlerts`, its buttons do nothing.
  let isClosed = false;
  const close = (action?: () => void) => {
    openQuestions.delete(dismiss);
    if (isClosed) return;
    isClosed = true;
    action?.();
  };
  const dismiss = () => close(onDismissed ?? cancel?.onPress);
  if (onDismissed || buttons.length > 1) openQuestions.add(dismiss);
  const alertButtons = buttons.map((button) => ({
    ...button,
    onPress() {
      notifyPress();
      close(button.onPress);
    },
  }));
  // Android shows at most three buttons, and drops the fourth, usually "Cancel": let the user
  // cancel with a tap outside of the dialog.
  const options = { cancelable: buttons.length > 3, onDismiss: dismiss };
  const show = () => {
    if (!isClosed) Alert.alert(title, message, alertButtons, options);
  };
  // Wait until the app is in the foreground: in the background, iOS and Android show no dialogs.
  if (AppState.currentState !== 'background') return show();
  const unsubscribe = onForeground(() => {
    unsubscribe();
    show();
  });
}

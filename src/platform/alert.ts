import { Alert } from 'react-native';

export interface AlertButton {
  text: string;
  style?: 'default' | 'cancel' | 'destructive';
  onPress?: () => void;
}

/** The system's own dialog: it stands over everything until one of its buttons is pressed. */
export function showAlert(
  title: string,
  message: string,
  buttons: AlertButton[] = [{ text: 'OK' }],
  /** Android shows one at a time: the next takes this one away unanswered. */
  onReplaced?: () => void,
): void {
  // Android has room for three: a fourth, the way out, is a tap beside the dialog.
  Alert.alert(title, message, buttons, { cancelable: buttons.length > 3, onDismiss: onReplaced });
}

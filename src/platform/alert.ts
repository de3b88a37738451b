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
  Alert.alert(title, message, buttons, { onDismiss: onReplaced });
}

import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';

type Options = {
  title?: string;
  yes?: string;
  no?: string;
  /** Shows the "yes" button in red, for actions that can't be undone. */
  isDestructive?: boolean;
  onNo?: () => void;
};

export const askFirst = (
  question: string,
  onYes: () => void,
  { title = get('APP_NAME'), yes = get('YES'), no = get('NO'), isDestructive, onNo }: Options = {},
) =>
  showAlert(title, question, [
    { text: no, style: 'cancel', onPress: onNo },
    { text: yes, onPress: onYes, ...(isDestructive && { style: 'destructive' }) },
  ]);

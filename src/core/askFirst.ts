import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';

type Words = {
  title?: string;
  yes?: string;
  no?: string;
  /** Its "yes" is red: what it does can't be undone. */
  isDestructive?: boolean;
};

/** Does something only once the user has agreed to it. */
export const askFirst = (
  question: string,
  onYes: () => void,
  { title = get('APP_NAME'), yes = get('YES'), no = get('NO'), isDestructive }: Words = {},
) =>
  showAlert(title, question, [
    { text: no, style: 'cancel' },
    { text: yes, onPress: onYes, ...(isDestructive && { style: 'destructive' }) },
  ]);

import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';

export const askToDelete = (onYes: () => void) =>
  showAlert(get('APP_NAME'), get('CONFIRM_DELETE'), [
    { text: get('NO'), style: 'cancel' },
    { text: get('YES'), style: 'destructive', onPress: onYes },
  ]);

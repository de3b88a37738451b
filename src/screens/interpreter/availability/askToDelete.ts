import { askFirst } from '@/core/askFirst';
import { get } from '@/i18n';

export const askToDelete = (onYes: () => void) =>
  askFirst(get('CONFIRM_DELETE'), onYes, { isDestructive: true });

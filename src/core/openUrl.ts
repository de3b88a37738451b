import { get } from '@/i18n';
import { openLink } from '@/platform/links';
import { showToast } from './toast';

/**
 * Opens a URL with the app that the device has for it, or shows an error message if there is none.
 */
export const openUrl = (url: string) =>
  void openLink(url).catch(() => showToast(get('SOMETHING_WENT_WRONG')));

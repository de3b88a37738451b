import { get } from '@/i18n';
import { openLink } from '@/platform/links';
import { showToast } from './toast';

/** Opens an address in whatever the device has for it, and says so when that is nothing. */
export const openUrl = (address: string) =>
  void openLink(address).catch(() => showToast(get('SOMETHING_WENT_WRONG')));

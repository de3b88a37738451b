import { get } from '@/i18n';
import { packageName, platform } from '@/platform/device';
import { openLink } from '@/platform/links';
import { Config } from './config';
import { showToast } from './toast';

/** Opens a URL in the app that handles it, or shows an error message if there is none. */
export const openUrl = (url: string) =>
  void openLink(url).catch(() => showToast(get('SOMETHING_WENT_WRONG')));

/** Opens the app's page in the App Store or on Google Play. */
export const openApp = () =>
  openUrl(
    platform === 'ios'
      ? `https://apps.apple.com/app/id${Config.APPLE_STORE_ID}`
      : `https://play.google.com/store/apps/details?id=${packageName()}`,
  );

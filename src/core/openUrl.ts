/*
 * Opens links and shows a message if that fails. Callers get no promise, so they can neither wait
 * for the result nor handle the error.
 */
import { get } from '@/i18n';
import { packageName, platform } from '@/platform/device';
import { openLink } from '@/platform/links';
import { Config } from './config';
import { showToast } from './toast';

export const openUrl = (url: string) =>
  void openLink(url).catch(() => showToast(get('SOMETHING_WENT_WRONG')));

/**
 * Opens the store page of this app.
 */
export const openApp = () =>
  openUrl(
    platform === 'ios'
      ? `https://apps.apple.com/app/id${Config.APPLE_STORE_ID}`
      : `https://play.google.com/store/apps/details?id=${packageName()}`,
  );

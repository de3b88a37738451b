import { packageName, platform } from '@/platform/device';
import { openLink } from '@/platform/links';
import { Config, type Settings } from '../config';

/** Whether a switch of the edition is on. */
export const getInfo = (key?: keyof Settings) => !!key && Config[key] === 'true';

/** Opens the running edition's page in the store, where its newest version is. */
export const openApp = () =>
  openLink(
    platform === 'ios'
      ? `https://apps.apple.com/app/id${Config.APPLE_STORE_ID}`
      : `https://play.google.com/store/apps/details?id=${packageName()}`,
  );

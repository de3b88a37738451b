import { compareVersions, convertVersion2Int } from '@/core/appVersions';
import { Config } from '@/core/config';
import { HttpClient } from '@/core/http/httpClient';
import { parsed } from '@/core/http/serviceError';
import { openApp } from '@/core/openUrl';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { appVersion } from '@/platform/device';
import { publishedVersion } from '@/platform/storeVersion';
import { withTimeout } from '../kit';

export type AppVersions = {
  appStoreVersion: number | '';
  deviceAppVersion: number | '';
  /**
   * How much newer the version in the app store is: 0 for the same version, 1 for one patch, more
   * for larger updates.
   */
  difference: number;
};

const unknownVersions: AppVersions = { appStoreVersion: '', deviceAppVersion: '', difference: 0 };

export const AppVersionService = {
  checkUnderMaintenance: parsed(HttpClient.checkServerStatus),

  async updateApp(): Promise<AppVersions> {
    if (!(await HttpClient.checkNetworkStatus())) return unknownVersions;
    const published = await publishedVersion({
      appleStoreId: Config.APPLE_STORE_ID ?? '',
      country: Config.APPLE_COUNTRY_ORIGIN || 'se',
    });
    const running = appVersion();
    const appStoreVersion = convertVersion2Int(published);
    const deviceAppVersion = convertVersion2Int(running);
    if (!published || !running || !appStoreVersion || !deviceAppVersion) return unknownVersions;
    return { appStoreVersion, deviceAppVersion, difference: compareVersions(published, running) };
  },
};

const MAX_DIFFERENCE = 2;

/** If the version check takes longer, continue without it: the user is waiting. */
const TIMEOUT_MS = 3000;

/** Whether the app is too old to order or accept bookings that start in more than three days. */
export async function isTooOld(): Promise<boolean> {
  const versions = await withTimeout(TIMEOUT_MS, AppVersionService.updateApp());
  return !!versions && versions.difference > MAX_DIFFERENCE;
}

export const askToUpdate = ({ isOptional = false } = {}) =>
  showAlert(get('APP_NAME'), get('NEW_APP_VERSION'), [
    ...(isOptional ? [{ text: get('IGNORE'), style: 'cancel' as const }] : []),
    { text: get('UPDATE'), onPress: openApp },
  ]);

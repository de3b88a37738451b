import { openApp } from '@/core/appHelpers';
import { Config } from '@/core/config';
import { HttpClient } from '@/core/http/httpClient';
import { parsedError } from '@/core/http/serviceError';
import { compareVersions, convertVersion2Int } from '@/core/sharedHelpers';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { appVersion } from '@/platform/device';
import { publishedVersion } from '@/platform/storeVersion';
import { withTimeout } from '../kit';

export type AppVersions = {
  appStoreVersion: number | '';
  deviceAppVersion: number | '';
  /** Above 0 when the store has a newer version; above 1 when it is more than the smallest step. */
  difference: number;
};

const unknown: AppVersions = { appStoreVersion: '', deviceAppVersion: '', difference: 0 };

export const AppVersionService = {
  checkUnderMaintenance: () =>
    HttpClient.checkServerStatus().catch((failure) => {
      throw parsedError(failure);
    }),

  async updateApp(): Promise<AppVersions> {
    if (!(await HttpClient.checkNetworkStatus())) return unknown;
    const published = await publishedVersion({
      appleStoreId: Config.APPLE_STORE_ID ?? '',
      country: Config.APPLE_COUNTRY_ORIGIN || 'se',
    });
    const running = appVersion();
    const appStoreVersion = convertVersion2Int(published);
    const deviceAppVersion = convertVersion2Int(running);
    if (!published || !running || !appStoreVersion || !deviceAppVersion) return unknown;
    return { appStoreVersion, deviceAppVersion, difference: compareVersions(published, running) };
  },
};

/** How far the store may be ahead of an app that still books and accepts what lies far ahead. */
const TOLERATED = 2;

/** Milliseconds that an app store gets to name its version: no booking waits for it any longer. */
const TIMEOUT_MS = 3000;

/** Whether the app is known to be too old for a booking that is more than three days away. */
export async function isTooOld(): Promise<boolean> {
  const found = await withTimeout(TIMEOUT_MS, AppVersionService.updateApp());
  return !!found && found.difference > TOLERATED;
}

/** Leads to the newer app. Who may go on with the old one can also pass it over. */
export const askToUpdate = (isOptional = false) =>
  showAlert(get('APP_NAME'), get('NEW_APP_VERSION'), [
    ...(isOptional ? [{ text: get('IGNORE'), style: 'cancel' as const }] : []),
    { text: get('UPDATE'), onPress: openApp },
  ]);

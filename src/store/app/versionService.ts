import { Config } from '@/core/config';
import { HttpClient } from '@/core/http/httpClient';
import { parsedError } from '@/core/http/serviceError';
import { compareVersions, convertVersion2Int } from '@/core/versions';
import { appVersion } from '@/platform/device';
import { publishedVersion } from '@/platform/storeVersion';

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

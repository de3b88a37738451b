import { Platform } from 'react-native';

import { packageName } from './device';

export interface StoreListing {
  appleStoreId: string;
  /** The App Store's country, such as "se". */
  country: string;
}

async function appStoreVersion({ appleStoreId, country }: StoreListing) {
  const query = new URLSearchParams({ id: appleStoreId, country });
  const response = await fetch(`https://itunes.apple.com/lookup?${query}`);
  const { results } = (await response.json()) as { results?: { version?: string }[] };
  return results?.[0]?.version;
}

/** Google Play has no API for the version, but the app's page contains it. */
async function playStoreVersion() {
  const query = new URLSearchParams({ id: packageName(), hl: 'en' });
  const page = await fetch(`https://play.google.com/store/apps/details?${query}`);
  return /\[\[\["(\d+(?:\.\d+)*)"\]\]/.exec(await page.text())?.[1];
}

/** The latest version of the app in the device's app store. Undefined if it can't be found. */
export function publishedVersion(listing: StoreListing): Promise<string | undefined> {
  return Platform.OS === 'ios' ? appStoreVersion(listing) : playStoreVersion();
}

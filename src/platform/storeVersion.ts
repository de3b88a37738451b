import { Platform } from 'react-native';

import { packageName } from './device';

export interface StoreListing {
  /** The app's id in the App Store. */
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

/** The Play store has no service to ask; its page carries the version in its data. */
async function playStoreVersion() {
  const query = new URLSearchParams({ id: packageName(), hl: 'en' });
  const page = await fetch(`https://play.google.com/store/apps/details?${query}`);
  return /\[\[\["(\d+(?:\.\d+)*)"\]\]/.exec(await page.text())?.[1];
}

/** The version that the device's app store offers; undefined when the store doesn't say. */
export function publishedVersion(listing: StoreListing): Promise<string | undefined> {
  return Platform.OS === 'ios' ? appStoreVersion(listing) : playStoreVersion();
}

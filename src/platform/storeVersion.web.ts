import type { StoreListing } from './storeVersion';

/** The web app isn't in any app store. */
export async function publishedVersion(_listing: StoreListing): Promise<string | undefined> {
  return undefined;
}

import type { StoreListing } from './storeVersion';

/** No store publishes the page. */
export async function publishedVersion(_listing: StoreListing): Promise<string | undefined> {
  return undefined;
}

import { openBrowserAsync } from 'expo-web-browser';

/** Opens a page in the system's browser, over the app. */
export async function openBrowser(url: string): Promise<void> {
  await openBrowserAsync(url);
}

import { openBrowserAsync } from 'expo-web-browser';

/** Opens a URL in a browser window over the app. */
export async function openBrowser(url: string): Promise<void> {
  await openBrowserAsync(url);
}

import { Linking } from 'react-native';

/** The link that started the app. */
export async function launchLink(): Promise<string | null> {
  return (await Linking.getInitialURL()) ?? null;
}

/** Whether the screen that a page begins with is known to be another. A phone opens it at once. */
export const isOpenedByLink = () => false;

/** Hears links that arrive while the app runs; the answer ends it. */
export function onLink(handler: (link: string) => void): () => void {
  const subscription = Linking.addEventListener('url', ({ url }) => handler(url));
  return () => subscription.remove();
}

/** Opens an address in whatever app the system has for it. */
export async function openLink(url: string): Promise<void> {
  await Linking.openURL(url);
}

/** Whether that also works a moment after the press, once something has been asked for. */
export const canOpenWithoutGesture: boolean = true;

/** Opens another app by its scheme; fails where the device has none for it. */
export const openOtherApp = openLink;

/** Opens the app's page in the system's settings. */
export function openSettings(): Promise<void> {
  return Linking.openSettings();
}

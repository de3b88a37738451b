import { Linking } from 'react-native';

/** Returns the link that started the app, or null if the user started it without one. */
export async function launchLink(): Promise<string | null> {
  return (await Linking.getInitialURL()) ?? null;
}

/**
 * Whether the page's URL contains a link, such as to a booking: the app then doesn't start with the
 * login. Only used on the web: native apps receive links later.
 */
export const isOpenedByLink = () => false;

export function onLink(handler: (link: string) => void): () => void {
  const subscription = Linking.addEventListener('url', ({ url }) => handler(url));
  return () => subscription.remove();
}

/** Opens a URL outside of this app: in the browser, or in the app that the system chooses. */
export async function openLink(url: string): Promise<void> {
  await Linking.openURL(url);
}

/**
 * Whether the app can open a link without a press by the user, for example when a response arrives.
 * Browsers block this.
 */
export const canOpenWithoutGesture: boolean = true;

/** Opens another app by its URL scheme. Fails if it isn't installed. */
export const openOtherApp = openLink;

export function openSettings(): Promise<void> {
  return Linking.openSettings();
}

import { openAppUrl } from './leavePage';

/** The paths of links into the app. */
const PATHS = /\/(login-as|register|password\/reset|public\/[\w-]+)(?=[/?]|$)/;

/**
 * The link in the page's URL: in its path, or in its hash if the web server only supports a single
 * path.
 */
export function linkIn({ origin, pathname, search, hash }: Location | URL): string | null {
  for (const text of [hash.slice(1), pathname + search]) {
    const start = text.search(PATHS);
    if (start < 0) continue;
    const path = text.slice(start);
    return path.startsWith('/login-as') ? `vtapp:/${path}` : origin + path;
  }
  return null;
}

/**
 * Returns the link and removes it from the URL. Otherwise a reload would open it again, and its
 * token would stay visible.
 */
function takeLink(): string | null {
  const { history, location } = window;
  const link = linkIn(location);
  if (link) history.replaceState(history.state, '', location.pathname.split(PATHS)[0] || '/');
  return link;
}

export const isOpenedByLink = () => linkIn(window.location) !== null;

export async function launchLink(): Promise<string | null> {
  return takeLink();
}

export function onLink(handler: (link: string) => void): () => void {
  const onHashChange = () => {
    const link = takeLink();
    if (link) handler(link);
  };
  window.addEventListener('hashchange', onHashChange);
  return () => window.removeEventListener('hashchange', onHashChange);
}

/** Opens a URL in a new tab. Phone numbers and e-mail addresses open in the system's apps. */
export async function openLink(url: string): Promise<void> {
  const { protocol, href } = new URL(url, window.location.href);
  if (/^https?:$/.test(protocol)) window.open(href, '_blank', 'noopener');
  // Don't open `javascript:` URLs: their code would run with access to the app.
  else if (protocol === 'javascript:') throw new Error('This link can not be opened');
  else openAppUrl(href);
}

/** Browsers block tabs that open without a user gesture. */
export const canOpenWithoutGesture = false;

/**
 * Always fails: browsers can't check whether an app is installed, and some replace the page by an
 * error if they open the URL of a missing app.
 */
export const openOtherApp: typeof openLink = () =>
  Promise.reject(new Error('A page can not tell whether an app is there'));

export function openSettings(): Promise<void> {
  return Promise.reject(new Error('A page can not open the settings of its browser'));
}

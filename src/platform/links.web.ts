/** The places of the app that a link can name; the page's own address is a link only with one of them. */
const PLACES = /\/(login-as|register|password\/reset|public\/[\w-]+)(?=[/?]|$)/;

/** The link in a page's address: behind its path, or behind "#" where the server knows one page only. */
export function linkIn({ origin, pathname, search, hash }: Location | URL): string | null {
  for (const text of [hash.slice(1), pathname + search]) {
    const start = text.search(PLACES);
    if (start < 0) continue;
    const place = text.slice(start);
    return place.startsWith('/login-as') ? `vtapp:/${place}` : origin + place;
  }
  return null;
}

/** In a wide window the app stands in a frame of its own page, which has the address that people see. */
const outerPage = (): Window => (window.frameElement ? window.parent : window);

/** Takes the link out of the address: a reload must not follow it again, nor its token stay there. */
function takeLink(): string | null {
  const link = linkIn(outerPage().location);
  if (link)
    for (const { history, location } of new Set([outerPage(), window]))
      history.replaceState(history.state, '', location.pathname.split(PLACES)[0] || '/');
  return link;
}

export const isOpenedByLink = () => linkIn(outerPage().location) !== null;

export async function launchLink(): Promise<string | null> {
  return takeLink();
}

export function onLink(handler: (link: string) => void): () => void {
  const hear = () => {
    const link = takeLink();
    if (link) handler(link);
  };
  const page = outerPage();
  page.addEventListener('hashchange', hear);
  return () => page.removeEventListener('hashchange', hear);
}

/** Opens an address in a tab of its own; phone numbers and mail go to the system's apps. */
export async function openLink(url: string): Promise<void> {
  const { protocol, href } = new URL(url, window.location.href);
  if (/^https?:$/.test(protocol)) window.open(href, '_blank', 'noopener');
  // Such an address would run as this app.
  else if (protocol === 'javascript:') throw new Error('This link can not be opened');
  else window.location.assign(href);
}

/** A browser takes a tab that opens by itself for advertising. */
export const canOpenWithoutGesture = false;

/** A browser doesn't say whether there is such an app, and some leave the page for an error. */
export const openOtherApp: typeof openLink = () =>
  Promise.reject(new Error('A page can not tell whether an app is there'));

export function openSettings(): Promise<void> {
  return Promise.reject(new Error('A page can not open the settings of its browser'));
}

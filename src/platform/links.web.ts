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

export async function launchLink(): Promise<string | null> {
  return linkIn(window.location);
}

export function onLink(handler: (link: string) => void): () => void {
  const hear = () => {
    const link = linkIn(window.location);
    if (link) handler(link);
  };
  window.addEventListener('hashchange', hear);
  return () => window.removeEventListener('hashchange', hear);
}

/** Opens an address in a tab of its own; phone numbers and mail go to the system's apps. */
export async function openLink(url: string): Promise<void> {
  if (/^https?:/i.test(url)) window.open(url, '_blank', 'noopener');
  else window.location.assign(url);
}

export function openSettings(): Promise<void> {
  return Promise.reject(new Error('A page can not open the settings of its browser'));
}

import { Config } from '@/core/config';

/** The room of that name at the public meeting service. */
export const publicRoom = (link: string) => {
  const [path] = link.split('?');
  return `${Config.MEETING_URL ?? ''}${path.slice(path.lastIndexOf('/') + 1)}`;
};

const decoded = (link: string) => {
  try {
    return decodeURI(link);
  } catch {
    return link;
  }
};

/**
 * What a customer typed as a meeting's address, if it leads to a page. Any other scheme would reach
 * into this app or another one.
 */
export function pageAddress(typed: string, { isDecoded = false } = {}): string | undefined {
  const link = typed.trim();
  const hasScheme = /^[a-z][a-z\d+.-]*:(?!\d)/i.test(link);
  if (hasScheme && !/^https?:\/\//i.test(link)) return undefined;
  const address = hasScheme ? link : `https://${link}`;
  return isDecoded ? decoded(address) : address;
}

export const mapAddress = (place: string) =>
  `${Config.MAPS_URL}/maps/search/?api=1&query=${encodeURIComponent(place)}`;

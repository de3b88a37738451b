type Link = { text: string; path: string; query: Record<string, string> };

export function parseLink(text: unknown): Link | undefined {
  if (typeof text !== 'string' || !text) return undefined;
  // In custom links such as "vtapp://login-as/token", "login-as" is part of the path and not a
  // host.
  const [, withoutScheme] = /^[a-z][a-z\d+.-]*:\/\/(.*)$/i.exec(text) ?? [];
  if (withoutScheme === undefined) return undefined;
  const [address, search = ''] = withoutScheme.split('#')[0].split(/\?(.*)/s);
  const path = /^https?:/i.test(text) ? address.replace(/^[^/]*/, '') : address;
  try {
    return {
      text,
      path: `/${decodeURI(path).replace(/^\/+/, '')}`,
      query: Object.fromEntries(new URLSearchParams(search)),
    };
  } catch {
    return undefined;
  }
}

/**
 * The id of the booking in a public link: the parameter `booking_id`, or else a number in the path.
 */
export function bookingIdOf({ path, query }: Link): string | undefined {
  const [, , ...segments] = path.split('/');
  return [query.booking_id, ...segments].find((part) => part && /^\d+$/.test(part));
}

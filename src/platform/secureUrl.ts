/**
 * Whether the connection is protected from others in the network: it uses https, or stays on this
 * device.
 */
export const isSecure = (url: string): boolean =>
  /^(https:\/\/[^/]|http:\/\/(localhost|127\.0\.0\.1|\[::1\])(:\d+)?([/?#]|$))/i.test(url);

/** Whether nobody on the way can read or change what is fetched there: by https, or from this machine. */
export const isSecure = (address: string): boolean =>
  /^(https:\/\/[^/]|http:\/\/(localhost|127\.0\.0\.1|\[::1\])(:\d+)?([/?#]|$))/i.test(address);

/** Google's services for addresses and maps: the key to them, and where something else answers in their place. */
export const googleServices = { key: '', standIn: '' };

/** `standIn` is an address with its closing "/", as of the back-end for development. */
export function startGoogleServices({ key = '', standIn = '' }): void {
  Object.assign(googleServices, { key, standIn });
}

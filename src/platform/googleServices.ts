/**
 * The API key for Google's maps and addresses. In development, requests for addresses go to
 * `devServerUrl` instead, and maps are replaced by a placeholder.
 */
export const googleServices = { key: '', devServerUrl: '' };

/** `devServerUrl` must end with "/". */
export function startGoogleServices({ key = '', devServerUrl = '' }): void {
  Object.assign(googleServices, { key, devServerUrl });
}

/** Runs as a page of the site whose storage it empties. */
const emptyAll = `(async () => {
  localStorage.clear();
  sessionStorage.clear();
  const parts = location.hostname.split('.');
  const domains = ['', ...parts.map((_, place) => '; domain=' + parts.slice(place).join('.'))];
  for (const cookie of document.cookie.split('; '))
    for (const domain of domains)
      document.cookie = cookie.split('=')[0] + '=; max-age=0; path=/' + domain;
  for (const { name } of (await indexedDB.databases?.()) ?? []) indexedDB.deleteDatabase(name);
})()
  .catch(() => {})
  .then(() => ReactNativeWebView.postMessage('emptied'));`;

/** A page that removes what a site has stored in the app, and posts a message when it has. */
export const clearSiteDataPage = (site: string): { html: string; baseUrl: string } | undefined => ({
  html: `<script>${emptyAll}</script>`,
  baseUrl: site,
});

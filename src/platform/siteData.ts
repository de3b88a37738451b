/** A script that deletes all stored data of the website in whose page it runs. */
const deleteAll = `(async () => {
  localStorage.clear();
  sessionStorage.clear();
  const parts = location.hostname.split('.');
  const domains = ['', ...parts.map((_, index) => '; domain=' + parts.slice(index).join('.'))];
  for (const cookie of document.cookie.split('; '))
    for (const domain of domains)
      document.cookie = cookie.split('=')[0] + '=; max-age=0; path=/' + domain;
  for (const { name } of (await indexedDB.databases?.()) ?? []) indexedDB.deleteDatabase(name);
})()
  .catch(() => {})
  .then(() => ReactNativeWebView.postMessage('deleted'));`;

/** A page for a web view that deletes the stored data of a website, and then posts a message. */
export const clearSiteDataPage = (site: string): { html: string; baseUrl: string } | undefined => ({
  html: `<script>${deleteAll}</script>`,
  baseUrl: site,
});

/** Browsers let nobody else near what a site has stored. */
export const clearSiteDataPage = (_site: string) => undefined;

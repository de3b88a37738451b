/** Not possible on the web: browsers don't let the app delete the data of other websites. */
export const clearSiteDataPage = (_site: string) => undefined;

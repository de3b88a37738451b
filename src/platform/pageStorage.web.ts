/** Browsers let nobody else near what a site has stored. */
export const emptyingPage = (_site: string) => undefined;

import { browserStorage } from './browserStorage';

/*
 * `sessionStorage` survives a reload, but not the end of the tab: the next user of a shared
 * computer mustn't find the values.
 */
export const { getItem, setItem, removeItem } = browserStorage(() => sessionStorage);

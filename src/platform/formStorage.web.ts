import { browserStorage } from './browserStorage';

/*
 * What somebody is filling in outlives a reload, but not the tab: who comes next to a shared computer
 * is not to find it.
 */
export const { getItem, setItem, removeItem } = browserStorage(() => sessionStorage);

/*
 * What somebody is filling in outlives a reload, but not the tab: who comes next to a shared computer
 * is not to find it.
 */

export async function getItem(key: string): Promise<string | null> {
  return sessionStorage.getItem(key);
}

export async function setItem(key: string, text: string): Promise<void> {
  sessionStorage.setItem(key, text);
}

export async function removeItem(key: string): Promise<void> {
  sessionStorage.removeItem(key);
}

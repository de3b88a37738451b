import { restartApp } from './updates';

/** How long a page that has lost its connection waits before it asks again. */
const RETRY_DELAY = 2000;

/** Whether the server has got a new release, and may have lost the files of this one. */
async function isReplaced(): Promise<boolean> {
  const page = await (await fetch(window.location.pathname, { cache: 'no-cache' })).text();
  return [...document.scripts].some(({ defer, src }) => {
    // Names end with a sign of what is in the file. Other pages, as of a hotel's network, name none of ours.
    const isNamed = (name: string) => page.includes(new URL(name).pathname);
    return defer && isNamed(src.replace(/[^-]+$/, '')) && !isNamed(src);
  });
}

/** Fetches what the app can't do without, however long that takes. */
export async function loadWithRetry<Result>(fetchIt: () => Promise<Result>): Promise<Result> {
  try {
    return await fetchIt();
  } catch (error) {
    console.warn('A part of the app could not be fetched yet', error);
    if (await isReplaced().catch(() => false)) await restartApp();
    await new Promise((next) => setTimeout(next, RETRY_DELAY));
    return loadWithRetry(fetchIt);
  }
}

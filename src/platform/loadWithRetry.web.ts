import { restartApp } from './updates';

const RETRY_DELAY_MS = 2000;

/** Whether the server has a newer release, which may have replaced the files of this one. */
async function hasNewRelease(): Promise<boolean> {
  const page = await (await fetch(window.location.pathname, { cache: 'no-cache' })).text();
  return [...document.scripts].some(({ defer, src }) => {
    // File names end with a hash of the content. There is a new release if the page names the same
    // file with another hash. If it doesn't name the file at all, it isn't our page, but for
    // example the login of a public Wi-Fi.
    const isInPage = (url: string) => page.includes(new URL(url).pathname);
    return defer && isInPage(src.replace(/[^-]+$/, '')) && !isInPage(src);
  });
}

/** Loads a chunk that the app can't work without, and retries until this succeeds. */
export async function loadWithRetry<Result>(load: () => Promise<Result>): Promise<Result> {
  try {
    return await load();
  } catch (error) {
    console.warn('A part of the app could not be loaded yet', error);
    if (await hasNewRelease().catch(() => false)) await restartApp();
    await new Promise((next) => setTimeout(next, RETRY_DELAY_MS));
    return loadWithRetry(load);
  }
}

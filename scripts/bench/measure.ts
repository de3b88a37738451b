import type { Browser, BrowserContextOptions } from 'playwright-core';

export type Visit = {
  url: string;
  /** The element whose appearance ends the measurement. */
  selector: string;
  /** Elements to click before `selector` appears, each as soon as it is visible. */
  clicks?: string[];
  storage?: BrowserContextOptions['storageState'];
  /** Whether the browser has the page's files in its cache before the measurement. */
  isCached?: boolean;
};

/** A CPU four times slower than this machine's, and "Slow 4G", as in Chrome's developer tools. */
const slowPhone = {
  cpuSlowdown: 4,
  network: {
    offline: false,
    latency: 562.5,
    downloadThroughput: 180_000,
    uploadThroughput: 84_375,
  },
};

const countItems = (storage: Visit['storage']) =>
  typeof storage === 'object' ? storage.origins[0]?.localStorage.length : 0;

/** Creates a browser context (an isolated profile) with the given local storage. */
async function openContext(browser: Browser, { storage }: Visit) {
  for (;;) {
    const context = await browser.newContext({
      viewport: { width: 390, height: 844 },
      storageState: storage,
    });
    // A busy browser sometimes restores only a part of the storage, without the session: try again.
    if (!storage || countItems(await context.storageState()) === countItems(storage)) {
      return context;
    }
    await context.close();
  }
}

/**
 * Runs in the page. Clicks all elements but the last one, and stores the time at which the last one
 * is visible. The time starts when the page is opened, or at the performance mark `changed`.
 */
function recordTime(selectors: string[]) {
  const checkNextElement = () => {
    const element = document.querySelector<HTMLElement>(selectors[0]);
    const isVisible = Boolean(element?.getBoundingClientRect().height);
    if (isVisible && selectors.length === 1) {
      requestAnimationFrame(() => {
        const [changed] = performance.getEntriesByName('changed');
        const time = performance.now() - (changed?.startTime ?? 0);
        Object.assign(window, { recordedTime: time });
      });
      return;
    }
    if (isVisible) {
      element!.click();
      selectors.shift();
    }
    requestAnimationFrame(checkNextElement);
  };
  requestAnimationFrame(checkNextElement);
}

/** Opens the page, and returns the milliseconds until the element `visit.selector` is visible. */
async function measure(browser: Browser, visit: Visit, isSlow: boolean): Promise<number> {
  const context = await openContext(browser, visit);
  if (visit.isCached) {
    const page = await context.newPage();
    await page.goto(visit.url);
    await page.waitForLoadState('networkidle');
    await page.close();
  }
  await context.addInitScript(recordTime, [...(visit.clicks ?? []), visit.selector]);
  const page = await context.newPage();
  if (isSlow) {
    const developerTools = await context.newCDPSession(page);
    await developerTools.send('Emulation.setCPUThrottlingRate', { rate: slowPhone.cpuSlowdown });
    await developerTools.send('Network.emulateNetworkConditions', slowPhone.network);
  }
  await page.goto(visit.url);
  const time = await page.waitForFunction(
    () => (window as unknown as { recordedTime?: number }).recordedTime,
  );
  const milliseconds = (await time.jsonValue())!;
  await context.close();
  return milliseconds;
}

const median = (values: number[]) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)];

/**
 * Measures two visits in turn, so that other load on the machine affects both alike. Returns the
 * median of each.
 */
export async function compare(
  browser: Browser,
  visits: [Visit, Visit],
  { rounds, isSlow = false }: { rounds: number; isSlow?: boolean },
) {
  const warmUpRounds = isSlow ? 1 : 2;
  const times: [number[], number[]] = [[], []];
  for (let round = 0; round < warmUpRounds + rounds; round += 1) {
    for (const [index, visit] of visits.entries()) {
      const time = await measure(browser, visit, isSlow);
      if (round >= warmUpRounds) times[index].push(time);
    }
  }
  return times.map(median) as [number, number];
}

/**
 * Runs a function that can wait until the current screen is visible. Native apps render in another
 * thread, so it runs at once.
 */
export const afterPaint = (callback: () => void): void => callback();

/** Resolves when the last changes are visible. On native, at once. */
export const nextPaint = (): Promise<void> => Promise.resolve();

/**
 * Runs a function that isn't needed for the current screen, after this screen is visible. Native
 * apps render in another thread, so there it runs at once.
 */
export const afterPaint = (callback: () => void): void => callback();

/** Resolves when the latest changes of the screen are visible. Native apps don't need to wait. */
export const nextPaint = (): Promise<void> => Promise.resolve();

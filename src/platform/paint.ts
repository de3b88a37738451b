/** Does what the screen of this moment needn't wait for. A phone draws it meanwhile. */
export const afterPaint = (act: () => void): void => act();

/** Comes when what was just changed is on the screen, as far as that can be held up. */
export const nextPaint = (): Promise<void> => Promise.resolve();

/** Does what the screen of this moment needn't wait for. A phone draws it meanwhile. */
export const besideDrawing = (act: () => void): void => act();

import type { ReactNode } from 'react';

export type ModalButton = {
  title: string;
  onPress: () => void;
  color?: string;
  /**
   * Draws an outline instead of a filled button: for the button that closes the dialog without
   * doing anything.
   */
  outline?: boolean;
};

type Draw = (buttons: ModalButton[]) => ReactNode;

let draw: Draw | undefined;

/**
 * Sets the function that draws the buttons. `src/components` calls this, so that store modules can
 * show buttons without importing components.
 */
export const plugInButtons = (drawButtons: Draw | undefined) => {
  draw = drawButtons;
};

/**
 * The `renderButtons` parameter of the scene `notificationModal`. Each `onPress` has to close the
 * modal itself.
 */
export const modalButtons =
  (...buttons: ModalButton[]) =>
  () =>
    draw?.(buttons);

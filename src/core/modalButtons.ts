import type { ReactNode } from 'react';

export type ModalButton = {
  title: string;
  onPress: () => void;
  color?: string;
  /** The way out, beside what is offered. */
  outline?: boolean;
};

type Draw = (buttons: ModalButton[]) => ReactNode;

let draw: Draw | undefined;

/** The UI kit plugs itself in, so that workers can offer answers without knowing its buttons. */
export const plugInButtons = (real: Draw | undefined) => {
  draw = real;
};

/** The `renderButtons` of the scene `notificationModal`; each button also has to close it. */
export const modalButtons =
  (...buttons: ModalButton[]) =>
  () =>
    draw?.(buttons);

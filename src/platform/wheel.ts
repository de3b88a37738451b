import type { HostInstance } from 'react-native';

/** How far a mouse wheel was turned, or two fingers were moved on a trackpad, in pixels. */
export type Turn = {
  x: number;
  y: number;
  /** A pinch on a trackpad, or a wheel turned with the control key held. */
  isPinch: boolean;
  /** Where the pointer stands in the window. */
  pageX: number;
};

/** Hears the wheel over an element. Whoever answers true has dealt with it, and the page stays where it is. */
export function onWheel(_element: HostInstance, _handler: (turn: Turn) => boolean): () => void {
  return () => {};
}

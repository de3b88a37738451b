import type { HostInstance } from 'react-native';

/**
 * The distance that a mouse wheel was turned, or that two fingers moved on a trackpad, in pixels.
 */
export type Turn = {
  x: number;
  y: number;
  /** A pinch on a trackpad, or a wheel turned with the control key held. */
  isPinch: boolean;
  pageX: number;
};

/**
 * Handles the mouse wheel over an element, on the web. If the handler returns true, the page
 * doesn't scroll. Returns a function to unsubscribe.
 */
export function onWheel(_element: HostInstance, _handler: (turn: Turn) => boolean): () => void {
  return () => {};
}

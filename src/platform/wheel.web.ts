import type { HostInstance } from 'react-native';
import type { Turn } from './wheel';

export function onWheel(element: HostInstance, handler: (turn: Turn) => boolean): () => void {
  const node = element as unknown as HTMLElement;
  const onWheelEvent = (event: WheelEvent) => {
    const { deltaX: x, deltaY: y, ctrlKey: isPinch, pageX } = event;
    if (handler({ x, y, isPinch, pageX })) event.preventDefault();
  };
  // Add the listener without React, whose own ones are passive: they can't keep the page from
  // scrolling.
  node.addEventListener('wheel', onWheelEvent, { passive: false });
  return () => node.removeEventListener('wheel', onWheelEvent);
}

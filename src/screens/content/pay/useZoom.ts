import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { GestureResponderEvent, HostInstance } from 'react-native';
import { onWheel, type Turn } from '@/platform/wheel';

const MAX_ZOOM = 5;

type Viewport = { zoom: number; offset: number };

type TouchEvent = Pick<GestureResponderEvent, 'nativeEvent'>;

/** With two fingers, `x` and `y` are the point in the middle between them. */
const readTouches = ({ nativeEvent: { touches } }: TouchEvent) => {
  const [first, second = first] = touches;
  return {
    count: Math.min(2, touches.length),
    x: (first.pageX + second.pageX) / 2,
    y: (first.pageY + second.pageY) / 2,
    distance: Math.max(1, Math.hypot(first.pageX - second.pageX, first.pageY - second.pageY)),
  };
};

const MIN_DRAG_PX = 5;

/** Zooms and scrolls the chart by touch, mouse wheel or trackpad. */
export function useZoom(width: number) {
  const [viewport, setViewport] = useState<Viewport>({ zoom: 1, offset: 0 });
  const container = useRef<HostInstance>(null);
  const containerX = useRef(0);
  const gestureStart = useRef({ viewport, touches: { count: 0, x: 0, y: 0, distance: 1 } });
  const isDragging = useRef(false);

  /**
   * Zooms, and moves the point at `from` to `to`. Both are distances from the chart's left edge.
   */
  const zoomTo = (before: Viewport, targetZoom: number, from: number, to: number) => {
    const zoom = Math.min(MAX_ZOOM, Math.max(1, targetZoom));
    const offset = ((before.offset + from) / before.zoom) * zoom - to;
    setViewport({ zoom, offset: Math.min(width * (zoom - 1), Math.max(0, offset)) });
  };

  const handleWheel = useEffectEvent(({ x, y, isPinch, pageX }: Turn) => {
    const at = pageX - containerX.current;
    const isPan = viewport.zoom > 1 && Math.abs(x) > Math.abs(y);
    if (isPinch) zoomTo(viewport, viewport.zoom * Math.exp(-y / 100), at, at);
    else if (isPan) zoomTo(viewport, viewport.zoom, x, 0);
    return isPinch || isPan;
  });
  useEffect(() => onWheel(container.current!, (event) => handleWheel(event)), []);

  const startGesture = (event: TouchEvent) => {
    gestureStart.current = { viewport, touches: readTouches(event) };
  };
  return {
    ...viewport,
    isDragging,
    handlers: {
      ref: container,
      onLayout: () => container.current?.measureInWindow((x) => void (containerX.current = x)),
      onStartShouldSetResponderCapture: (event: TouchEvent) => {
        startGesture(event);
        return false;
      },
      // React to pinches, and to horizontal moves while zoomed in: vertical moves scroll the page.
      onMoveShouldSetResponderCapture: (event: TouchEvent) => {
        const { count, x, y } = readTouches(event);
        const [horizontal, vertical] = [
          x - gestureStart.current.touches.x,
          y - gestureStart.current.touches.y,
        ].map(Math.abs);
        return (
          count === 2 || (viewport.zoom > 1 && horizontal > MIN_DRAG_PX && horizontal > vertical)
        );
      },
      onResponderGrant: (event: TouchEvent) => {
        startGesture(event);
        isDragging.current = true;
        // Keeps the page's `ScrollView` from taking over the gesture.
        return true;
      },
      onResponderMove: (event: TouchEvent) => {
        const touches = readTouches(event);
        const { touches: first, viewport: before } = gestureStart.current;
        if (touches.count !== first.count) return startGesture(event);
        const targetZoom = before.zoom * (touches.distance / first.distance);
        zoomTo(before, targetZoom, first.x - containerX.current, touches.x - containerX.current);
      },
      onResponderTerminationRequest: () => false,
      // On the web, a bar's press event comes after the release. Reset `isDragging` after both
      // events, so that a drag doesn't count as a press.
      onResponderRelease: () => void setTimeout(() => (isDragging.current = false)),
      onResponderTerminate: () => void (isDragging.current = false),
    },
  };
}

import { useEffect, useRef } from 'react';
import { Platform } from 'react-native';

type Closing = { current: (() => void) | undefined };

/** What lies over the app, the topmost last: one key press closes one thing. */
const open: Closing[] = [];

// Heard on its way down to the focused element: text fields let no key out again.
const hear = (event: KeyboardEvent) => {
  if (event.key !== 'Escape' || event.defaultPrevented || !open.length) return;
  event.preventDefault();
  open[open.length - 1].current?.();
};

/** Closes by the browser's Escape key what lies over the app. It swallows the key without `close`. */
export const useEscapeKey = (close: (() => void) | undefined) => {
  const latest = useRef(close);
  useEffect(() => {
    latest.current = close;
  });
  useEffect(() => {
    if (Platform.OS !== 'web') return;
    if (!open.length) document.addEventListener('keydown', hear, true);
    open.push(latest);
    return () => {
      open.splice(open.indexOf(latest), 1);
      if (!open.length) document.removeEventListener('keydown', hear, true);
    };
  }, []);
};

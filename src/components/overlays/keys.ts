import { useEffect, useEffectEvent, useRef, type RefObject } from 'react';
import { Platform } from 'react-native';
import { onBackKey } from '@/platform/backKey';
import { useIsInFront } from '../basics/inFront';

type Options = {
  /**
   * Ignores the browser's back button, which arrives as an Escape event with `isTrusted: false`.
   */
  leavesBack?: boolean;
};

type Closing = Options & { close: (() => void) | undefined; isInFront: () => boolean };

/** The open overlays, the topmost last. Each key press closes one of them. */
const openOverlays: RefObject<Closing>[] = [];

// Use the capture phase: text fields stop the propagation of key events.
const handleKey = (event: KeyboardEvent) => {
  if (event.key !== 'Escape' || event.defaultPrevented) return;
  const top = openOverlays.findLast(
    ({ current }) => current.isInFront() && (event.isTrusted || !current.leavesBack),
  );
  if (!top) return;
  event.preventDefault();
  top.current.close?.();
};

/** Calls `close` for the Escape key on web. Without a function, the key does nothing. */
export const useEscapeKey = (close: (() => void) | undefined, { leavesBack }: Options = {}) => {
  const isInFront = useIsInFront();
  const latest = useRef<Closing>({ close, isInFront, leavesBack });
  useEffect(() => {
    latest.current = { close, isInFront, leavesBack };
  });
  useEffect(() => {
    if (Platform.OS !== 'web') return;
    if (!openOverlays.length) document.addEventListener('keydown', handleKey, true);
    openOverlays.push(latest);
    return () => {
      openOverlays.splice(openOverlays.indexOf(latest), 1);
      if (!openOverlays.length) document.removeEventListener('keydown', handleKey, true);
    };
  }, []);
};

/**
 * Makes the device's back key work like the screen's back button. By default, it would close the
 * app.
 */
export const useBackKey = (onBack: () => void) => {
  const isInFront = useIsInFront();
  const onKey = useEffectEvent(() => {
    if (!isInFront()) return false;
    onBack();
    return true;
  });
  useEffect(() => onBackKey(() => onKey()), []);
};

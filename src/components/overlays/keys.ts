import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useEffectEvent, useRef, type RefObject } from 'react';
import { Platform } from 'react-native';
import { onBackKey } from '@/platform/backKey';

/**
 * Screens stay mounted under others and in tabs behind; only the one in front answers for the device.
 * What stands outside of all scenes always does.
 */
export const useIsInFront = () => {
  const navigation = useContext(NavigationContext);
  return () => navigation?.isFocused() ?? true;
};

type Options = {
  /** Ignores the browser's back button, which arrives here as an Escape that isn't trusted. */
  leavesBack?: boolean;
};

type Closing = Options & { close: (() => void) | undefined; isInFront: () => boolean };

/** What lies over the app, the topmost last: one key press closes one thing. */
const open: RefObject<Closing>[] = [];

// Listens in the capture phase: text fields stop keys from bubbling.
const hear = (event: KeyboardEvent) => {
  if (event.key !== 'Escape' || event.defaultPrevented) return;
  const top = open.findLast(
    ({ current }) => current.isInFront() && (event.isTrusted || !current.leavesBack),
  );
  if (!top) return;
  event.preventDefault();
  top.current.close?.();
};

/** Calls `close` for the browser's Escape key; without it the key is swallowed. */
export const useEscapeKey = (close: (() => void) | undefined, { leavesBack }: Options = {}) => {
  const isInFront = useIsInFront();
  const latest = useRef<Closing>({ close, isInFront, leavesBack });
  useEffect(() => {
    latest.current = { close, isInFront, leavesBack };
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

/** The device's back key does what the back button does, and never closes the app. */
export const useBackKey = (onBack: () => void) => {
  const isInFront = useIsInFront();
  const onKey = useEffectEvent(() => {
    if (!isInFront()) return false;
    onBack();
    return true;
  });
  useEffect(() => onBackKey(() => onKey()), []);
};

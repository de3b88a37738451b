import { useEffect, useEffectEvent, useRef, type RefObject } from 'react';
import { Platform } from 'react-native';
import { onBackKey } from '@/platform/backKey';
import { useIsInFront } from '../basics/inFront';

type Options = {
  /**
   * When the user presses the browser's back button, `backKey.web.ts` sends an Escape event.
   * Overlays with this option ignore it, because they handle the button with `useBackKey`.
   */
  ignoresBackButton?: boolean;
};

type OpenOverlay = Options & { close: (() => void) | undefined; isInFront: () => boolean };

/** The open overlays, the topmost last. Each press of Escape closes only one of them. */
const openOverlays: RefObject<OpenOverlay>[] = [];

const handleKey = (event: KeyboardEvent) => {
  if (event.key !== 'Escape' || event.defaultPrevented) return;
  const top = openOverlays.findLast(
    ({ current }) => current.isInFront() && (event.isTrusted || !current.ignoresBackButton),
  );
  if (!top) return;
  event.preventDefault();
  top.current.close?.();
};

/** Calls `close` for the Escape key on web. Without a function, the key does nothing. */
export const useEscapeKey = (
  close: (() => void) | undefined,
  { ignoresBackButton }: Options = {},
) => {
  const isInFront = useIsInFront();
  const overlay = useRef<OpenOverlay>({ close, isInFront, ignoresBackButton });
  useEffect(() => {
    overlay.current = { close, isInFront, ignoresBackButton };
  });
  useEffect(() => {
    if (Platform.OS !== 'web') return;
    // Use the capture phase (`true`): text fields stop the propagation of key events.
    if (!openOverlays.length) document.addEventListener('keydown', handleKey, true);
    openOverlays.push(overlay);
    return () => {
      openOverlays.splice(openOverlays.indexOf(overlay), 1);
      if (!openOverlays.length) document.removeEventListener('keydown', handleKey, true);
    };
  }, []);
};

/**
 * Calls `onBack` for Android's back key and the browser's back button. By default, Android closes
 * the app.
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

import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { onAlertPress } from '@/platform/alert';
import { hasPressed } from '../basics/hasPressed';
import { useSceneEvent } from '../basics/inFront';

/** A double tap takes less time than this. */
export const DOUBLE_TAP_MS = 400;

/**
 * True for a moment after the component has mounted, or `opening` has changed. A press at that time
 * may be the second tap of a double tap on the previous content. Always false before the first
 * press in the app.
 */
export const useJustOpened = (opening: unknown = true) => {
  const [lastOpening, setLastOpening] = useState(() => (hasPressed() ? undefined : { opening }));
  const isNew = !lastOpening || lastOpening.opening !== opening;
  useEffect(() => {
    if (!isNew) return;
    const timer = setTimeout(() => setLastOpening({ opening }), DOUBLE_TAP_MS);
    return () => clearTimeout(timer);
  }, [isNew, opening]);
  return isNew;
};

/**
 * For a button whose title and action change. Ignores presses right after a change, which may be
 * the second tap of a double tap on the previous action.
 */
export const useGuardedPress = (title: string, onPress: (() => void) | undefined) => {
  const shown = useRef({ title, since: 0 });
  useLayoutEffect(() => {
    if (shown.current.title !== title) shown.current = { title, since: Date.now() };
  }, [title]);
  if (!onPress) return undefined;
  return () => {
    if (Date.now() - shown.current.since >= DOUBLE_TAP_MS) onPress();
  };
};

const closeListeners = new Set<() => unknown>();

/**
 * Call this when a press puts other content under the finger without opening a scene, for example
 * by closing a sheet: the scene then ignores presses for a moment.
 */
export const ignoreDoubleTap = () => closeListeners.forEach((listener) => listener());
onAlertPress(ignoreDoubleTap);

export const useOnUncovered = (onUncovered: () => void) => {
  const uncover = () => {
    if (hasPressed()) onUncovered();
  };
  const notify = useEffectEvent(uncover);
  useEffect(() => {
    const listener = () => notify();
    closeListeners.add(listener);
    return () => void closeListeners.delete(listener);
  }, []);
  useSceneEvent('focus', uncover);
};

import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { onAlertPress } from '@/platform/alert';
import { useSceneEvent } from '../basics/inFront';
import { hasPressed } from '../basics/hasPressed';

/** Milliseconds, longer than a double tap takes. */
export const DOUBLE_TAP = 400;

/**
 * True for a moment after the component has mounted, or `opening` has changed. A press at that time
 * may be the second of a double tap on the previous content. Always false before the first press in
 * the app.
 */
export const useJustOpened = (opening: unknown = true) => {
  const [lastOpening, setLastOpening] = useState(() => (hasPressed() ? undefined : { opening }));
  const isNew = !lastOpening || lastOpening.opening !== opening;
  useEffect(() => {
    if (!isNew) return;
    const timer = setTimeout(() => setLastOpening({ opening }), DOUBLE_TAP);
    return () => clearTimeout(timer);
  }, [isNew, opening]);
  return isNew;
};

/**
 * For a button whose name and action change. Ignores presses right after a change, which may be the
 * second tap of a double tap on the previous action.
 */
export const useGuardedPress = (name: string, onPress: (() => void) | undefined) => {
  const shown = useRef({ name, since: 0 });
  useLayoutEffect(() => {
    if (shown.current.name !== name) shown.current = { name, since: Date.now() };
  }, [name]);
  return onPress && (() => void (Date.now() - shown.current.since >= DOUBLE_TAP && onPress()));
};

const listeners = new Set<() => unknown>();

/**
 * Call this after closing an overlay that isn't a scene, such as a sheet: the scene below then
 * ignores presses for a moment.
 */
export const notifyOverlayClosed = () => listeners.forEach((listener) => listener());
onAlertPress(notifyOverlayClosed);

/** Runs the callback when the scene is uncovered again. */
export const useOnOverlayClosed = (onUncovered: () => void) => {
  const uncover = () => {
    if (hasPressed()) onUncovered();
  };
  const notify = useEffectEvent(uncover);
  useEffect(() => {
    const listener = () => notify();
    listeners.add(listener);
    return () => void listeners.delete(listener);
  }, []);
  useSceneEvent('focus', uncover);
};

import { NavigationContext } from '@react-navigation/native';
import { use, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { onAlertPress } from '@/platform/alert';
import { hasPressed } from '../basics/PressArea';

/** Longer than it takes to tap twice. */
export const DOUBLE_TAP = 400;

/**
 * Whether something opened so lately that a press may still be the second tap of a double one, meant
 * for what was there before. A changed `opening` counts as opening again. False until something was
 * pressed at all: what the app starts with can be used at once.
 */
export const useJustOpened = (opening: unknown = true) => {
  const [seen, see] = useState(() => (hasPressed() ? undefined : { opening }));
  const isNew = !seen || seen.opening !== opening;
  useEffect(() => {
    if (!isNew) return;
    const timer = setTimeout(() => see({ opening }), DOUBLE_TAP);
    return () => clearTimeout(timer);
  }, [isNew, opening]);
  return isNew;
};

/** For what does something else under another name: a second tap was meant for what it did before. */
export const useGuardedPress = (name: string, onPress: (() => void) | undefined) => {
  const named = useRef({ name, since: 0 });
  useLayoutEffect(() => {
    if (named.current.name !== name) named.current = { name, since: Date.now() };
  }, [name]);
  return onPress && (() => void (Date.now() - named.current.since >= DOUBLE_TAP && onPress()));
};

const uncovered = new Set<() => unknown>();

/** Call it when something that covered the scenes closes. */
export const notifyOverlayClosed = () => uncovered.forEach((hear) => hear());
onAlertPress(notifyOverlayClosed);

/** Calls back when the scene is uncovered, because what covered it has closed. */
export const useOnOverlayClosed = (onUncovered: () => void) => {
  const navigation = use(NavigationContext);
  const hear = useEffectEvent(onUncovered);
  useEffect(() => {
    const own = () => hasPressed() && hear();
    uncovered.add(own);
    const stop = navigation?.addListener('focus', own);
    return () => {
      uncovered.delete(own);
      stop?.();
    };
  }, [navigation]);
};

import { NavigationContext } from '@react-navigation/native';
import { use, useEffect, useEffectEvent, useState } from 'react';
import { hasPressed } from '../basics/PressArea';

/** Longer than it takes to tap twice. */
export const DOUBLE_TAP = 400;

/**
 * Many people tap twice: whether the second tap may still come, which means what was there before. Each
 * other `opening` begins anew. What the app starts with has nothing before it, and waits for nobody.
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

const uncovered = new Set<() => unknown>();

/** Told by what lay over all scenes when it goes. */
export const tellOfUncovering = () => uncovered.forEach((hear) => hear());

/** Hears when a scene comes under the finger again, because what lay over it has closed. */
export const useUncovering = (onUncovered: () => void) => {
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

import { NavigationContext } from '@react-navigation/native';
import { use, useEffect, useEffectEvent } from 'react';

/**
 * Returns a function that tells whether the component's scene is in front. Covered scenes and
 * background tabs stay mounted, and must ignore the back key and Escape. Components outside of all
 * scenes are always in front.
 */
export const useIsInFront = () => {
  const navigation = use(NavigationContext);
  return () => navigation?.isFocused() ?? true;
};

/**
 * Calls the function when the component's scene comes to the front ("focus") or is covered or left
 * ("blur").
 */
export function useSceneEvent(event: 'focus' | 'blur', act: () => void) {
  const navigation = use(NavigationContext);
  const report = useEffectEvent(act);
  useEffect(() => navigation?.addListener(event, () => report()), [navigation, event]);
}

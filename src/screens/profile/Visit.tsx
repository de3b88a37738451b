import { NavigationContext } from '@react-navigation/native';
import { Fragment, use, useEffect, useEffectEvent, useState, type ReactNode } from 'react';
import { Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { useStore } from '@/store/kit/useStore';

/** Hears when somebody leaves a tab. What only lies over it, as a message or a list to choose from, is no leaving. */
export function useWhenLeft(scene: SceneKey, act: () => void) {
  const navigation = use(NavigationContext);
  const leave = useEffectEvent(() => {
    if (!Router.uncoveredScene()?.endsWith(scene)) act();
  });
  useEffect(() => navigation?.addListener('blur', () => leave()), [navigation]);
}

/**
 * A tab stays as it was behind others, for the next account too. What stands in here goes when its scene
 * is left, and begins anew when somebody comes back.
 */
export function Visit({ scene, children }: { scene: SceneKey; children: ReactNode }) {
  const accountId = useStore((state) => state.user.userDetails?.id);
  const navigation = use(NavigationContext);
  const [isHere, setHere] = useState(true);
  useWhenLeft(scene, () => setHere(false));
  useEffect(() => navigation?.addListener('focus', () => setHere(true)), [navigation]);
  return isHere && <Fragment key={accountId}>{children}</Fragment>;
}

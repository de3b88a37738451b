import { NavigationContext } from '@react-navigation/native';
import {
  Fragment,
  use,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
  type ContextType,
  type ReactNode,
} from 'react';
import { Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { useStore } from '@/store/kit/useStore';

/*
 * A tab stays as it was behind others. Nobody has left it for what only lies over it, such as a message or
 * a list to choose from.
 */

const isInFront = (scene: SceneKey) => Router.uncoveredScene()?.endsWith(scene);

/** Hears when somebody leaves a tab. */
export function useOnLeave(scene: SceneKey, act: () => void) {
  const navigation = use(NavigationContext);
  const leave = useEffectEvent(() => {
    if (!isInFront(scene)) act();
  });
  useEffect(() => navigation?.addListener('blur', () => leave()), [navigation]);
}

/** The tab itself, for the first scene of its stack. */
const tabOf = (navigation: ContextType<typeof NavigationContext>) =>
  navigation?.getState().type === 'stack' ? navigation.getParent() : navigation;

/** Loads what a tab shows: at first, and whenever somebody comes back to it. `scenes` are all that it has. */
export function useLoadOnReturn(scenes: SceneKey[], load: () => void) {
  const navigation = use(NavigationContext);
  const isAway = useRef(false);
  const visit = useEffectEvent(load);
  const leave = useEffectEvent(() => void (isAway.current ||= !scenes.some(isInFront)));
  useEffect(() => {
    visit();
    const tab = tabOf(navigation);
    const endings = [
      tab?.addListener('blur', () => leave()),
      tab?.addListener('focus', () => {
        if (isAway.current) visit();
        isAway.current = false;
      }),
    ];
    return () => endings.forEach((end) => end?.());
  }, [navigation]);
}

/** What stands in here goes when its scene is left, and begins anew when somebody comes back, or another account does. */
export function ResetOnLeave({ scene, children }: { scene: SceneKey; children: ReactNode }) {
  const accountId = useStore((state) => state.user.userDetails?.id);
  const navigation = use(NavigationContext);
  const [isHere, setHere] = useState(true);
  useOnLeave(scene, () => setHere(false));
  useEffect(() => navigation?.addListener('focus', () => setHere(true)), [navigation]);
  return isHere && <Fragment key={accountId}>{children}</Fragment>;
}

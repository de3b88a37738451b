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
import { useSceneEvent } from '../basics/inFront';

/*
 * Tabs stay mounted in the background. The hooks and the component in this file react when the user
 * leaves a tab or returns to it. Opening an overlay, such as a message or a list of choices,
 * doesn't count as leaving.
 */

const isInFront = (scene: SceneKey) => Router.uncoveredScene()?.endsWith(scene);

/** Calls the function when the user leaves a tab. */
export function useOnLeave(scene: SceneKey, act: () => void) {
  useSceneEvent('blur', () => {
    if (!isInFront(scene)) act();
  });
}

/**
 * Returns the navigation of the tab. In the first scene of a stack, that is the parent of the
 * stack's navigation.
 */
const tabNavigation = (navigation: ContextType<typeof NavigationContext>) =>
  navigation?.getState().type === 'stack' ? navigation.getParent() : navigation;

/**
 * Loads the data of a tab when it is first opened, and whenever the user returns to it. `scenes`
 * are the keys of all scenes in the tab.
 */
export function useLoadOnReturn(scenes: SceneKey[], load: () => void) {
  const navigation = use(NavigationContext);
  const isAway = useRef(false);
  const visit = useEffectEvent(load);
  const leave = useEffectEvent(() => void (isAway.current ||= !scenes.some(isInFront)));
  useEffect(() => {
    visit();
    const tab = tabNavigation(navigation);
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

/**
 * Unmounts its children when the user leaves the scene, so that they start fresh on return or after
 * an account switch.
 */
export function ResetOnLeave({ scene, children }: { scene: SceneKey; children: ReactNode }) {
  const accountId = useStore((state) => state.user.userDetails?.id);
  const [isVisited, setVisited] = useState(true);
  useOnLeave(scene, () => setVisited(false));
  useSceneEvent('focus', () => setVisited(true));
  return isVisited && <Fragment key={accountId}>{children}</Fragment>;
}

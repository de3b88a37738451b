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
 * Tabs stay mounted behind others. Overlays, such as a message or a list of choices, don't count as
 * leaving a tab.
 */

const isInFront = (scene: SceneKey) => Router.uncoveredScene()?.endsWith(scene);

/** Calls the function when the user leaves a tab. */
export function useOnLeave(scene: SceneKey, act: () => void) {
  const navigation = use(NavigationContext);
  const leave = useEffectEvent(() => {
    if (!isInFront(scene)) act();
  });
  useEffect(() => navigation?.addListener('blur', () => leave()), [navigation]);
}

/** The navigation of the tab itself. The first scene of a stack has its own. */
const tabNavigation = (navigation: ContextType<typeof NavigationContext>) =>
  navigation?.getState().type === 'stack' ? navigation.getParent() : navigation;

/**
 * Loads the data of a tab at first, and whenever the user returns to it. `scenes` are all scenes of
 * the tab.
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
  const navigation = use(NavigationContext);
  const [isVisited, setVisited] = useState(true);
  useOnLeave(scene, () => setVisited(false));
  useEffect(() => navigation?.addListener('focus', () => setVisited(true)), [navigation]);
  return isVisited && <Fragment key={accountId}>{children}</Fragment>;
}

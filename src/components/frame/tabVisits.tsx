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
import { EventBus } from '@/core/eventBus';
import { isAppCovered, Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { useStore } from '@/store/kit/useStore';
import { useSceneEvent } from '../basics/inFront';

/*
 * Tabs stay mounted in the background. The following functions react when the user leaves a tab or
 * returns to it. An overlay that covers the tab, such as a message, doesn't count as leaving.
 */

const isInFront = (scene: SceneKey) => Router.uncoveredScene()?.endsWith(scene);

export function useOnLeave(scene: SceneKey, onLeave: () => void) {
  useSceneEvent('blur', () => {
    if (!isInFront(scene)) onLeave();
  });
}

/**
 * Returns the navigation of the tabs. In a tab that contains a stack, `navigation` belongs to the
 * stack.
 */
const tabNavigation = (navigation: ContextType<typeof NavigationContext>) =>
  navigation?.getState().type === 'stack' ? navigation.getParent() : navigation;

/**
 * Calls `onReturn` when the user returns to a tab, and when the app itself was away: in the
 * background, or offline.
 */
export function useOnReturn(onReturn: () => void) {
  const navigation = use(NavigationContext);
  const isAway = useRef(false);
  const onFocus = useEffectEvent(() => {
    if (isAway.current) onReturn();
    isAway.current = false;
  });
  const onBlur = useEffectEvent(() => {
    if (!isAppCovered()) isAway.current = true;
  });
  // The data of background tabs is reloaded when the user returns to them.
  const onReload = useEffectEvent(() => {
    if (tabNavigation(navigation)?.isFocused() ?? true) onReturn();
    else isAway.current = true;
  });
  useEffect(() => EventBus.on('reloadScreen', () => onReload()), []);
  useEffect(() => {
    const tab = tabNavigation(navigation);
    const unsubscribers = [
      tab?.addListener('blur', () => onBlur()),
      tab?.addListener('focus', () => onFocus()),
    ];
    return () => unsubscribers.forEach((unsubscribe) => unsubscribe?.());
  }, [navigation]);
}

/** Loads the data of a screen when it opens, and whenever the user returns to its tab or the app. */
export function useLoadOnReturn(load: () => void) {
  const loadTab = useEffectEvent(load);
  useEffect(() => void loadTab(), []);
  useOnReturn(load);
}

/**
 * Unmounts its children when the user leaves the scene. They start fresh when the user returns or
 * switches to another account.
 */
export function ResetOnLeave({ scene, children }: { scene: SceneKey; children: ReactNode }) {
  const accountId = useStore((state) => state.user.userDetails?.id);
  const [isVisited, setVisited] = useState(true);
  useOnLeave(scene, () => setVisited(false));
  useSceneEvent('focus', () => setVisited(true));
  return isVisited && <Fragment key={accountId}>{children}</Fragment>;
}

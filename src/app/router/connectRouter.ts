import {
  CommonActions,
  DrawerActions,
  findFocusedRoute,
  StackActions,
  type NavigationState,
} from '@react-navigation/native';
import { discardDraft, discardDrafts, scenesOfForm } from '@/components/forms/drafts';
import { plugInNavigator } from '@/core/router';
import type { SceneKey, SceneParams } from '@/core/sceneKeys';
import { closeRoute, closeScene, closeVisible } from './closeScene';
import { isDrawerLocked, setCurrentScene } from './currentScene';
import { openRoute, toNestedRoute } from './openRoute';
import {
  keyInFront,
  navigationRef,
  openScenes,
  type OpenContainer,
  type Route,
} from './openScenes';
import { initialChild, pathTo, type Container } from './tree';

/**
 * Connects React Navigation to `Router`. If a scene is in several stacks, `Router` opens it in the
 * current stack if possible.
 */
export function connectRouter(root: Container) {
  let current: string | undefined;
  let previous: string | undefined;

  const reset = (key: SceneKey, params?: SceneParams) => {
    const { name, params: inner } = toNestedRoute(root, pathTo(root, key)!, params);
    navigationRef.dispatch(CommonActions.reset({ index: 0, routes: [{ name, params: inner }] }));
  };

  /** Returns the innermost open container that contains a scene, and the path to the scene. */
  const findScene = (key: SceneKey, containers: OpenContainer[]) => {
    // If there is an overlay with this key, don't switch to a tab that contains the same scene:
    // Back should return to the current scene.
    const isOverlayKey = pathTo(root, key)?.length === 1;
    for (const container of containers) {
      const path = pathTo(container.scene, key);
      if (path && (path.length === 1 || !isOverlayKey)) return { container, path };
    }
    throw new Error(`There is no scene "${key}"`);
  };

  const navigate = (key: SceneKey, params: SceneParams | undefined, goesBack: boolean) => {
    const containers = openScenes(root).containers.reverse();
    const { container, path } = findScene(key, containers);
    const { scene, state } = container;

    const isBelowOverlays = scene.kind === 'lightbox' && path[0].kind !== 'screen';
    if (isBelowOverlays && state.routes.length > 1) {
      // Close all overlays. Then call `navigate` again, which now starts from the scene that they
      // covered.
      navigationRef.dispatch({ ...StackActions.popToTop(), target: state.key });
      return navigate(key, params, goesBack);
    }
    // A video meeting is open instead of the main screens. Reset the navigation to end the meeting:
    // otherwise it would continue behind the new scene.
    if (isBelowOverlays && state.routes[0].name !== path[0].key) return reset(key, params);

    const last = path[path.length - 1];
    // If the user opens the stack in which they already are, go to its first scene.
    if (last.kind === 'stack' && containers.some((open) => open.scene === last))
      path.push(initialChild(last));
    openRoute(container, path, params, goesBack);
  };

  const replace = (key: SceneKey, params?: SceneParams) => {
    const { scene, state } = openScenes(root).containers.at(-1)!;
    if (scene.kind === 'stack' && scene.children.some((child) => child.key === key))
      navigationRef.dispatch({ ...StackActions.replace(key, params), target: state.key });
    // The scene is elsewhere in the tree. Opening it there would leave the current scenes open
    // below it, so close all of them.
    else reset(key, params);
  };

  const onChange = () => {
    const scenes = openScenes(root);
    const next = keyInFront(scenes);
    if (next !== current) previous = current;
    current = next;
    const containers = scenes.containers.map(({ scene }) => scene);
    const isOverlay = containers.length === 1;
    setCurrentScene({
      key: next,
      // The scene below an overlay stays visible: keep its settings for the tab bar and the side
      // menu.
      ...(!isOverlay && {
        hidesTabBar: [...containers, scenes.front].some(({ hideTabBar }) => hideTabBar),
        locksDrawer: !!scenes.front.drawerLocked,
      }),
    });
  };

  /** Returns the scene that would be in front if only these routes were open. */
  const frontOf = (state: NavigationState, routes: NavigationState['routes']) =>
    keyInFront(openScenes(root, { ...state, routes, index: routes.length - 1 }));

  const previousScene = () => {
    const state = navigationRef.getRootState();
    if (!state || state.routes.length < 2) return previous;
    return frontOf(state, state.routes.slice(0, -1));
  };

  const uncoveredScene = () => {
    const state = navigationRef.getRootState();
    return state && frontOf(state, state.routes.slice(0, 1));
  };

  const sceneId = () => {
    const state = navigationRef.getRootState();
    const messages = root.children.filter((scene) => scene.isMessage);
    const isMessage = ({ name }: Route) => messages.some(({ key }) => key === name);
    const index = state?.routes.findLastIndex((route) => !isMessage(route));
    return state && findFocusedRoute({ ...state, index })?.key;
  };

  const plugIn = () => {
    onChange();
    plugInNavigator({
      open: (key, params) => navigate(key, params, false),
      pop: () => {
        if (navigationRef.canGoBack()) navigationRef.goBack();
      },
      close(key, isTarget) {
        if (!isTarget) return closeVisible(key);
        closeRoute(({ name, params }) => name === key && isTarget(params ?? {}));
        // Also discard the draft. If the user has closed the form before its request succeeded, the
        // draft would be restored when the form is opened again.
        discardDrafts(key, isTarget);
      },
      closeScene,
      closeForm(id) {
        scenesOfForm(id).forEach(closeScene);
        discardDraft(id);
      },
      popTo: (key) => navigate(key, undefined, true),
      refresh: (params) => navigationRef.dispatch(CommonActions.setParams(params)),
      replace,
      reset,
      openDrawer: () => {
        if (!isDrawerLocked()) navigationRef.dispatch(DrawerActions.openDrawer());
      },
      closeDrawer: () => navigationRef.dispatch(DrawerActions.closeDrawer()),
      currentScene: () => (navigationRef.isReady() ? keyInFront(openScenes(root)) : undefined),
      sceneId,
      params: () => (navigationRef.isReady() ? navigationRef.getCurrentRoute()?.params : undefined),
      previousScene,
      uncoveredScene,
    });
  };

  return { onChange, plugIn };
}

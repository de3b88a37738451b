import {
  CommonActions,
  createNavigationContainerRef,
  DrawerActions,
  findFocusedRoute,
  StackActions,
  type NavigationState,
  type PartialState,
} from '@react-navigation/native';
import equal from 'fast-deep-equal';
import { discardDraft, discardDrafts, scenesOfForm } from '@/components/forms/drafts';
import { plugInNavigator } from '@/core/router';
import type { SceneKey, SceneParams } from '@/core/sceneKeys';
import { isDrawerLocked, setCurrentScene } from './currentScene';
import { initialChild, pathTo, type Container, type Scene } from './tree';

type State = NavigationState | PartialState<NavigationState>;
/** The parameters with which React Navigation opens a nested navigator. */
type NestedParams = { screen?: string; params?: NestedParams };

export const navigationRef = createNavigationContainerRef<any>();

/** Returns the open containers, from the outermost to the innermost, and the scene in front. */
function openScenes(root: Container, state: State | undefined) {
  const containers: { scene: Container; state: State }[] = [];
  let scene: Scene = root;
  let nested: NestedParams | undefined;
  while (scene.kind !== 'screen') {
    if (!state) {
      // This container isn't rendered yet. It will open the scene in its parameters, or else its
      // first one.
      const { children }: Container = scene;
      scene = children.find(({ key }) => key === nested?.screen) ?? initialChild(scene);
      nested = nested?.params;
      continue;
    }
    containers.push({ scene, state });
    const route: State['routes'][number] = state.routes[state.index ?? state.routes.length - 1];
    scene = scene.children.find((child) => child.key === route.name)!;
    state = route.state;
    nested = route.params;
  }
  return { containers, front: scene };
}

/**
 * The key of the scene in front. Tabs that consist of one screen get an underscore before their
 * key.
 */
const nameOf = ({ containers, front }: ReturnType<typeof openScenes>) =>
  containers.at(-1)?.scene.kind === 'tabs' ? `_${front.key}` : front.key;

type NestedRoute = { name: string; params?: object; pop: boolean };

/** Converts a path in the scene tree to the nested parameters of React Navigation. */
function toNestedRoute(
  parent: Container,
  [scene, ...rest]: Scene[],
  params?: SceneParams,
): NestedRoute {
  // If the first scene of a stack is opened, go back to it instead of opening it a second time.
  const pop = scene === initialChild(parent);
  // If only a container is opened, pass the parameters on to its first screen.
  if (!rest.length && scene.kind !== 'screen' && params) rest = [initialChild(scene)];
  if (scene.kind === 'screen' || !rest.length) return { name: scene.key, params, pop };
  const { name: screen, ...next } = toNestedRoute(scene, rest, params);
  // With `initial: false`, React Navigation opens the first scene of the stack below this one, so
  // that Back leads there.
  const initial = scene.kind !== 'stack' || !!initialChild(scene).needsRecord;
  return { name: scene.key, params: { screen, ...next, initial }, pop };
}

/** The ids of the records among the parameters of a scene. */
export const idsIn = (params: object = {}) =>
  Object.values(params).flatMap((each) => each?.id ?? []);

type Route = State['routes'][number];
type Place = { state: State; route: Route };

/** The path to a route in the navigation state, from the outermost navigator inwards. */
function findRoute(
  state: State | undefined,
  isMeant: (route: Route) => boolean,
): Place[] | undefined {
  for (const route of state?.routes ?? []) {
    const inner = isMeant(route) ? [] : findRoute(route.state, isMeant);
    if (inner) return [{ state: state!, route }, ...inner];
  }
  return undefined;
}

/** Whether a navigator has an earlier scene or tab to go back to. */
const canGoBack = ({ type, index, history }: State) =>
  type === 'stack' ? index! > 0 : (history ?? []).length > 1;

/** Returns the stack of overlays, and the stacks that contain the scene below them. */
function visibleStacks() {
  const stacks: State[] = [];
  let state: State | undefined = navigationRef.getRootState();
  let index = 0;
  while (state) {
    if (state.type === 'stack') stacks.push(state);
    state = state.routes[index]?.state;
    index = state?.index ?? 0;
  }
  return stacks;
}

/** Closes a scene, wherever it is open. If it is the only one in its stack, closes the stack. */
const closeRoute = (isMeant: (route: Route) => boolean) => {
  const path = findRoute(navigationRef.getRootState(), isMeant);
  const { state, route } = path?.findLast(({ state: parent }) => parent.routes.length > 1) ?? {};
  if (state?.type === 'stack' && route !== state.routes[0])
    navigationRef.dispatch({ ...StackActions.pop(), source: route!.key, target: state.key });
};

const closeScene = (id: string) => {
  const [, ...path] = findRoute(navigationRef.getRootState(), ({ key }) => key === id) ?? [];
  const isShown = path.every(({ state, route }) => state.routes[state.index!] === route);
  // A tab can't be closed: go back to the previous one.
  const tabs = path.findLast(({ state }) => canGoBack(state))?.state;
  if (isShown && tabs) navigationRef.dispatch({ ...CommonActions.goBack(), target: tabs.key });
  else closeRoute(({ key }) => key === id);
};

/**
 * Connects React Navigation to `Router`. A scene key can be in several stacks: `Router` opens the
 * scene that is closest to the current one.
 */
export function connectRouter(root: Container) {
  let current: string | undefined;
  let previous: string | undefined;

  const opened = () => openScenes(root, navigationRef.getRootState());

  const reset = (key: SceneKey, params?: SceneParams) => {
    const { name, params: inner } = toNestedRoute(root, pathTo(root, key)!, params);
    navigationRef.dispatch(CommonActions.reset({ index: 0, routes: [{ name, params: inner }] }));
  };

  const navigate = (key: SceneKey, params: SceneParams | undefined, goesBack: boolean) => {
    const containers = opened().containers.reverse();
    // Prefer the overlay with this key to the scene in another tab, so that Back returns to the
    // current scene.
    const isOverlayKey = pathTo(root, key)?.length === 1;
    const nearest = containers.find(({ scene }) => {
      const path = pathTo(scene, key);
      return path && (path.length === 1 || !isOverlayKey);
    });
    if (!nearest) throw new Error(`There is no scene "${key}"`);
    const { scene, state } = nearest;
    const path = pathTo(scene, key)!;

    if (scene.kind === 'lightbox' && path[0].kind !== 'screen') {
      if (state.routes.length > 1) {
        // The scene is below the overlays. Close them all, then search again from the scene that is
        // in front now.
        navigationRef.dispatch({ ...StackActions.popToTop(), target: state.key });
        return navigate(key, params, goesBack);
      }
      // A video meeting has replaced the whole app. Reset the scenes to end the meeting, or it
      // would continue unseen.
      if (state.routes[0].name !== path[0].key) return reset(key, params);
    }

    const last = path[path.length - 1];
    // If the user opens the stack in which they already are, go to its first scene.
    if (last.kind === 'stack' && containers.some((around) => around.scene === last))
      path.push(initialChild(last));
    const { name, params: inner, pop } = toNestedRoute(scene, path, params);
    // Show the same message only once, for example when two requests fail without a connection.
    const isShown = (route: Route) => route.name === name && equal(route.params, inner);
    if (last.isMessage && state.routes.some(isShown)) return;
    const front = state.routes.at(-1)!;
    const isSameForm = front.name === name && equal(idsIn(front.params), idsIn(inner));
    const opensOver = last.isMessage || (last.isForm && !isSameForm);
    // With `merge`, a scene keeps its parameters when the user goes back to it.
    const options = { pop: pop || goesBack, merge: goesBack };
    navigationRef.dispatch({
      ...(opensOver
        ? StackActions.push(name, inner)
        : CommonActions.navigate(name, inner, options)),
      target: state.key,
    });
  };

  const replace = (key: SceneKey, params?: SceneParams) => {
    const { containers } = opened();
    const { scene, state } = containers[containers.length - 1];
    if (scene.kind === 'stack' && scene.children.some((child) => child.key === key))
      navigationRef.dispatch({ ...StackActions.replace(key, params), target: state.key });
    // The scene is elsewhere in the tree. Opening it there would leave the current scenes open
    // below it, so close all of them.
    else reset(key, params);
  };

  const onChange = () => {
    const scenes = opened();
    const next = nameOf(scenes);
    if (next !== current) previous = current;
    current = next;
    const around = scenes.containers.map(({ scene }) => scene);
    const isOverlay = around.length === 1;
    setCurrentScene({
      key: next,
      // The scene below an overlay stays visible: keep its settings for the tab bar and the side
      // menu.
      ...(!isOverlay && {
        hidesTabBar: [...around, scenes.front].some(({ hideTabBar }) => hideTabBar),
        locksDrawer: !!scenes.front.drawerLocked,
      }),
    });
  };

  /** Returns the scene that would be in front if only these routes were open. */
  const frontOf = (state: NavigationState, routes: NavigationState['routes']) =>
    nameOf(openScenes(root, { ...state, routes, index: routes.length - 1 }));

  /**
   * If the current scene is an overlay, returns the scene below it. Otherwise, returns the scene
   * that was in front before.
   */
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
      close(key, isMeant) {
        if (isMeant) {
          closeRoute(({ name, params }) => name === key && isMeant(params ?? {}));
          // Also discard the draft. If the user has closed the form before its request succeeded,
          // the draft would be restored when the form is opened again.
          return discardDrafts(key, isMeant);
        }
        for (const { key: target, routes } of visibleStacks()) {
          const source = routes.find(({ name }) => name === key)?.key;
          if (source) return navigationRef.dispatch({ ...StackActions.pop(), source, target });
        }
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
      currentScene: () => (navigationRef.isReady() ? nameOf(opened()) : undefined),
      sceneId,
      params: () => (navigationRef.isReady() ? navigationRef.getCurrentRoute()?.params : undefined),
      previousScene,
      uncoveredScene,
    });
  };

  return { onChange, plugIn };
}

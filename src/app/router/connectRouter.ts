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
import { discardDrafts } from '@/components/forms/drafts';
import { plugInNavigator } from '@/core/router';
import type { SceneKey, SceneParams } from '@/core/sceneKeys';
import { isDrawerLocked, setCurrentScene } from './currentScene';
import { initialChild, pathTo, type Container, type Scene } from './tree';

type State = NavigationState | PartialState<NavigationState>;
/** What a container was opened with. */
type Wanted = { screen?: string; params?: Wanted };

export const navigationRef = createNavigationContainerRef<any>();

/** The containers that are open, from the outermost to the one in front, and the scene in front. */
function openScenes(root: Container, state: State | undefined) {
  const containers: { scene: Container; state: State }[] = [];
  let scene: Scene = root;
  let wanted: Wanted | undefined;
  while (scene.kind !== 'screen') {
    if (!state) {
      // Not drawn yet: it will show the child that it was opened for, or its first.
      const { children }: Container = scene;
      scene = children.find(({ key }) => key === wanted?.screen) ?? initialChild(scene);
      wanted = wanted?.params;
      continue;
    }
    containers.push({ scene, state });
    const route: State['routes'][number] = state.routes[state.index ?? state.routes.length - 1];
    scene = scene.children.find((child) => child.key === route.name)!;
    state = route.state;
    wanted = route.params;
  }
  return { containers, front: scene };
}

type Step = { name: string; params?: object; pop: boolean };

/** The values for React Navigation that lead down a path, with the parameters at its end. */
function nested(parent: Container, [scene, ...rest]: Scene[], params?: SceneParams): Step {
  // The first scene of a stack never lies on itself: who opens it goes back to it.
  const pop = scene === initialChild(parent);
  // What a container is opened with is meant for the screen that it shows first.
  if (!rest.length && scene.kind !== 'screen' && params) rest = [initialChild(scene)];
  if (scene.kind === 'screen' || !rest.length) return { name: scene.key, params, pop };
  const { name: screen, ...next } = nested(scene, rest, params);
  // Not initial: going back from a scene deep in a stack leads to the stack's own first scene.
  const initial = scene.kind !== 'stack' || !!initialChild(scene).needsRecord;
  return { name: scene.key, params: { screen, ...next, initial }, pop };
}

/** The ids of the records among the parameters of a scene. */
const idsIn = (params: object = {}) => Object.values(params).flatMap((each) => each?.id ?? []);

type Route = State['routes'][number];
type Place = { state: State; route: Route };

/** Where a scene stands, from the outside in. */
function placesOf(
  state: State | undefined,
  isMeant: (route: Route) => boolean,
): Place[] | undefined {
  for (const route of state?.routes ?? []) {
    const inner = isMeant(route) ? [] : placesOf(route.state, isMeant);
    if (inner) return [{ state: state!, route }, ...inner];
  }
  return undefined;
}

/** Plugs the navigator behind the router handle; scenes are looked for from the one in front outwards. */
export function connectRouter(root: Container) {
  let current: string | undefined;
  let previous: string | undefined;

  const opened = () => openScenes(root, navigationRef.getRootState());

  const nameOf = ({ containers, front }: ReturnType<typeof opened>) =>
    containers[containers.length - 1]?.scene.kind === 'tabs' ? `_${front.key}` : front.key;

  const reset = (key: SceneKey, params?: SceneParams) => {
    const { name, params: inner } = nested(root, pathTo(root, key)!, params);
    navigationRef.dispatch(CommonActions.reset({ index: 0, routes: [{ name, params: inner }] }));
  };

  const navigate = (key: SceneKey, params: SceneParams | undefined, goesBack: boolean) => {
    const containers = opened().containers.reverse();
    const canLieOver = pathTo(root, key)?.length === 1;
    for (const { scene, state } of containers) {
      const path = pathTo(scene, key);
      if (!path) continue;
      // Not the one that belongs to another list: the way back would lead there.
      if (canLieOver && path.length > 1) continue;
      const isOfApp = scene.kind === 'lightbox' && path[0].kind !== 'screen';
      if (isOfApp && state.routes.length > 1) {
        // Closes what lies over the app, then looks for the scene again from the one under that.
        navigationRef.dispatch({ ...StackActions.popToTop(), target: state.key });
        navigate(key, params, goesBack);
        return;
      }
      if (isOfApp && !state.routes.some(({ name }) => name === path[0].key)) {
        // A scene that replaces the app, such as a meeting, must end instead of running on unseen.
        reset(key, params);
        return;
      }
      const last = path[path.length - 1];
      // Who is somewhere in a stack and opens it wants to see its first scene.
      if (last.kind === 'stack' && containers.some((around) => around.scene === last))
        path.push(initialChild(last));
      const { name, params: inner, pop } = nested(scene, path, params);
      // Two requests that fail without a network show one message.
      const isShown = (route: Route) => route.name === name && equal(route.params, inner);
      if (last.isMessage && state.routes.some(isShown)) return;
      const front = state.routes.at(-1)!;
      const isSameForm = front.name === name && equal(idsIn(front.params), idsIn(inner));
      if (last.isMessage || (last.isForm && !isSameForm)) {
        navigationRef.dispatch({ ...StackActions.push(name, inner), target: state.key });
        return;
      }
      navigationRef.dispatch({
        // Merged, a scene that is gone back to keeps what it was opened with.
        ...CommonActions.navigate(name, inner, { pop: pop || goesBack, merge: goesBack }),
        target: state.key,
      });
      return;
    }
    throw new Error(`There is no scene "${key}"`);
  };

  const replace = (key: SceneKey, params?: SceneParams) => {
    const { containers } = opened();
    const { scene, state } = containers[containers.length - 1];
    if (scene.kind === 'stack' && scene.children.some((child) => child.key === key))
      navigationRef.dispatch({ ...StackActions.replace(key, params), target: state.key });
    // Elsewhere in the tree nothing of the scenes before may stay behind the new one.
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
      // Under an overlay the scene before is still to be seen, and must not move.
      ...(!isOverlay && {
        hidesTabBar: [...around, scenes.front].some(({ hideTabBar }) => hideTabBar),
        locksDrawer: !!scenes.front.drawerLocked,
      }),
    });
  };

  /** The scene that is in front if only these routes are open. */
  const frontOf = (state: NavigationState, routes: NavigationState['routes']) =>
    nameOf(openScenes(root, { ...state, routes, index: routes.length - 1 }));

  /** Under an overlay that is the scene which it lies over, whatever was in front in between. */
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

  /** What lies over the app, and the stacks in which the scene under that stands. */
  function stacksInSight() {
    const stacks: State[] = [];
    let state: State | undefined = navigationRef.getRootState();
    let place = 0;
    while (state) {
      if (state.type === 'stack') stacks.push(state);
      state = state.routes[place]?.state;
      place = state?.index ?? 0;
    }
    return stacks;
  }

  /** Closes a scene wherever it stands, and the stack with it that held nothing else. */
  const closeBehind = (isMeant: (route: Route) => boolean) => {
    const places = placesOf(navigationRef.getRootState(), isMeant);
    const { state, route } = places?.findLast((place) => place.state.routes.length > 1) ?? {};
    if (state?.type === 'stack' && route !== state.routes[0])
      navigationRef.dispatch({ ...StackActions.pop(), source: route!.key, target: state.key });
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
          closeBehind(({ name, params }) => name === key && isMeant(params ?? {}));
          // The form may be closed already: it must not come back with what was sent.
          return discardDrafts(key, isMeant);
        }
        for (const { key: target, routes } of stacksInSight()) {
          const source = routes.find(({ name }) => name === key)?.key;
          if (source) return navigationRef.dispatch({ ...StackActions.pop(), source, target });
        }
      },
      closeScene(id) {
        // A tab can't be closed: go back to the one before.
        if (navigationRef.getCurrentRoute()?.key === id) navigationRef.goBack();
        else closeBehind(({ key }) => key === id);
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

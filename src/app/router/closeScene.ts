import { CommonActions, StackActions } from '@react-navigation/native';
import type { SceneKey } from '@/core/sceneKeys';
import { navigationRef, type Route, type State } from './openScenes';

type Position = { state: State; route: Route };

/** The path to a route in the navigation state, from the outermost navigator inwards. */
function findRoute(
  state: State | undefined,
  isTarget: (route: Route) => boolean,
): Position[] | undefined {
  for (const route of state?.routes ?? []) {
    const innerPath = isTarget(route) ? [] : findRoute(route.state, isTarget);
    if (innerPath) return [{ state: state!, route }, ...innerPath];
  }
  return undefined;
}

/** Closes a scene, wherever it is open. If it is the only one in its stack, closes the stack. */
export const closeRoute = (isTarget: (route: Route) => boolean) => {
  const path = findRoute(navigationRef.getRootState(), isTarget);
  const { state, route } = path?.findLast(({ state: parent }) => parent.routes.length > 1) ?? {};
  if (state?.type === 'stack' && route !== state.routes[0])
    navigationRef.dispatch({ ...StackActions.pop(), source: route!.key, target: state.key });
};

const canGoBack = ({ type, index, history }: State) =>
  type === 'stack' ? index! > 0 : (history ?? []).length > 1;

/** Closes the scene with this `sceneId()`. */
export const closeScene = (id: string) => {
  const [, ...path] = findRoute(navigationRef.getRootState(), ({ key }) => key === id) ?? [];
  const isShown = path.every(({ state, route }) => state.routes[state.index!] === route);
  // A tab can't be closed: go back to the previous one.
  const tabs = path.findLast(({ state }) => canGoBack(state))?.state;
  if (isShown && tabs) navigationRef.dispatch({ ...CommonActions.goBack(), target: tabs.key });
  else closeRoute(({ key }) => key === id);
};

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

/** Closes an overlay or a scene in the current stack, even if others cover it. */
export const closeVisible = (key: SceneKey) => {
  for (const stack of visibleStacks()) {
    const source = stack.routes.find(({ name }) => name === key)?.key;
    if (source) return navigationRef.dispatch({ ...StackActions.pop(), source, target: stack.key });
  }
};

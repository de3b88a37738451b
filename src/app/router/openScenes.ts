import { createNavigationContainerRef } from '@react-navigation/native';
import type { NavigationState, PartialState } from '@react-navigation/native';
import { initialChild, type Container, type Scene } from './tree';

// Finds out from React Navigation's state which scenes are open.

export const navigationRef = createNavigationContainerRef<any>();

export type State = NavigationState | PartialState<NavigationState>;
export type Route = State['routes'][number];

/** The parameters with which React Navigation opens a nested navigator. */
type NestedParams = { screen?: string; params?: NestedParams };

export type OpenContainer = { scene: Container; state: State };

/** Returns the open containers, from the outermost to the innermost, and the scene in front. */
export function openScenes(
  root: Container,
  state = navigationRef.getRootState() as State | undefined,
) {
  const containers: OpenContainer[] = [];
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
    const route: Route = state.routes[state.index ?? state.routes.length - 1];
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
export const keyInFront = ({ containers, front }: ReturnType<typeof openScenes>) =>
  containers.at(-1)?.scene.kind === 'tabs' ? `_${front.key}` : front.key;

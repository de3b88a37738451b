import { CommonActions, StackActions } from '@react-navigation/native';
import equal from 'fast-deep-equal';
import type { SceneParams } from '@/core/sceneKeys';
import { navigationRef, type OpenContainer } from './openScenes';
import { initialChild, type Container, type Scene } from './tree';

type NestedRoute = { name: string; params?: object; pop: boolean };

/** Converts a path in the scene tree to the nested parameters of React Navigation. */
export function toNestedRoute(
  parent: Container,
  [scene, ...rest]: Scene[],
  params?: SceneParams,
): NestedRoute {
  // If the first scene of a stack is opened, go back to it instead of opening it a second time.
  const pop = scene === initialChild(parent);
  // If the target contains other scenes, pass the parameters on to its first screen.
  if (!rest.length && scene.kind !== 'screen' && params) rest = [initialChild(scene)];
  if (scene.kind === 'screen' || !rest.length) return { name: scene.key, params, pop };
  const { name: screen, ...next } = toNestedRoute(scene, rest, params);
  // With `initial: false`, React Navigation opens the first scene of the stack below this one, so
  // that Back leads there. This isn't possible if the first scene needs a record.
  const initial = scene.kind !== 'stack' || !!initialChild(scene).needsRecord;
  return { name: scene.key, params: { screen, ...next, initial }, pop };
}

/** The ids of the records among the parameters of a scene. */
export const idsIn = (params: object = {}) =>
  Object.values(params).flatMap((value) => value?.id ?? []);

/**
 * Opens the last scene of `path`. The path starts in a container that is already open, such as a
 * tab.
 */
export function openRoute(
  { scene: container, state }: OpenContainer,
  path: Scene[],
  sceneParams: SceneParams | undefined,
  goesBack: boolean,
) {
  const { name, params, pop } = toNestedRoute(container, path, sceneParams);
  const { isMessage, isForm } = path.at(-1)!;
  // Show the same message only once, for example when two requests fail without a connection.
  const isOpen = state.routes.some((route) => route.name === name && equal(route.params, params));
  if (isMessage && isOpen) return;

  const front = state.routes.at(-1)!;
  const isSameForm = front.name === name && equal(idsIn(front.params), idsIn(params));
  const opensOver = isMessage || (isForm && !isSameForm);
  navigationRef.dispatch({
    ...(opensOver
      ? StackActions.push(name, params)
      : // With `merge`, a scene keeps its parameters when the user goes back to it.
        CommonActions.navigate(name, params, { pop: pop || goesBack, merge: goesBack })),
    target: state.key,
  });
}

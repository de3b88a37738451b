import { plugInNavigator } from '@/core/router';
import type { SceneKey, SceneParams } from '@/core/sceneKeys';

/**
 * Replaces the navigation. `current` is the open scene. Returns the navigation calls that
 * components make.
 */
export const mockNavigator = (current: string, previous?: string) => {
  const calls: string[] = [];
  const callParams: SceneParams[] = [];
  const to = (verb: string) => (key: SceneKey, params?: SceneParams) => {
    calls.push(`${verb} ${key}`);
    callParams.push(params ?? {});
  };
  plugInNavigator({
    open: to('open'),
    close: to('close'),
    closeScene: () => void calls.push('pop'),
    closeForm: () => void calls.push('pop'),
    popTo: to('popTo'),
    replace: to('replace'),
    reset: to('reset'),
    pop: () => void calls.push('pop'),
    refresh: (params) => {
      calls.push('refresh');
      callParams.push(params);
    },
    openDrawer: () => void calls.push('openDrawer'),
    closeDrawer: () => void calls.push('closeDrawer'),
    currentScene: () => current,
    params: () => callParams.at(-1),
    previousScene: () => previous,
    sceneId: () => current,
    uncoveredScene: () => current,
  });
  return { calls, callParams };
};

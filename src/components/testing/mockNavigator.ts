/*
 * Plugs in a navigator that records calls instead of changing scenes. The returned arrays are the
 * ones it keeps filling, so a test can read them after each step.
 */
import { plugInNavigator } from '@/core/router';
import type { SceneKey, SceneParams } from '@/core/sceneKeys';

/** Replaces the navigation. Returns the calls that components make to it. */
export const mockNavigator = (currentScene: string, previousScene?: string) => {
  const calls: string[] = [];
  const callParams: SceneParams[] = [];
  const record = (verb: string) => (key: SceneKey, params?: SceneParams) => {
    // Logged as verb and key, such as `open` followed by the scene's key.
    calls.push(`${verb} ${key}`);
    callParams.push(params ?? {});
  };
  plugInNavigator({
    open: record('open'),
    close: record('close'),
    // Logged as `pop`, just like `closeForm` and `pop`: tests can't tell the three apart.
    closeScene: () => void calls.push('pop'),
    closeForm: () => void calls.push('pop'),
    popTo: record('popTo'),
    replace: record('replace'),
    reset: record('reset'),
    pop: () => void calls.push('pop'),
    refresh: (params) => {
      calls.push('refresh');
      callParams.push(params);
    },
    openDrawer: () => void calls.push('openDrawer'),
    closeDrawer: () => void calls.push('closeDrawer'),
    currentScene: () => currentScene,
    // The latest recorded params, or undefined before the first.
    params: () => callParams.at(-1),
    previousScene: () => previousScene,
    sceneId: () => currentScene,
    uncoveredScene: () => currentScene,
  });
  return { calls, callParams };
};

/*
 * Plugs in a navigator that only takes notes: what was asked goes to one list, the params to
 * another, and both are returned live.
 */
import { plugInNavigator } from '@/core/router';
import type { SceneKey, SceneParams } from '@/core/sceneKeys';

/** Stands in for the scenes: says which one is in front, and lists what a component asks of them. */
export const watchScenes = (current: string, previous?: string) => {
  const asked: string[] = [];
  const given: SceneParams[] = [];
  const to = (verb: string) => (key: SceneKey, params?: SceneParams) => {
    asked.push(`${verb} ${key}`);
    // Missing params are noted as `{}`. Pops and drawer calls add nothing here, so the two lists
    // can't be matched by index.
    given.push(params ?? {});
  };
  plugInNavigator({
    open: to('open'),
    close: to('close'),
    popTo: to('popTo'),
    replace: to('replace'),
    reset: to('reset'),
    pop: () => void asked.push('pop'),
    refresh: (params) => {
      asked.push('refresh');
      given.push(params);
    },
    openDrawer: () => void asked.push('openDrawer'),
    closeDrawer: () => void asked.push('closeDrawer'),
    // Stays the same even after an `open`.
    currentScene: () => current,
    params: () => given.at(-1),
    previousScene: () => previous,
    sceneId: () => current,
    uncoveredScene: () => current,
  });
  return { asked, given };
};

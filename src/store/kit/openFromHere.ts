import { Router, type SceneParams } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';

/** For what is fetched before it opens: whoever has gone elsewhere meanwhile stays there. */
export const openFromHere = () => {
  const scene = Router.uncoveredScene();
  return (key: SceneKey, params?: SceneParams) => {
    if (Router.uncoveredScene() === scene) Router.open(key, params);
  };
};

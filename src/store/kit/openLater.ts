import { Router, type SceneParams } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { sameAccount } from './sameAccount';

/** Gives what was in front time to close. Nobody else sees the scene who signs in meanwhile. */
export const openLater = (key: SceneKey, params?: SceneParams, wait = 1000) => {
  const isWanted = sameAccount();
  setTimeout(() => isWanted() && Router.open(key, params), wait);
};

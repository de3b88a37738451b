import { Router } from '@/core/router';

/** Closes the scene that waited for an answer. Whoever has left it meanwhile stays where they are. */
export const popFrom = (scene: string | undefined) => {
  if (Router.currentScene() === scene) Router.pop();
};

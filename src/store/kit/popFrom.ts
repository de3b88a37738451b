import { Router } from '@/core/router';

/**
 * Closes the scene that waited for an answer, and says whether it did. Whoever has left it meanwhile
 * stays where they are; a message that lies over it, as of an earlier try, is not leaving it.
 */
export const popFrom = (scene: string | undefined): boolean => {
  if (Router.currentScene() === 'notificationModal' && Router.previousScene() === scene)
    Router.close('notificationModal');
  if (Router.currentScene() !== scene) return false;
  Router.pop();
  return true;
};

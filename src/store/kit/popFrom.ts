import { delay } from 'redux-saga/effects';
import { Router } from '@/core/router';

/** A scene that waits for an answer. It is told from another of its key by the booking that it is about. */
export type Waiting = { key: string | undefined; booking?: unknown };

export const sceneInFront = (): Waiting => ({
  key: Router.currentScene(),
  booking: Router.params()?.booking,
});

/**
 * Closes the scene that waited for an answer, and says whether it did. Whoever has left it meanwhile
 * stays where they are; a message that lies over it, as of an earlier try, is not leaving it.
 */
export const popFrom = ({ key, booking }: Waiting): boolean => {
  if (Router.currentScene() === 'notificationModal' && Router.previousScene() === key)
    Router.close('notificationModal');
  const now = sceneInFront();
  if (now.key !== key || (booking && now.booking !== booking)) return false;
  Router.pop();
  return true;
};

/** Milliseconds between two looks at what lies over a scene. */
const MOMENT = 200;

/** Waits while something lies over the scene, such as a notification. False when the user has left it. */
export function* isBackInFront(key: Waiting['key']): Generator<any, boolean, any> {
  while (Router.currentScene() !== key && Router.uncoveredScene() === key) yield delay(MOMENT);
  return Router.currentScene() === key;
}

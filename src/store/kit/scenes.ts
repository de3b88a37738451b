import { Router } from '@/core/router';
import type { ParamsOf, SceneKey, SceneParams } from '@/core/sceneKeys';
import { rememberAccount } from './account';
import { closeMessagesOf } from './messages';

/**
 * Closes the scene with this `Router.sceneId()`, and the messages about it, unless the user has
 * left the scene. Returns whether the scene was closed.
 */
export const closeIfInFront = (id: string | undefined): boolean => {
  if (!id || Router.sceneId() !== id) return false;
  closeMessagesOf(id);
  Router.closeScene(id);
  return true;
};

/**
 * Calls `close`. If this closes the scene in front, also closes the messages about that scene, and
 * returns true.
 */
const closeWithMessages = (close: () => void): boolean => {
  const inFront = Router.sceneId();
  close();
  const wasInFront = Router.sceneId() !== inFront;
  if (wasInFront) closeMessagesOf(inFront);
  return wasInFront;
};

/**
 * Closes a saved form and discards its draft, even if the user has left the form. Returns whether
 * the form was in front.
 */
export const closeForm = (id: string | undefined) =>
  closeWithMessages(() => id && Router.closeForm(id));

/** A new order has no id yet: the object itself identifies it. */
const idOf = (booking: unknown) => (booking as { id?: unknown } | undefined)?.id ?? booking;

/**
 * Closes these scenes of a booking wherever they are open, for example a saved form, which the user
 * mustn't send twice. Returns whether one of them was in front.
 */
export const closeScenesOf = (booking: unknown, ...keys: SceneKey[]) =>
  closeWithMessages(() => {
    for (const key of keys) Router.close(key, (params) => idOf(params.booking) === idOf(booking));
  });

/** Returns a function that opens a scene later, unless the user has gone elsewhere meanwhile. */
export const openFromHere = () => {
  const scene = Router.uncoveredScene();
  return (key: SceneKey, params?: SceneParams) => {
    if (Router.uncoveredScene() === scene) Router.open(key, params);
  };
};

/**
 * Opens a scene after a delay, so that other scenes can close first. Does nothing if another user
 * has signed in meanwhile.
 */
export const openLater = <Key extends SceneKey>(
  key: Key | (() => Key),
  params?: ParamsOf<Key>,
  wait = 1000,
) => {
  const isSameAccount = rememberAccount();
  const open = () =>
    Router.open<SceneKey>(typeof key === 'function' ? key() : key, params as SceneParams);
  setTimeout(() => isSameAccount() && open(), wait);
};

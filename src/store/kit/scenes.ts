import { delay } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { hasFields } from '@/core/hasFields';
import { Router } from '@/core/router';
import type { ParamsOf, SceneKey, SceneParams } from '@/core/sceneKeys';
import { AccountStore } from '@/core/storage';
import { get } from '@/i18n';
import { openFile } from '@/platform/files';
import { closeMessagesOf, showMessage } from './messages';
import { sameAccount } from './requests';
import type { Saga } from './effects';

/**
 * Closes a form by its `Router.sceneId()`, and the messages about it. Does nothing if the user has
 * left the form; a message over it doesn't count as leaving. Returns whether the form was closed.
 */
export const closeIfInFront = (scene: string | undefined): boolean => {
  if (!scene || Router.sceneId() !== scene) return false;
  closeMessagesOf(scene);
  Router.closeScene(scene);
  return true;
};

/**
 * Closes scenes. If the form in front is one of them, also closes the messages about it, and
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
 * Closes a form whose record was saved, and discards its draft, even if the user has left the form
 * meanwhile. Returns whether it was in front.
 */
export const closeForm = (id: string | undefined) =>
  closeWithMessages(() => id && Router.closeForm(id));

/**
 * Identifies a booking by its id, because reloaded lists contain new objects. A new order has no id
 * yet: the object itself identifies it.
 */
const idOf = (booking: unknown) => (booking as { id?: unknown } | undefined)?.id ?? booking;

/**
 * Closes these scenes of a booking, such as its forms, even if the user has left them or opened
 * them again: what was saved must not be sent twice. Returns whether one of them was in front.
 */
export const closeScenesOf = (booking: unknown, ...keys: SceneKey[]) =>
  closeWithMessages(() => {
    for (const key of keys) Router.close(key, (params) => idOf(params.booking) === idOf(booking));
  });

const POLL_INTERVAL_MS = 200;

/**
 * Waits while overlays such as a notification cover the scene. Returns false if the user has left
 * it meanwhile.
 */
export function* waitUntilInFront(key: string | undefined): Saga<boolean> {
  while (Router.currentScene() !== key && Router.uncoveredScene() === key)
    yield delay(POLL_INTERVAL_MS);
  return Router.currentScene() === key;
}

const bookingLists: (string | undefined)[] = [
  'subCustomerMyBooking',
  'subTranslatorMyBooking',
  'subPotentialbooking',
  'subPlannedBookings',
  'subHistoricBooking',
  'dashboard',
];

/**
 * Whether a list of bookings is in front. The app may replace it by another scene without asking.
 */
export const isReadingBookings = () => bookingLists.includes(Router.currentScene());

/**
 * Scenes besides the lists of bookings in which the user can be interrupted: there is nothing to
 * lose.
 */
const interruptibleScenes: (string | undefined)[] = [
  undefined,
  'tenants',
  'todaysDashboard',
  'tabnotification',
  'subInbox',
  'subProfile',
  'subCalendar',
  '_blogs',
  '_surveys',
];

/**
 * Waits until the user is neither filling in a form, nor in a meeting, nor waiting for an
 * interpreter. Doesn't wait in `scene`, from which the user has started the action.
 */
export function* waitUntilInterruptible(scene?: string) {
  const canInterrupt = () =>
    isReadingBookings() || [scene, ...interruptibleScenes].includes(Router.currentScene());
  while (!canInterrupt()) yield delay(POLL_INTERVAL_MS);
}

/** Returns a function that opens a scene later, unless the user has gone elsewhere meanwhile. */
export const openFromHere = () => {
  const scene = Router.uncoveredScene();
  return (key: SceneKey, params?: SceneParams) => {
    if (Router.uncoveredScene() === scene) Router.open(key, params);
  };
};

/**
 * Opens a scene after a delay in which others can close, unless another user has signed in
 * meanwhile.
 */
export const openLater = <Key extends SceneKey>(
  key: Key | (() => Key),
  params?: ParamsOf<Key>,
  wait = 1000,
) => {
  const isWanted = sameAccount();
  const open = () =>
    Router.open<SceneKey>(typeof key === 'function' ? key() : key, params as SceneParams);
  setTimeout(() => isWanted() && open(), wait);
};

/**
 * Opens a downloaded file. If that fails, shows a general message instead of the device's error.
 */
export const openFetched = (path: string, mimeType?: string): Promise<void> =>
  openFile(path, mimeType).catch(() => showMessage('warning', get('SOMETHING_WENT_WRONG')));

const RESTORE_TIMEOUT_MS = 10_000;

/**
 * Whether the stored session is still being restored. `isSignedIn` is set at the end. If the
 * session has expired, the account is removed from the device instead.
 */
const isRestoring = async () =>
  !AppStore.getState().user.isSignedIn && hasFields(await AccountStore.getUserDetails());

/**
 * Waits until the session is restored. A link or a notification can start the app: without the
 * session, the dashboard would open over its scene, and the user's role isn't known yet.
 */
export const waitUntilRestored = async () => {
  const end = Date.now() + RESTORE_TIMEOUT_MS;
  while (Date.now() < end && (await isRestoring()))
    await new Promise((resolve) => setTimeout(resolve, 100));
};

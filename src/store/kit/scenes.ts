import type { ReactNode } from 'react';
import { delay } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { hasFields } from '@/core/hasFields';
import { Router } from '@/core/router';
import type { ParamsOf, SceneKey, SceneParams } from '@/core/sceneKeys';
import { AccountStore } from '@/core/storage';
import { get } from '@/i18n';
import { openFile } from '@/platform/files';

const accountId = () => AppStore.getState().user?.userDetails?.id;

/** Tells, for what comes a moment later, whether the account that is current now still is. */
export const sameAccount = () => {
  const id = accountId();
  return () => id === accountId();
};

type Outcome = 'success' | 'warning' | 'danger';

/** What a message says and offers besides its usual text. */
export type MessageOptions = {
  /** Other words in place of it. */
  label?: string;
  /** The one that it speaks of, whose number is shown. */
  booking?: { id?: number } | null;
  title?: string;
  /** The message as screen readers say it, where the text alone won't do. */
  voLabel?: string;
  /** Buttons in place of the one to say OK, as `modalButtons` makes them. */
  renderButtons?: (() => ReactNode) | null;
  /** Milliseconds until it comes: 500 unless something else is said, and 0 for at once. */
  wait?: number;
};

/** Tells the user how it went. An empty text means that they are being told already. */
export const showMessage = (
  notificationType: Outcome,
  label: string,
  about?: Omit<MessageOptions, 'wait' | 'label'>,
) => {
  if (label)
    Router.open('notificationModal', { notificationType, label, renderButtons: null, ...about });
};

/** The same when spinners and closing scenes are out of the way, whatever became of the worker. */
export const showMessageDelayed = (
  notificationType: Outcome,
  usual: string,
  { label = usual, wait = 500, ...about }: MessageOptions = {},
  isWanted = () => true,
) => {
  const show = () => isWanted() && showMessage(notificationType, label, about);
  if (wait) setTimeout(show, wait);
  else show();
};

/** A scene that waits for an answer. It is told from another of its key by the booking that it is about. */
export type Waiting = { key: string | undefined; booking?: unknown };

export const sceneInFront = (): Waiting => ({
  key: Router.currentScene(),
  booking: Router.params()?.booking,
});

/** A list that was loaded anew opens the same booking by another record. A new order has no id yet. */
const idOf = (booking: unknown) => (booking as { id?: unknown } | undefined)?.id ?? booking;

/** Closes the form of a booking that was taken, wherever it stands: it would be there to be sent again. */
export const closeFormOf = (booking: unknown, key: SceneKey) =>
  Router.close(key, (params) => idOf(params.booking) === idOf(booking));

/**
 * Closes the scene that waited for an answer, and says whether it did. Whoever has left it meanwhile
 * stays where they are; a message that lies over it, as of an earlier try, is not leaving it.
 */
export const closeIfInFront = ({ key, booking }: Waiting): boolean => {
  if (Router.currentScene() === 'notificationModal' && Router.previousScene() === key)
    Router.close('notificationModal');
  const now = sceneInFront();
  if (now.key !== key || (booking && idOf(now.booking) !== idOf(booking))) return false;
  Router.pop();
  return true;
};

/** The same for the form of a booking that must not be sent again: it also closes where it was left. */
export const closeForm = (form: Waiting): boolean => {
  const wasThere = closeIfInFront(form);
  if (!wasThere && form.booking) closeFormOf(form.booking, form.key as SceneKey);
  return wasThere;
};

/** Milliseconds between two looks at what lies over a scene. */
const MOMENT = 200;

/** Waits while something lies over the scene, such as a notification. False when the user has left it. */
export function* waitUntilInFront(key: Waiting['key']): Generator<any, boolean, any> {
  while (Router.currentScene() !== key && Router.uncoveredScene() === key) yield delay(MOMENT);
  return Router.currentScene() === key;
}

/** Anywhere else people may be in a meeting, wait for an interpreter, or have begun to write. */
const lists: (string | undefined)[] = [
  'subCustomerMyBooking',
  'subTranslatorMyBooking',
  'subPotentialbooking',
  'subPlannedBookings',
  'subHistoricBooking',
  'dashboard',
];

/** Whoever reads a list of bookings loses nothing when another scene takes its place. */
export const isReadingBookings = () => lists.includes(Router.currentScene());

/** Where nobody has begun anything: people start there, or read what they find again. */
const readings: (string | undefined)[] = [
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

/** Waits with what takes another scene's place until nobody is called away by it. */
export function* waitUntilInterruptible(): Generator<any, void, any> {
  while (!isReadingBookings() && !readings.includes(Router.currentScene())) yield delay(MOMENT);
}

/** For what is fetched before it opens: whoever has gone elsewhere meanwhile stays there. */
export const openFromHere = () => {
  const scene = Router.uncoveredScene();
  return (key: SceneKey, params?: SceneParams) => {
    if (Router.uncoveredScene() === scene) Router.open(key, params);
  };
};

/** Gives what was in front time to close. Nobody else sees the scene who signs in meanwhile. */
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

/** Shows a fetched file. What a phone says that has nothing to show it with is for developers. */
export const openFetched = (path: string, mimeType?: string): Promise<void> =>
  openFile(path, mimeType).catch(() => showMessage('warning', get('SOMETHING_WENT_WRONG')));

/** How long what started the app waits for the session; without one it then goes its way. */
const LIMIT = 10_000;

/** The role is the last thing that a restore sets before the first scene opens; it may also end in a sign-out. */
const isRestoring = async () =>
  !AppStore.getState().user.isSignedIn && hasFields(await AccountStore.getUserDetails());

/**
 * A link or a notification that started the app comes before its session is back: the dashboard
 * would open over what it leads to, and nobody knew yet who may see that.
 */
export const whenRestored = async () => {
  for (const end = Date.now() + LIMIT; Date.now() < end && (await isRestoring());)
    await new Promise((next) => setTimeout(next, 100));
};

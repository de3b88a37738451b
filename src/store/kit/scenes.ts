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

/** Remembers the current account. The returned function tells whether it is still signed in. */
export const sameAccount = () => {
  const id = accountId();
  return () => id === accountId();
};

type Outcome = 'success' | 'warning' | 'danger';

export type MessageOptions = {
  /** Replaces the usual text. */
  label?: string;
  title?: string;
  /** The text for screen readers, if it differs from the label. */
  voLabel?: string;
  /** The bookings that the message is about. It shows their ids. */
  bookingIds?: number[];
  /** The form that the message is about, by its `Router.sceneId()`: it closes together with that form. */
  formId?: string;
  /** Buttons to replace OK, made by `modalButtons`. */
  renderButtons?: (() => ReactNode) | null;
  /** Called when the message has closed, whatever closed it. */
  onClosed?: () => void;
  /** Milliseconds before the message opens. The default of 500 lets spinners and scenes close first. */
  wait?: number;
};

/** Opens a message. An empty text means that the user already sees one about the same failure. */
export const showMessage = (
  notificationType: Outcome,
  label: string,
  options?: Omit<MessageOptions, 'wait' | 'label'>,
) => {
  if (label)
    Router.open('notificationModal', { notificationType, label, renderButtons: null, ...options });
};

export const showMessageDelayed = (
  notificationType: Outcome,
  usualLabel: string,
  { label = usualLabel, wait = 500, ...options }: MessageOptions = {},
  isWanted = () => true,
) => {
  const show = () => isWanted() && showMessage(notificationType, label, options);
  if (wait) setTimeout(show, wait);
  else show();
};

export const closeMessagesOf = (form: string | undefined) =>
  Router.close('notificationModal', ({ formId }) => formId === form);

/**
 * Closes a form by its `Router.sceneId()`, with the messages about it. A form that the user has left stays
 * as it is. Returns whether it was in front: other messages may cover it.
 */
export const closeIfInFront = (form: string | undefined): boolean => {
  if (!form || Router.sceneId() !== form) return false;
  closeMessagesOf(form);
  Router.closeScene(form);
  return true;
};

/** Lists are reloaded while a form is open, so compare ids. A new order has none yet. */
const idOf = (booking: unknown) => (booking as { id?: unknown } | undefined)?.id ?? booking;

/**
 * Closes the forms of a booking, also those that the user has left or opened again: what was saved must
 * not be sent twice. Returns whether one of them was in front.
 */
export const closeFormsOf = (booking: unknown, ...keys: SceneKey[]): boolean => {
  const inFront = Router.sceneId();
  for (const key of keys) Router.close(key, (params) => idOf(params.booking) === idOf(booking));
  const wasInFront = Router.sceneId() !== inFront;
  if (wasInFront) closeMessagesOf(inFront);
  return wasInFront;
};

/** Milliseconds between two looks at what lies over a scene. */
const MOMENT = 200;

/** Waits while something lies over the scene, such as a notification. False when the user has left it. */
export function* waitUntilInFront(key: string | undefined): Generator<any, boolean, any> {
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

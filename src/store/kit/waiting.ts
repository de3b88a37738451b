import { delay } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { hasFields } from '@/core/hasFields';
import { Router } from '@/core/router';
import { AccountStore } from '@/core/storage';
import type { Saga } from './effects';

const POLL_INTERVAL_MS = 200;

/**
 * Waits while overlays such as a notification cover the scene. Returns false if the user has left
 * the scene meanwhile.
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
 * Scenes besides `bookingLists` that a dialog may cover: they contain neither a form nor a call.
 */
const otherInterruptibleScenes: (string | undefined)[] = [
  undefined,
  'tenants',
  'todaysDashboard',
  'tabnotification',
  'subInbox',
  'subProfile',
  'subCalendar',
  '_blogs',
  '_surveys',
  '_appinfo',
  'earnings',
  'feedbacks',
  'monthlyHistory',
  'myCourses',
  'statistics',
];

/**
 * Whether the current screen is a list of bookings. The user isn't filling in a form there, so the
 * app may open another screen.
 */
export const isReadingBookings = () => bookingLists.includes(Router.currentScene());

/**
 * Waits while the user fills in a form, is in a meeting or waits for an interpreter. Doesn't wait
 * if `scene` is open, the screen on which the user started the action.
 */
export function* waitUntilInterruptible(scene?: string) {
  const interruptibleScenes = [scene, ...bookingLists, ...otherInterruptibleScenes];
  while (!interruptibleScenes.includes(Router.currentScene())) yield delay(POLL_INTERVAL_MS);
}

const RESTORE_TIMEOUT_MS = 10_000;

/**
 * Whether the app is still restoring the stored session. At the end, it sets `isSignedIn`, or signs
 * the account out if the session has expired.
 */
const isRestoring = async () =>
  !AppStore.getState().user.isSignedIn && hasFields(await AccountStore.getUserDetails());

/**
 * Waits until the stored session is restored after the app's start. Before that, the user's role
 * isn't known, and the dashboard would cover a scene that a link or a notification opens.
 */
export const waitUntilRestored = async () => {
  const end = Date.now() + RESTORE_TIMEOUT_MS;
  while (Date.now() < end && (await isRestoring()))
    await new Promise((resolve) => setTimeout(resolve, 100));
};

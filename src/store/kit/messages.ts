import type { ReactNode } from 'react';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { rememberAccount } from './account';

type Outcome = 'success' | 'warning' | 'danger';

type Options = {
  title?: string;
  /** The bookings that the message is about. Their ids are shown in it. */
  bookingIds?: number[];
  /**
   * The `Router.sceneId()` of the form that the message is about. The message closes together with
   * that scene.
   */
  sceneId?: string;
  renderButtons?: (() => ReactNode) | null;
  onClosed?: () => void;
};

/**
 * Opens a message if there is a text. Errors without a text have already been shown to the user.
 */
export const showMessage = (notificationType: Outcome, label: string, options?: Options) => {
  if (label)
    Router.open('notificationModal', { notificationType, label, renderButtons: null, ...options });
};

export type DelayedOptions = Options & {
  /** Milliseconds before the message opens, so that spinners and scenes close first. */
  wait?: number;
};

/** The delay of a message that opens after a change of scenes, in ms. */
export const LATER = 1000;

/** Opens a message after `wait` ms, unless the user signs out or switches accounts meanwhile. */
export const showMessageDelayed = (
  outcome: Outcome,
  label: string,
  { wait = 500, ...options }: DelayedOptions = {},
) => {
  const isSameAccount = rememberAccount();
  const show = () => isSameAccount() && showMessage(outcome, label, options);
  if (wait) setTimeout(show, wait);
  else show();
};

export const showSuccess = (key = 'SUCCESS', options?: DelayedOptions) =>
  showMessageDelayed('success', get(key), options);

/** Closes the messages that were opened with this `sceneId`. */
export const closeMessagesOf = (id: string | undefined) => {
  if (id) Router.close('notificationModal', ({ sceneId }) => sceneId === id);
};

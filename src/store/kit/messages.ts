import type { ReactNode } from 'react';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { sameAccount } from './requests';

type Outcome = 'success' | 'warning' | 'danger';

type Options = {
  title?: string;
  /** The text for screen readers, if it differs from the label. */
  voLabel?: string;
  /** The bookings that the message is about. Their ids are shown in it. */
  bookingIds?: number[];
  /**
   * The `Router.sceneId()` of the form that the message is about. The message closes together with
   * that scene.
   */
  sceneId?: string;
  /** Buttons that the message shows instead of OK, made by `modalButtons`. */
  renderButtons?: (() => ReactNode) | null;
  /** Called when the message has closed, whatever closed it. */
  onClosed?: () => void;
};

/** Opens a message. Does nothing if the text is empty: the failure has already been shown. */
export const showMessage = (notificationType: Outcome, label: string, options?: Options) => {
  if (label)
    Router.open('notificationModal', { notificationType, label, renderButtons: null, ...options });
};

export type DelayedOptions = Options & {
  /**
   * Milliseconds before the message opens. The default of 500 lets spinners and scenes close first.
   */
  wait?: number;
};

/** The `wait` for a message that opens after a change of scenes, in milliseconds. */
export const LATER = 1000;

/** Opens a message later, unless another user has signed in meanwhile. */
export const showMessageDelayed = (
  outcome: Outcome,
  label: string,
  { wait = 500, ...options }: DelayedOptions = {},
) => {
  const isSameAccount = sameAccount();
  const show = () => isSameAccount() && showMessage(outcome, label, options);
  if (wait) setTimeout(show, wait);
  else show();
};

export const showSuccess = (key = 'SUCCESS', options?: DelayedOptions) =>
  showMessageDelayed('success', get(key), options);

/** Closes the messages about the form in a scene. */
export const closeMessagesOf = (scene: string | undefined) => {
  if (scene) Router.close('notificationModal', ({ sceneId }) => sceneId === scene);
};

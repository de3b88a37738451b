import type { ReactNode } from 'react';
import { Router } from '@/core/router';

type Outcome = 'success' | 'warning' | 'danger';

/** What a message says and offers besides its usual text. */
export type About = {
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
export const showOutcome = (
  notificationType: Outcome,
  label: string,
  about?: Omit<About, 'wait' | 'label'>,
) => {
  if (label)
    Router.open('notificationModal', { notificationType, label, renderButtons: null, ...about });
};

/** The same when spinners and closing scenes are out of the way, whatever became of the worker. */
export const showOutcomeSoon = (
  notificationType: Outcome,
  usual: string,
  { label = usual, wait = 500, ...about }: About = {},
  isWanted = () => true,
) => {
  const show = () => isWanted() && showOutcome(notificationType, label, about);
  if (wait) setTimeout(show, wait);
  else show();
};

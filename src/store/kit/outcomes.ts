import { Router } from '@/core/router';

type Outcome = 'success' | 'warning' | 'danger';

/** Tells the user how it went. An empty text means that they are being told already. */
export const showOutcome = (notificationType: Outcome, label: string) => {
  if (label) Router.open('notificationModal', { notificationType, label, renderButtons: null });
};

/** The same when spinners and closing scenes are out of the way, whatever became of the worker. */
export const showOutcomeSoon = (notificationType: Outcome, label: string, wait = 500) => {
  setTimeout(() => showOutcome(notificationType, label), wait);
};

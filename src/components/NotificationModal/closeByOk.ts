import { Router } from '@/core/router';

/** Back to where the modal was opened; what a confirmation screen under it leads to is settled too. */
export const closeByOk = (notificationType?: string) => {
  if (Router.previousScene() !== 'multiBookingConfirmationModal') return Router.pop();
  if (notificationType !== 'warning') return Router.open('translatorMyBooking');
  Router.pop();
  setTimeout(() => Router.pop());
};

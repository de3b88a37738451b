import { askFirst } from '@/core/askFirst';
import { get } from '@/i18n';

/** For whom no message is offered in place of the booking. */
export const askToCancel = (onYes: () => void) =>
  askFirst(get('CANCEL_BOOKING_CONFIRMATION'), onYes, {
    yes: get('WANT_TO_CANCEL_BOOKING'),
    no: get('DONOT_WANT_TO_CANCEL_BOOKING'),
    isDestructive: true,
  });

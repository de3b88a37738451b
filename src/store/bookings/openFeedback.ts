import { Router } from '@/core/router';
import { get } from '@/i18n';
import { showMessage } from '../kit/messages';
import type { Booking } from './records';
import { isReviewed, isReviewOver } from './rules';

/**
 * Opens the feedback form. If the server would reject the feedback, shows a message with the reason
 * instead.
 */
export function openFeedback(booking: Booking, open: typeof Router.open = Router.open) {
  if (isReviewOver(booking)) showMessage('warning', get('FEEDBACK_DISABLE'));
  else if (isReviewed(booking))
    showMessage('success', get('FEEDBACK_SUCCESS'), { bookingIds: [booking.id] });
  else open('feedback', { booking });
}

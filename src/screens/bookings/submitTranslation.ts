/*
 * Opens the scene for handing in the text translation of a booking: the app's own form, or a web
 * page whose address carries the booking's id and the language.
 */
import { AppStore } from '@/core/appStore';
import { ApiEndpoints } from '@/core/http/endpoints';
import { logAction } from '@/core/logAction';
import { Router } from '@/core/router';
import type { Booking } from '@/store/bookings/records';

/** Some texts are translated in a web product, which gives them back itself. */
export function submitTranslation(booking: Booking) {
  if (!booking.text_translation?.is_scribonyx) {
    logAction('Open Submit File', booking);
    return Router.open('submitTextTranslation', { booking });
  }
  logAction('Navigating To Scribonyx', booking);
  // "en-GB" becomes "en"; a language without a hyphen stays whole.
  const [language] = AppStore.getState().user.language.split('-');
  const url = `${ApiEndpoints.SCRIBONYX_URL}/go-to-booking?booking_id=${booking.id}&locale=${language}`;
  Router.open('scribonyx', { url });
}

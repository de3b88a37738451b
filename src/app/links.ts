/*
 * Turns the text of a link into a login, a form, a booking or a warning. `followLink` parses the
 * text and first handles the links that need no session. For a public link, it then checks that an
 * interpreter is signed in, loads the booking and passes it to `openBookingLink`, which decides by
 * path, assignment and status. `followLaunchLink` does the same once the session is restored.
 */
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { BookingStatus } from '@/core/constants';
import { hasFields } from '@/core/hasFields';
import { parsedError } from '@/core/http/serviceError';
import { closeLoadingScreen, openLoadingScreen, Router } from '@/core/router';
import { AccountStore } from '@/core/storage';
import { get, type TextKey } from '@/i18n';
import { BookingApi } from '@/store/bookings/services';
import { openFeedback } from '@/store/bookings/openFeedback';
import type { Booking } from '@/store/bookings/records';
import { isCancelled, isOffer, isTaken } from '@/store/bookings/rules';
import { rememberAccount, showMessage, waitUntilRestored } from '@/store/kit';
import { bookingIdOf, parseLink } from './parseLink';

/**
 * '/password/reset/xyz' gives 'xyz', and a path that ends in a slash gives an empty string.
 */
const lastSegment = (path: string) => path.split('/').pop() ?? '';

const warn = (key: TextKey) => showMessage('warning', get(key));

/** Opens a booking from a public link, such as those in emails to interpreters. */
function openBookingLink(path: string, booking: Booking, userId: unknown) {
  const { assigned_translator: assigned, status_id } = booking;
  const isAccepted = hasFields(assigned);
  const isMine = isAccepted && assigned.translator_id === userId;

  // The order matters: a booking assigned to someone else is refused before its status is looked
  // at, or its details could open as those of a taken one. A status that fits no branch is
  // ignored.
  if (path.includes('/public/accept')) {
    if (isAccepted && !isMine) warn('BOOKING_NOT_AVAILABLE');
    else if (isOffer(booking) || isTaken(booking)) Router.open('bookingDetailsModal', { booking });
    else if (status_id === BookingStatus.expired) warn('BOOKING_EXPIRED_CANT_ACCEPT');
    else if (isCancelled(booking)) warn('BOOKING_CANCELLED');
    return;
  }
  if (!isMine) return;
  if (path.includes('/public/edit-session')) Router.open('bookingDetailsModal', { booking });
  if (path.includes('/public/feedback')) openFeedback(booking);
}

/** Opens the screen for a link. Links to a booking only work for signed-in interpreters. */
export async function followLink(text: unknown) {
  const link = parseLink(text);
  if (!link) return;
  const { path, query } = link;

  if (link.text.includes('vtapp://login-as')) {
    AppStore.dispatch({ type: 'AUTH_LOGIN_FROM_ADMIN', payload: lastSegment(path) });
    return;
  }
  if (path.includes('/register') && Config.REGISTER === 'true')
    Router.open('customerRegistration', { token: query.token });
  // Ignore links without a token: the form couldn't be submitted.
  if (/\/password\/reset\/.*[^/]$/.test(path))
    Router.open('resetpassword', { token: lastSegment(path) });
  if (!path.includes('/public/')) return;

  const { userDetails, isCustomer } = AppStore.getState().user;
  if (!userDetails || isCustomer || !hasFields(await AccountStore.getUserDetails())) return;
  const bookingId = bookingIdOf(link);
  // `bookingIdOf` accepts digits only, so other text from the link never gets into the request.
  if (!bookingId) return;
  // Must be taken before the request: the user may change while it runs, and the booking is then
  // dropped.
  const isSameAccount = rememberAccount();
  try {
    openLoadingScreen();
    const booking = await BookingApi.getBookingById(bookingId);
    closeLoadingScreen();
    if (isSameAccount()) openBookingLink(path, booking, userDetails.id);
  } catch (failure) {
    closeLoadingScreen();
    showMessage('warning', parsedError(failure).message);
  }
}

export async function followLaunchLink(text: unknown) {
  // Without a link, there is no reason to wait for the session.
  if (!text) return;
  await waitUntilRestored();
  await followLink(text);
}

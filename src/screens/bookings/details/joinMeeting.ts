import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { BookingType } from '@/core/constants';
import { logAction } from '@/core/logAction';
import { openUrl } from '@/core/openUrl';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { platform } from '@/platform/device';
import { canOpenWithoutGesture } from '@/platform/links';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { clearSpinner, withTimeout } from '@/store/kit';

/**
 * How long to wait for the latest version of the booking. After that, join the meeting that the
 * screen shows.
 */
const TIMEOUT_MS = 3000;

/** Joins the meeting of a video booking. The customer may have changed it: load the booking first. */
export async function joinMeeting(booking: Booking) {
  logAction(`VideoBooking: ${booking.type}`, booking);
  const opensInBrowser = booking.type !== BookingType.videoJitsi;
  if (opensInBrowser && !canOpenWithoutGesture) return openMeeting(booking);

  const [scene, spinner] = [Router.sceneId(), 'BOOKING_SET_LOADING'] as const;
  AppStore.dispatch({ type: spinner, payload: true });
  const latest = await withTimeout(TIMEOUT_MS, BookingApi.getBookingById(booking.id));
  clearSpinner(spinner);
  if (latest) AppStore.dispatch({ type: 'SET_BOOKING_DETAILS', payload: latest });
  if (Router.sceneId() === scene) openMeeting(latest ?? booking);
}

function openMeeting({ type, video_booking }: Booking) {
  const link = video_booking?.url?.trim();
  if (!link) return;
  if (type === BookingType.videoJitsi) return initiateVideoCall(link);
  const url = meetingUrl(link, { isDecoded: platform === 'android' });
  if (url) openUrl(url);
  // The customer has typed a text instead of a URL. Show it, because it may explain how to join.
  else showAlert(get('VIDEO_URL'), link);
}

function initiateVideoCall(link: string) {
  const jitsiUrl = Config.USE_JITSI_MEET_URL === 'true' ? publicRoomUrl(link) : link;
  const { userDetails, isCustomer, isTranslator } = AppStore.getState().user;
  AppStore.dispatch(bookings.actions.setJitsiURL(jitsiUrl));
  Router.reset('jitsi', {
    jitsiUrl,
    user: userDetails?.name,
    email: userDetails?.email,
    isCustomer: !!isCustomer,
    isTranslator: !!isTranslator,
  });
}

/**
 * Returns the URL of a room on the brand's public meeting server, with the room name from `link`.
 */
const publicRoomUrl = (link: string) => {
  const [path] = link.split('?');
  return `${Config.MEETING_URL ?? ''}${path.slice(path.lastIndexOf('/') + 1)}`;
};

/**
 * The URL that the customer has typed, or `undefined` if it isn't a web page: links with other
 * schemes could trigger actions in this app or another one.
 */
export function meetingUrl(typed: string, { isDecoded = false } = {}): string | undefined {
  const link = typed.trim();
  const hasScheme = /^[a-z][a-z\d+.-]*:(?!\d)/i.test(link);
  if (hasScheme && !/^https?:\/\//i.test(link)) return undefined;
  const url = hasScheme ? link : `https://${link}`;
  return isDecoded ? tryDecode(url) : url;
}

const tryDecode = (url: string) => {
  try {
    return decodeURI(url);
  } catch {
    return url;
  }
};

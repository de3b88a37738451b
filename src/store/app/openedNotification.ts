import { call } from '@redux-saga/core/effects';
import { BookingStatus } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { EventBus } from '@/core/eventBus';
import { hasFields } from '@/core/hasFields';
import { parsedError } from '@/core/http/serviceError';
import { closeLoadingScreen, openLoadingScreen, Router } from '@/core/router';
import { AccountStore } from '@/core/storage';
import { get } from '@/i18n';
import { BlogService } from '../blogs';
import { sessionIds } from '../bookings/bookingTexts';
import { withCurrentValues } from '../bookings/differences';
import type { SeenBooking } from '../bookings/forms';
import { isCancelled, isMine, isOffer, isTaken } from '../bookings/rules';
import { BookingApi } from '../bookings/services';
import {
  cancelOnAccountChange,
  fetchForAccount,
  isReadingBookings,
  LATER,
  openLater,
  put,
  requireRecord,
  showMessageDelayed,
  waitUntilInterruptible,
  waitUntilRestored,
  type Saga,
} from '../kit';
import { loadUser } from '../session/account';
import { groupIssues } from '../user/issues';
import { UserService } from '../user/service';

const typesByRoute = {
  details: [
    'text-translation-completed-to-customer',
    're-submit-text-translation',
    'text-translation-customer-price',
    'booking-accepted-by-admin',
    'booking-time-slots-accepted-by-admin',
  ],
  inbox: ['new-inbox-item-created', 'new-inbox-item'],
  issue: ['booking-issue-reminder'],
  lateWithdrawal: ['translator-withdrawn-due-to-customer-change-booking-within-late-cancel-time'],
  earlyWithdrawal: [
    'translator-withdrawn-due-to-customer-change-booking-prior-to-late-cancel-time',
  ],
  detailsModal: [
    'booking-message-created',
    'booking-message-updated',
    'booking-notes-reminder',
    'translator-match-after-customer-change-booking-language',
    'translator-match-after-customer-changes',
    'translator-match-after-customer-change-booking-address',
    'translator-match-after-customer-change-booking-type',
    'booking-type-changed',
    'update-video-physical-address',
    'booking-start-session-reminder',
    'booking-cancelled',
    'booking-withdraw-by-translator',
    'booking-canceled-by-customer',
    'booking-duration-exceed',
  ],
  offer: [
    'booking-created',
    'potential-booking',
    'booking-updated-potential-booking',
    'potential-birthday',
    'specific-translator-potential-booking',
    'specific-translator-potential-booking-time-slots',
    'emergency-potential-booking',
    'potential-time-slots-booking',
  ],
  availabilityOff: ['availability-turned-off'],
  accepted: ['booking-translator-changed', 'booking-accepted-time-slots', 'booking-accepted'],
  expired: ['booking-expired'],
  alreadyTaken: ['booking-already-accepted'],
  birthday: ['birthday-push-notif', 'birthday-card'],
  rating: ['positive-rating', 'positive-rating-to-customer'],
  surveys: ['new-survey-assigned', 'survey-reminder-1', 'survey-reminder-2'],
  announcement: ['blog-announcement'],
  message: ['messaging-centre-push'],
};

type PushRoute = keyof typeof typesByRoute;

const routesByType = new Map(
  Object.entries(typesByRoute).flatMap(([route, types]) =>
    types.map((type) => [type, route as PushRoute]),
  ),
);

type OpenedNotification = { type: string; payload: any };
type Route = (opened: OpenedNotification) => Saga;

const warnLater = (label: string, booking?: SeenBooking) =>
  showMessageDelayed('warning', label, { bookingIds: booking && sessionIds(booking), wait: LATER });

function* withLoadingScreen<Result>(steps: Saga<Result>): Saga<Result> {
  openLoadingScreen();
  try {
    return yield* steps;
  } finally {
    // Also close the loading screen if this saga is cancelled, because the user has opened a newer
    // notification.
    closeLoadingScreen();
  }
}

/** The id becomes part of a URL. Notifications are untrusted input, so accept only digits. */
const requireId = (id: unknown) => {
  if (!/^\d+$/.test(String(id))) throw new TypeError('The notification names no booking');
  return id as number;
};

const loadBooking = (id: unknown) =>
  withLoadingScreen(fetchForAccount(BookingApi.getBookingById, requireId(id)));

const openWithdrawal = (isLateWithdrawal: boolean): Route =>
  function* ({ payload: { id, due, type } }) {
    Router.open('bookingCancellationModal', {
      bookingId: id,
      due,
      bookingType: type,
      isLateWithdrawal,
    });
  };

function* openSurveys() {
  yield* waitUntilInterruptible();
  openLater('surveys');
}

const routes: Record<PushRoute, Route> = {
  *details({ payload }) {
    // If the user is in a list of bookings, open the details as a normal screen. Otherwise, open
    // them in a modal, which keeps an unsent form open below it.
    const scene = () => (isReadingBookings() ? 'bookingDetails' : 'bookingDetailsModal');
    openLater(scene, { booking: yield* loadBooking(payload.id) });
  },

  *detailsModal({ payload }) {
    openLater('bookingDetailsModal', { booking: yield* loadBooking(payload.id) });
  },

  *inbox({ payload: { ticket_id } }) {
    const tickets = yield* fetchForAccount(UserService.getInbox);
    if (!tickets || !ticket_id) return;
    const thread = tickets.find(({ id }) => id === ticket_id);
    if (thread) return Router.open('thread', { thread });
    yield* waitUntilInterruptible();
    Router.open('subInbox');
  },

  *issue({ payload }) {
    const key = payload.type.type;
    if (String(key).toLowerCase() === 'surveys') return yield* openSurveys();
    const comments = yield* fetchForAccount(UserService.myIssues);
    const issues: any[] = groupIssues(comments)[key]?.issues ?? [];
    const issue = issues.find(
      ({ booking_issue }) => String(booking_issue?.booking_id) === String(payload.booking_id),
    );
    if (issue) Router.open('replyToIssue', { issue });
    else warnLater(get('ALREADY_RESPONEDED_ISSUE'));
  },

  lateWithdrawal: openWithdrawal(true),
  earlyWithdrawal: openWithdrawal(false),

  *offer({ type, payload }) {
    const booking = yield* loadBooking(payload.id);
    yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
    if (isOffer(booking)) {
      const { changes } = payload;
      if (type === 'booking-updated-potential-booking' && hasFields(changes))
        Router.open('editedBookingModal', {
          booking,
          changes: withCurrentValues(changes, booking),
        });
      else openLater('bookingDetailsModal', { booking });
    } else if (booking.status_id === BookingStatus.expired)
      warnLater(get('BOOKING_EXPIRED_CANT_ACCEPT'), booking);
    else if (isCancelled(booking)) warnLater(get('BOOKING_CANCELLED'), booking);
    else if (isTaken(booking) && isMine(booking)) openLater('bookingDetailsModal', { booking });
    // Name only this session: the interpreter may have another one of its group.
    else if (isTaken(booking)) warnLater(get('BOOKING_TAKEN'), { id: booking.id });
  },

  *availabilityOff() {
    yield* withLoadingScreen(loadUser());
    yield* waitUntilInterruptible();
    Router.open('tabpotentialbooking');
    EventBus.emit('EVENT_AVAILABILITY_IS_OFF', true);
  },

  *accepted({ payload }) {
    const booking = yield* loadBooking(payload.id);
    if (booking.status_id === BookingStatus.expired) warnLater(get('BOOKING_EXPIRED'), booking);
    else if (isCancelled(booking)) warnLater(get('BOOKING_CANCELLED'), booking);
    else openLater('bookingDetailsModal', { booking });
  },

  *expired({ payload }) {
    openLater('bookingNotificationModal', {
      bookingId: requireId(payload.id),
      notificationType: 'expired',
    });
  },

  *alreadyTaken() {
    warnLater(get('BOOKING_TAKEN'));
  },

  *birthday() {
    openLater('birthday');
  },

  *rating({ type, payload: { booking_id, rating, comment } }) {
    openLater('feedbackNotificationModal', {
      rating,
      comment,
      booking: yield* loadBooking(booking_id),
      ratedFrom: type === 'positive-rating-to-customer' ? 'translator' : 'customer',
    });
  },

  surveys: openSurveys,

  *announcement({ payload }) {
    openLater('announcementModal', {
      blog: requireRecord(yield* withLoadingScreen(fetchForAccount(BlogService.blog, payload.id))),
    });
  },

  *message({ payload }) {
    openLater('customNotificationModal', { data: payload });
  },
};

export function* routeOpenedNotification({ data }: { data?: any }) {
  EventBus.emit('ON_CLICKED_PUSH_NOTIFICATION', true);
  yield call(waitUntilRestored);
  const account: unknown = yield call(AccountStore.getUserDetails);
  const type: unknown = data?.additionalData?.type;
  if (!hasFields(account) || typeof type !== 'string' || !type) return;

  CrashReporter.log(`APP_ON_OPEN_NOTIFICATION: ${type}`);
  const route = routesByType.get(type);
  if (!route) return;
  try {
    yield* cancelOnAccountChange(() =>
      routes[route]({ type, payload: data.additionalData.payload }),
    );
  } catch (error) {
    // The message is empty if the user has already been notified of the error.
    const { message } = parsedError(error);
    if (message && message !== 'undefined') warnLater(message);
  }
}

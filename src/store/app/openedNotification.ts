import { call } from '@redux-saga/core/effects';
import { BookingStatus } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { EventBus } from '@/core/eventBus';
import { hasFields } from '@/core/hasFields';
import { parsedError } from '@/core/http/serviceError';
import { closeLoadingScreen, openLoadingScreen, Router } from '@/core/router';
import type { ParamsOf, SceneParams } from '@/core/sceneKeys';
import { AccountStore } from '@/core/storage';
import { get } from '@/i18n';
import { BlogService } from '../blogs';
import { asOfNow } from '../bookings/differences';
import { isCancelled, isMine, isOffer, isTaken } from '../bookings/rules';
import { BookingApi } from '../bookings/services';
import {
  fetchForAccount,
  requireRecord,
  isReadingBookings,
  openLater,
  put,
  waitUntilInterruptible,
  cancelOnAccountChange,
  whenRestored,
} from '../kit';
import { loadUser } from '../session/account';
import { groupIssues } from '../user/inbox';
import { UserService } from '../user/service';

const typesOf = {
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

type PushRoute = keyof typeof typesOf;

/** Where each kind of opened notification leads. */
export const routeOf = new Map(
  Object.entries(typesOf).flatMap(([route, types]) =>
    types.map((type) => [type, route as PushRoute]),
  ),
);

type Opened = { type: string; payload: any };
type Route = (opened: Opened) => Generator<any, void, any>;

const warnLater = (label: string, params?: SceneParams) =>
  openLater('notificationModal', {
    notificationType: 'warning',
    label,
    renderButtons: null,
    ...params,
  });

/** Fetches behind the loading screen. */
function* behindLoadingScreen<Answer>(
  steps: Generator<any, Answer, any>,
): Generator<any, Answer, any> {
  openLoadingScreen();
  try {
    return yield* steps;
  } finally {
    // Also when a newer notification takes over: that one opens a loading screen of its own.
    closeLoadingScreen();
  }
}

/** A notification is outside input: only what can be a booking's number is asked for. */
const numberOf = (id: unknown) => {
  if (!/^\d+$/.test(String(id))) throw new TypeError('The notification names no booking');
  return id as number;
};

const loadBooking = (id: unknown) =>
  behindLoadingScreen(fetchForAccount(BookingApi.getBookingById, numberOf(id)));

const withdrawal = (isLateWithdrawal: boolean): Route =>
  // oxlint-disable-next-line require-yield
  function* ({ payload: { id, due, type } }) {
    Router.open('bookingCancellationModal', {
      bookingId: id,
      due,
      bookingType: type,
      isLateWithdrawal,
    });
  };

/** Their list knows those that came since the profile was loaded. */
function* openSurveys() {
  yield* waitUntilInterruptible();
  openLater('surveys');
}

/** Whoever has it open already goes on writing there. */
const openUnlessThere = (key: 'thread' | 'replyToIssue', params: SceneParams) => {
  const [[name, { id }]] = Object.entries(params);
  const shown = Router.params()?.[name];
  if (shown && shown.id === id) Router.refresh(params);
  else Router.open(key, params as ParamsOf<typeof key>);
};

const routes: Record<PushRoute, Route> = {
  *details({ payload }) {
    // In its own place it would end what is being written there, as an expense with its receipt.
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
    if (thread) return openUnlessThere('thread', { thread });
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
    if (issue) openUnlessThere('replyToIssue', { issue });
    else warnLater(get('ALREADY_RESPONEDED_ISSUE'));
  },

  lateWithdrawal: withdrawal(true),
  earlyWithdrawal: withdrawal(false),

  *offer({ type, payload }) {
    const booking = yield* loadBooking(payload.id);
    yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
    if (isOffer(booking)) {
      const { changes } = payload;
      if (type === 'booking-updated-potential-booking' && hasFields(changes))
        Router.open('editedBookingModal', { booking, changes: asOfNow(changes, booking) });
      else openLater('bookingDetailsModal', { booking });
    } else if (booking.status_id === BookingStatus.expired)
      warnLater(get('BOOKING_EXPIRED_CANT_ACCEPT'), { booking });
    else if (isCancelled(booking)) warnLater(get('BOOKING_CANCELLED'), { booking });
    else if (isTaken(booking) && isMine(booking)) openLater('bookingDetailsModal', { booking });
    else if (isTaken(booking)) warnLater(get('BOOKING_TAKEN'), { booking });
  },

  *availabilityOff() {
    yield* behindLoadingScreen(loadUser());
    yield* waitUntilInterruptible();
    Router.open('tabpotentialbooking');
    EventBus.emit('EVENT_AVAILABILITY_IS_OFF', true);
  },

  *accepted({ payload }) {
    const booking = yield* loadBooking(payload.id);
    if (booking.status_id === BookingStatus.expired) warnLater(get('BOOKING_EXPIRED'), { booking });
    else if (isCancelled(booking)) warnLater(get('BOOKING_CANCELLED'), { booking });
    else openLater('bookingDetailsModal', { booking });
  },

  // oxlint-disable-next-line require-yield
  *expired({ payload }) {
    openLater('bookingNotificationModal', {
      bookingId: numberOf(payload.id),
      notificationType: 'expired',
    });
  },

  // oxlint-disable-next-line require-yield
  *alreadyTaken() {
    warnLater(get('BOOKING_TAKEN'));
  },

  // oxlint-disable-next-line require-yield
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
      blog: requireRecord(
        yield* behindLoadingScreen(fetchForAccount(BlogService.blog, payload.id)),
      ),
    });
  },

  // oxlint-disable-next-line require-yield
  *message({ payload }) {
    openLater('customNotificationModal', { data: payload });
  },
};

/** Opens what a notification is about, for the account that is signed in. */
export function* routeOpenedNotification({ data }: { data?: any }) {
  EventBus.emit('ON_CLICKED_PUSH_NOTIFICATION', true);
  yield call(whenRestored);
  const account: unknown = yield call(AccountStore.getUserDetails);
  const type: unknown = data?.additionalData?.type;
  if (!hasFields(account) || typeof type !== 'string' || !type) return;

  CrashReporter.log(`APP_ON_OPEN_NOTIFICATION: ${type}`);
  const route = routeOf.get(type);
  if (!route) return;
  try {
    // What waits is not for whoever takes the account's place.
    yield* cancelOnAccountChange(() =>
      routes[route]({ type, payload: data.additionalData.payload }),
    );
  } catch (error) {
    // Empty when the user is being told already.
    const { message } = parsedError(error);
    if (message && message !== 'undefined') warnLater(message);
  }
}

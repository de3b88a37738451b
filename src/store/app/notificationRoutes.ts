export type NotificationRoute =
  | 'details'
  | 'detailsModal'
  | 'inbox'
  | 'issue'
  | 'lateWithdrawal'
  | 'earlyWithdrawal'
  | 'offer'
  | 'availabilityOff'
  | 'accepted'
  | 'expired'
  | 'alreadyTaken'
  | 'birthday'
  | 'rating'
  | 'surveys'
  | 'announcement'
  | 'message';

const routes: Record<NotificationRoute, string[]> = {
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

/** Where each kind of opened notification leads. */
export const routeOf = new Map(
  Object.entries(routes).flatMap(([route, types]) =>
    types.map((type) => [type, route as NotificationRoute]),
  ),
);

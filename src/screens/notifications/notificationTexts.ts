/*
 * Makes the title and text of a notification and picks its icon and the route for a tap.
 * `handleNotificationTypes` looks up the type in `kinds` and calls the `describe` function of the
 * entry found. Most entries use translations of the app through `withBookingId` or a function of
 * their own; others take texts from the server, which `withServerTexts` finds in the store and
 * `fillIn` completes. Nothing is stored here, so the same data can be described again after a
 * change of language.
 */
import { AppStore } from '@/core/appStore';
import { dateText } from '@/core/dates';
import { languageById } from '@/core/languageById';
import { get, type TextKey } from '@/i18n';
import { BookingRules } from '@/store/bookings/rules';
import type { Notification } from '@/store/notifications';
import type { NotificationRoute } from './openNotification';

type Data = Record<string, any>;
type Texts = { title: string; content: string };
/**
 * May return undefined texts in spite of its type, as the data is unchecked;
 * `handleNotificationTypes` makes up for that.
 */
type Describe = (data: Data) => Texts;

/** Texts whose only placeholder is the booking's id. */
const withBookingId =
  (title: TextKey, content: TextKey): Describe =>
  ({ booking_id: number }) => ({
    title: get(title, { number }),
    content: get(content, { number }),
  });

/**
 * Replaces the first occurrence and leaves later ones alone: 'No. {booking_id}' with 7 becomes
 * 'No. 7'. The replacement is a function so that `$` patterns in a value are taken literally. Null
 * and undefined become an empty text, but 0 is shown.
 */
const fillIn = (text: string, placeholder: string, value: unknown) =>
  text.replace(`{${placeholder}}`, () => String(value ?? ''));

/** Uses the texts from the server (`verbiages`), where the agency can edit them. */
const withServerTexts =
  (placeholdersOf: (data: Data) => Record<string, string>): Describe =>
  (data) => {
    const { language, verbiages } = AppStore.getState().user;
    // In order of preference: the user's language, then English. The server's key for Swedish is
    // 'se', not 'sv'.
    const tables = [verbiages?.[language === 'sv' ? 'se' : language], verbiages?.en];
    // A table qualifies if it has the title. The message is then taken from the same table, so the
    // two texts don't mix languages.
    const table = tables.find((texts) => texts?.[data.title]);
    // If no table qualified, the key itself is the text, which suits notifications that carry a
    // finished text instead of a key. A key missing from the chosen table gives an empty text.
    const textOf = (key: string) =>
      fillIn(String((table ? table[key] : key) ?? ''), 'booking_id', data.booking_id);

    // The number is filled in first, so a value inserted below that happens to contain
    // '{booking_id}' is left as it is.
    let content = textOf(data.message);
    for (const [placeholder, value] of Object.entries(placeholdersOf(data)))
      content = fillIn(content, placeholder, value);
    // The title gets the booking's number but none of the other values.
    return { title: textOf(data.title), content };
  };

/**
 * The names of the returned fields have to match the placeholders in the server's texts. A missing
 * address or language becomes an empty text, so that no raw placeholder is left in its place.
 */
const newBookingValues = ({ new_booking }: Data) => {
  const { address, from_language_id, type } = new_booking ?? {};
  return {
    address: address ?? '',
    from_language: from_language_id ? languageById(from_language_id).language : '',
    type: BookingRules.bookingType(type),
  };
};

/**
 * The keys are values of `title`, since these reminders have the same notification type.
 */
const deadlineReminders: Record<string, Describe> = {
  // Takes the deadline in words, such as 'noon', and inserts it unchanged.
  text_translation_third_reminder_title: ({ booking_id: number, deadline_text: deadline }) => ({
    title: get('TEXT_TRANSLATION_THIRD_DEADLINE_REMINDER_TITLE', { number }),
    content: get('TEXT_TRANSLATION_THIRD_DEADLINE_CONTENT', { number, deadline }),
  }),
  // Formats the deadline: '2024-05-01 14:30:00' becomes '01-05-2024 14:30'.
  text_translation_first_reminder_title: ({ booking_id: number, deadline }) => ({
    title: get('TEXT_TRANSLATION_FIRST_DEADLINE_REMINDER_TITLE', { number }),
    content: get('TEXT_TRANSLATION_FIRST_DEADLINE_CONTENT', {
      number,
      time: dateText(deadline, 'DD-MM-YYYY HH:mm'),
    }),
  }),
};

/**
 * Prefers the app's own text for a known reminder. For others it tries the server's texts, and
 * last the content sent with the notification.
 */
function describeDeadlineReminder(data: Data): Texts {
  const describe = deadlineReminders[data.title];
  if (describe) return describe(data);
  const { title, content } = withServerTexts(() => ({}))(data);
  // An empty string has to count as missing here, because `withServerTexts` returns one when there
  // is no message. `??` would keep it and hide the content.
  return { title, content: content || data.content };
}

function describeStartReminder({ booking_id: number, booking_due }: Data): Texts {
  // If no date can be shown, as with a start of 'soon', the result is empty and the text names the
  // booking's number instead.
  const date = dateText(booking_due, 'YYYY-MM-DD, hh:mma');
  return {
    title: get('BOOKING_START_REMINDER_TITLE', { number }),
    content: date
      ? get('BOOKING_STARTED_REMINDER_NEW', { date })
      : get('BOOKING_STARTED_REMINDER', { number }),
  };
}

/**
 * Describes one kind of notification. Several types can share one object, as the constants below
 * do.
 */
type Kind = {
  describe: Describe;
  icon: string;
  /** By default, a tap opens the details of the booking. */
  route?: NotificationRoute;
};

/**
 * Shared by two spellings of the same type. Its title is the survey's own and is not translated.
 */
const survey: Kind = {
  describe: ({ survey_title: title, deadline: date }) => ({
    title,
    content: get('SURVEY_CREATED', { date }),
  }),
  icon: 'clipboard-outline',
  route: 'survey',
};

const penalty: Kind = {
  describe: withBookingId('PENALTY_IMPOSED_TITLE', 'PENALTY_IMPOSED_CONTENT'),
  icon: 'remove-circle-outline',
};

/**
 * Needs its own route, because the default would open the booking instead of the report.
 */
const issueReport: Kind = {
  describe: withBookingId(
    'BOOKING_ISSUE_NEW_REPORT_TITLE',
    'BOOKING_ISSUE_CUSTOMER_REPORT_CONTENT',
  ),
  icon: 'checkmark-circle-outline',
  route: 'feedbackReportOverview',
};

/**
 * The subject of the message becomes the text, below a fixed title.
 */
const inboxMessage: Kind = {
  describe: ({ inbox_title: content }) => ({ title: get('NEW_MESSAGE_TITLE'), content }),
  icon: 'mail-outline',
  route: 'inbox',
};

/**
 * `Partial` makes a lookup possibly undefined, so the compiler insists on the check for unknown
 * types. Entries without a route fall back to the booking's details, so an entry about anything
 * else has to name one.
 */
const kinds: Partial<Record<string, Kind>> = {
  'text.translation.cost.notification': {
    describe: withBookingId('TEXT_TRANS_PRICE_COSTING_TITLE', 'TEXT_TRANS_PRICE_COSTING_CONTENT'),
    icon: 'checkmark-circle-outline',
  },
  'booking.cancelled': {
    describe: withBookingId('BOOKING_CANCELLED_TITLE', 'BOOKING_CANCELLED_CONTENT'),
    icon: 'checkmark-circle-outline',
  },
  'booking.accepted': {
    describe: withBookingId('BOOKING_ACCEPTED_TITLE', 'BOOKING_ACCEPTED_CONTENT'),
    icon: 'checkmark-circle-outline',
  },
  'booking.accepted.by.admin': {
    describe: withBookingId('BOOKING_ASSIGNED_TITLE', 'BOOKING_ASSINGED_MESSAGE'),
    icon: 'checkmark-circle-outline',
  },
  'booking.started.reminder': { describe: describeStartReminder, icon: 'remove-circle-outline' },
  'booking.expired': {
    describe: withBookingId('BOOKING_EXPIRED_TITLE', 'BOOKING_EXPIRED_CONTENT'),
    icon: 'close-circle-outline',
  },
  'translator.update.session': {
    // The time is inserted as the server sent it, without formatting.
    describe: ({ booking_id: number, time }) => ({
      title: get('BOOKING_SESSION_TIME_UPDATED_TITLE', { number }),
      content: get('UPDATE_SESSION_TIME_CONTENT', { number, time }),
    }),
    icon: 'stopwatch-outline',
  },
  'booking-feedback.reminder': {
    describe: withBookingId('FEEDBACK_REMINDER_TITLE', 'BOOKING_FEEDBACK_REMINDER'),
    icon: 'star-outline',
    route: 'bookingFeedback',
  },
  'booking-report-session.reminder': {
    describe: withBookingId('REPORT_SESSION_REMINDER_TITLE', 'BOOKING_REPORT_SESSION_REMINDER'),
    icon: 'stopwatch-outline',
    route: 'sessionTime',
  },
  'booking-issue.events.reminder': {
    // The number goes into the title, and the text names the deadline alone.
    describe: ({ booking_id: number, deadline }) => ({
      title: get('BOOKING_ISSUE_EVENT_TITLE', { number }),
      content: get('BOOKING_ISSUE_EVENT_REMINDER', {
        date: dateText(deadline, 'DD-MM-YYYY HH:mm'),
      }),
    }),
    icon: 'mail-outline',
    route: 'ActionsList',
  },
  'feedback.created': {
    describe: ({ booking_id: number, rating }) => ({
      title: get('NEW_FEEDBACK_TITLE'),
      content: get('FEEDBACK_MESSAGE', { rating, number }),
    }),
    icon: 'star',
    route: 'feedbacks',
  },
  'blog.created': {
    describe: ({ blog_title: title }) => ({ title, content: get('BLOG_MESSAGE') }),
    icon: 'clipboard-outline',
    route: 'blogs',
  },
  'survey.created': survey,
  survey_created: survey,
  booking_translator_penalty_warning: penalty,
  'booking.penalty': penalty,
  'booking.not-pickup-warning': {
    describe: withBookingId('WARNING_RECEIVED_TITLE', 'WARNING_RECEIVED_CONTENT'),
    icon: 'remove-circle-outline',
  },
  'booking.ended': {
    // Uses title and message as they are: no lookup in the server's texts and no placeholders
    // filled in.
    describe: ({ title, message: content }) => ({ title, content }),
    icon: 'remove-circle-outline',
  },
  'booking.late_cancel': {
    describe: withBookingId('BOOKING_LATE_CANCEL_TITLE', 'BOOKING_LATE_CANCEL_CONTENT'),
    icon: 'remove-circle-outline',
  },
  'booking-issue.customer.report': issueReport,
  'booking-issue.send-report': issueReport,
  'ticket.user.commented': inboxMessage,
  user_inbox: inboxMessage,
  'ticket.created': inboxMessage,
  'ticket.user.created': inboxMessage,
  'booking-issue.inbox': inboxMessage,
  'text-translation.can.resubmit': {
    describe: withBookingId('RESUBMIT_TEXT_TRANSLATION', 'CLICK_TO_SEE_THE_DETAILS'),
    icon: 'create-outline',
  },
  'text-translation.completed': {
    describe: withBookingId('TEXT_TRANSLATION_COMPLETED', 'CLICK_TO_SEE_THE_DETAILS'),
    icon: 'checkmark-circle-outline',
  },
  'translator-match-after-customer-changes': {
    describe: withServerTexts(newBookingValues),
    icon: 'mail-outline',
  },
  'translator-did-not-match-after-customer-changes': {
    describe: withServerTexts(() => ({})),
    icon: 'checkmark-circle-outline',
  },
  'text-translation.deadline-reminder': {
    describe: describeDeadlineReminder,
    icon: 'notifications-outline',
  },
};

/**
 * The result has an icon and a route just for known types, so callers must cope without them.
 */
export function handleNotificationTypes({ data }: Notification) {
  const fields: Data = data ?? {};
  // Without data, the type is undefined and no entry is found, which leads to empty texts below.
  const kind = kinds[fields.notification_type];
  if (!kind) return { title: fields.title ?? '', content: fields.content ?? '' };
  // The default applies to entries that name no route, such as 'booking.cancelled'.
  const { describe, icon, route = 'bookingDetails' } = kind;
  const { title, content } = describe(fields);
  // The texts are empty if the notification lacks the fields from which they are made.
  return { title: title ?? '', content: content ?? '', icon, route };
}

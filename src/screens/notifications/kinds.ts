/*
 * Turns a notification into a title, a text, an icon and a route, and opens the matching record
 * when it is tapped. `rows` ties the type strings of the server to a describing function, an icon
 * and a route name; `table` indexes these rows by type, and `handleNotificationTypes` looks them
 * up there. The route that it returns is a key of `routes`, which `handleRedirections` uses to
 * choose what to open. Texts are made when a notification is described, not when the module loads,
 * so they depend on the store's state at that moment.
 */
import { AppStore } from '@/core/appStore';
import { dateText } from '@/core/dates';
import { languageById } from '@/core/languageById';
import { Router } from '@/core/router';
import { get, type TextKey } from '@/i18n';
import { app } from '@/store/app';
import { blogs } from '@/store/blogs';
import { bookings } from '@/store/bookings';
import { BookingRules } from '@/store/bookings/rules';
import { openFromHere, showMessage } from '@/store/kit';
import { notifications, type Notification } from '@/store/notifications';
import { user } from '@/store/user';

type Data = Record<string, any>;

/** The texts and the icon of a notification, and what a tap opens. */
type TypeEntry = {
  /**
   * Title and content are required here, although the fields they are made from may be missing;
   * `handleNotificationTypes` fills the gaps with empty texts.
   */
  title: string;
  content: string;
  /**
   * Missing for a type that is not in `table`; a tap then opens nothing.
   */
  route?: NotificationRoute;
  icon?: string;
};

const checkmark = 'checkmark-circle-outline';
const minus = 'remove-circle-outline';
const stopwatch = 'stopwatch-outline';
const envelope = 'mail-outline';
const clipboard = 'clipboard-outline';

/**
 * The data is untyped, so a function of this type can return undefined texts at run time without a
 * compiler error. Callers have to allow for that.
 */
type Describe = (data: Data) => Pick<TypeEntry, 'title' | 'content'>;

/** A title and a text whose only placeholder is the booking's number. */
const withNumber =
  (title: TextKey, content: TextKey): Describe =>
  ({ booking_id: number }) => ({
    title: get(title, { number }),
    content: get(content, { number }),
  });

/**
 * Takes title and text from the server (`verbiages`), where the agency can edit them, and fills in
 * the first occurrence of each placeholder.
 */
const fromServerTexts =
  (valuesOf: (data: Data) => Record<string, string>): Describe =>
  (data) => {
    // Read on each call, so that a change of language or newly loaded texts take effect without
    // rebuilding `rows`.
    const { language, verbiages } = AppStore.getState().user;
    // The server files its Swedish texts under 'se', whereas the user's language is 'sv'. Other
    // languages have the same key in both places.
    const translated = verbiages?.[language === 'sv' ? 'se' : language];
    // The title alone decides which table is used, and both texts then come from that table. If
    // the user's language has the title but not the message, the message becomes empty instead of
    // English. If neither table has the title, the two keys themselves serve as the texts.
    const texts = [translated, verbiages?.en].find((table) => table?.[data.title]);
    const [title, content] = [data.title, data.message].map((key) =>
      String((texts ? texts[key] : key) ?? '').replace('{booking_id}', () => data.booking_id ?? ''),
    );
    // The replacement is a function because a plain string would have its `$` patterns
    // interpreted: an address such as '$& 1' has to appear literally. The number of the booking is
    // already filled in at this point, so a '{booking_id}' inside an inserted value stays as it
    // is.
    const filled = Object.entries(valuesOf(data)).reduce(
      (text, [placeholder, value]) => text.replace(`{${placeholder}}`, () => value),
      content,
    );
    return { title, content: filled };
  };

/**
 * The new values of a changed booking, for the placeholders in its text. Missing ones are replaced
 * by an empty text: a phone booking has no address, for example.
 */
const newBookingValues = ({ new_booking }: Data) => {
  // Without `new_booking`, address and language become empty texts, and `bookingType` is called
  // with undefined.
  const { address, from_language_id, type } = new_booking ?? {};
  return {
    address: address ?? '',
    from_language: from_language_id ? languageById(from_language_id).language : '',
    type: BookingRules.bookingType(type),
  };
};

/**
 * Shows the text that the server has sent. Used for reminders for which this version of the app has
 * no text.
 */
const textAsSent: Describe = (data) => {
  // No values of its own are passed, so the booking's number is the one placeholder that gets
  // filled in.
  const { title, content } = fromServerTexts(() => ({}))(data);
  // This needs `||` instead of `??`, because a missing message comes back as an empty string, not
  // as undefined. With the title 'Second reminder', no message and the content 'Hand it in', the
  // result is 'Hand it in'.
  return { title, content: content || data.content };
};

/**
 * Keyed by the `title` that the server sends, which acts as a text key here. All these reminders
 * share one notification type, so the type can't tell them apart.
 */
const deadlineReminders: Record<string, Describe> = {
  // `deadline_text` is inserted as sent, whereas the first reminder below formats a date.
  text_translation_third_reminder_title: ({ booking_id: number, deadline_text: deadline }) => ({
    title: get('TEXT_TRANSLATION_THIRD_DEADLINE_REMINDER_TITLE', { number }),
    content: get('TEXT_TRANSLATION_THIRD_DEADLINE_CONTENT', { number, deadline }),
  }),
  text_translation_first_reminder_title: ({ booking_id: number, deadline }) => ({
    title: get('TEXT_TRANSLATION_FIRST_DEADLINE_REMINDER_TITLE', { number }),
    content: get('TEXT_TRANSLATION_FIRST_DEADLINE_CONTENT', {
      number,
      time: dateText(deadline, 'DD-MM-YYYY HH:mm'),
    }),
  }),
};

/**
 * The order of the elements matters, since rows are taken apart by position. One row can serve
 * several types.
 */
type Row = [types: string[], describe: Describe, icon: string, route: NotificationRoute];

/**
 * The order of the rows has no effect as long as no type occurs twice. If one did, the later row
 * would win, because a Map keeps the last value set for a key.
 */
const rows: Row[] = [
  [
    ['text.translation.cost.notification'],
    withNumber('TEXT_TRANS_PRICE_COSTING_TITLE', 'TEXT_TRANS_PRICE_COSTING_CONTENT'),
    checkmark,
    'bookingDetails',
  ],
  [
    ['booking.cancelled'],
    withNumber('BOOKING_CANCELLED_TITLE', 'BOOKING_CANCELLED_CONTENT'),
    checkmark,
    'bookingDetails',
  ],
  [
    ['booking.accepted'],
    withNumber('BOOKING_ACCEPTED_TITLE', 'BOOKING_ACCEPTED_CONTENT'),
    checkmark,
    'bookingDetails',
  ],
  [
    ['booking.accepted.by.admin'],
    withNumber('BOOKING_ASSIGNED_TITLE', 'BOOKING_ASSINGED_MESSAGE'),
    checkmark,
    'bookingDetails',
  ],
  [
    ['booking.started.reminder'],
    ({ booking_id: number, booking_due }) => {
      // An empty result selects the text with the booking's number instead of the one with a date.
      // With a start of '2024-05-01 14:30:00', the date reads '2024-05-01, 02:30pm'.
      const date = dateText(booking_due, 'YYYY-MM-DD, hh:mma');
      return {
        title: get('BOOKING_START_REMINDER_TITLE', { number }),
        content: date
          ? get('BOOKING_STARTED_REMINDER_NEW', { date })
          : get('BOOKING_STARTED_REMINDER', { number }),
      };
    },
    minus,
    'bookingDetails',
  ],
  [
    ['booking.expired'],
    withNumber('BOOKING_EXPIRED_TITLE', 'BOOKING_EXPIRED_CONTENT'),
    'close-circle-outline',
    'bookingDetails',
  ],
  [
    ['translator.update.session'],
    ({ booking_id: number, time }) => ({
      title: get('BOOKING_SESSION_TIME_UPDATED_TITLE', { number }),
      content: get('UPDATE_SESSION_TIME_CONTENT', { number, time }),
    }),
    stopwatch,
    'bookingDetails',
  ],
  [
    ['booking-feedback.reminder'],
    withNumber('FEEDBACK_REMINDER_TITLE', 'BOOKING_FEEDBACK_REMINDER'),
    'star-outline',
    'bookingFeedback',
  ],
  [
    ['booking-report-session.reminder'],
    withNumber('REPORT_SESSION_REMINDER_TITLE', 'BOOKING_REPORT_SESSION_REMINDER'),
    stopwatch,
    'sessionTime',
  ],
  [
    ['booking-issue.events.reminder'],
    ({ booking_id: number, deadline }) => ({
      title: get('BOOKING_ISSUE_EVENT_TITLE', { number }),
      content: get('BOOKING_ISSUE_EVENT_REMINDER', {
        date: dateText(deadline, 'DD-MM-YYYY HH:mm'),
      }),
    }),
    envelope,
    'ActionsList',
  ],
  [
    ['feedback.created'],
    ({ booking_id: number, rating }) => ({
      title: get('NEW_FEEDBACK_TITLE'),
      content: get('FEEDBACK_MESSAGE', { rating, number }),
    }),
    'star',
    'feedbacks',
  ],
  [
    ['blog.created'],
    ({ blog_title: title }) => ({ title, content: get('BLOG_MESSAGE') }),
    clipboard,
    'blogs',
  ],
  [
    ['survey.created', 'survey_created'],
    ({ survey_title: title, deadline: date }) => ({
      title,
      content: get('SURVEY_CREATED', { date }),
    }),
    clipboard,
    'survey',
  ],
  [
    ['booking_translator_penalty_warning', 'booking.penalty'],
    withNumber('PENALTY_IMPOSED_TITLE', 'PENALTY_IMPOSED_CONTENT'),
    minus,
    'bookingDetails',
  ],
  [
    ['booking.not-pickup-warning'],
    withNumber('WARNING_RECEIVED_TITLE', 'WARNING_RECEIVED_CONTENT'),
    minus,
    'bookingDetails',
  ],
  [
    ['booking.ended'],
    ({ title, message: content }) => ({ title, content }),
    minus,
    'bookingDetails',
  ],
  [
    ['booking.late_cancel'],
    withNumber('BOOKING_LATE_CANCEL_TITLE', 'BOOKING_LATE_CANCEL_CONTENT'),
    minus,
    'bookingDetails',
  ],
  [
    ['booking-issue.customer.report', 'booking-issue.send-report'],
    withNumber('BOOKING_ISSUE_NEW_REPORT_TITLE', 'BOOKING_ISSUE_CUSTOMER_REPORT_CONTENT'),
    checkmark,
    'feedbackReportOverview',
  ],
  [
    [
      'ticket.user.commented',
      'user_inbox',
      'ticket.created',
      'ticket.user.created',
      'booking-issue.inbox',
    ],
    ({ inbox_title: content }) => ({ title: get('NEW_MESSAGE_TITLE'), content }),
    envelope,
    'inbox',
  ],
  [
    ['text-translation.can.resubmit'],
    withNumber('RESUBMIT_TEXT_TRANSLATION', 'CLICK_TO_SEE_THE_DETAILS'),
    'create-outline',
    'bookingDetails',
  ],
  [
    ['text-translation.completed'],
    withNumber('TEXT_TRANSLATION_COMPLETED', 'CLICK_TO_SEE_THE_DETAILS'),
    checkmark,
    'bookingDetails',
  ],
  [
    ['translator-match-after-customer-changes'],
    fromServerTexts(newBookingValues),
    envelope,
    'bookingDetails',
  ],
  [
    ['translator-did-not-match-after-customer-changes'],
    fromServerTexts(() => ({})),
    checkmark,
    'bookingDetails',
  ],
  [
    ['text-translation.deadline-reminder'],
    (data) => deadlineReminders[data.title]?.(data) ?? textAsSent(data),
    'notifications-outline',
    'bookingDetails',
  ],
];

/**
 * Makes one entry per type, all pointing to the shared row: the survey row yields two entries,
 * 'survey.created' and 'survey_created'.
 */
const table = new Map(rows.flatMap((row) => row[0].map((type) => [type, row])));

/**
 * Finds the row for the type and lets its function make the texts. Missing data is treated as an
 * empty record, which leads to the branch for unknown types.
 */
export function handleNotificationTypes({ data }: Notification): TypeEntry {
  const fields: Data = data ?? {};
  const row = table.get(fields.notification_type);
  // An unknown type keeps the texts that came with it and gets neither icon nor route, so new
  // types of the server still show up in the list.
  if (!row) return { title: fields.title ?? '', content: fields.content ?? '' };
  const [, describe, icon, route] = row;
  const { title, content } = describe(fields);
  // Default to empty texts: the notification may lack the fields from which they are made.
  return { title: title ?? '', content: content ?? '', icon, route };
}

/**
 * These are taken from the store once, while this module loads, so the store has to exist before
 * that.
 */
const { dispatch } = AppStore;
const { getBookingById } = bookings.actions;
const { getBookingIssueById, getInboxByID, getMyIssues } = user.actions;
const { getAllNotifications, updateNotification } = notifications.actions;

const routeChange = (name: string) => dispatch(app.actions.routeChange(name));

/**
 * Opens the question that a reminder is about. If it was answered meanwhile, shows a message
 * instead.
 */
const openIssue = (id: unknown, open: ReturnType<typeof openFromHere>) => {
  // Surveys are set aside because they are not searched here. The remaining entries are groups
  // that may hold a list of `issues`.
  const { surveys: _surveys, ...questions } = AppStore.getState().user.myIssues ?? {};
  // Ids are compared as strings, so 12 in the store matches '12' in the notification. A group
  // without a list counts as empty.
  const issue = Object.values(questions)
    .flatMap(({ issues }) => issues ?? [])
    .find((each) => String(each.id) === String(id));
  if (!issue) return showMessage('warning', get('ALREADY_RESPONEDED_ISSUE'));
  // `open` was obtained by the caller before the request was sent, so it must be passed in rather
  // than created here.
  open('replyToIssue', { issue });
  routeChange('_tabnotification');
};

/** Open the booking, message or other record that a tapped notification is about. */
const routes = {
  // Without an id, nothing is dispatched at all. With one, the route change follows at once and
  // does not wait for the booking.
  bookingDetails({ booking_id: id }) {
    if (!id) return;
    dispatch(getBookingById({ id, route: 'bookingDetails' }));
    routeChange('');
  },
  // Differs from `bookingDetails` in the route handed to the request, which is 'feedback' here.
  bookingFeedback({ booking_id: id }) {
    if (!id) return;
    dispatch(getBookingById({ id, route: 'feedback' }));
    routeChange('');
  },
  // Unlike the two functions above, this one dispatches no route change.
  sessionTime({ booking_id: id }) {
    if (id) dispatch(getBookingById({ id, route: 'sessionAndTravelTime' }));
  },
  // Needs the id of the issue, not that of the booking; a notification that has just `booking_id`
  // opens nothing.
  feedbackReportOverview({ booking_issue_id: id, comment }) {
    if (id) dispatch(getBookingIssueById({ id, comment }));
  },
  feedbacks() {
    Router.open('feedbacks');
    routeChange('_tabnotification');
  },
  blogs({ blog_id: id }) {
    if (id) dispatch(blogs.actions.getBlog({ id }));
  },
  survey: () => Router.open('surveys'),
  // `openFromHere` has to be called at the tap, before the request. The callback then reads the
  // issues from the store, so it relies on `getMyIssues` having put them there.
  ActionsList({ id }) {
    const open = openFromHere();
    dispatch(getMyIssues(() => openIssue(id, open)));
  },
  inbox({ email_id: id }) {
    if (id) dispatch(getInboxByID(id));
  },
} satisfies Record<string, (data: Record<string, any>) => void>;

/**
 * Derived from the keys of `routes`, which `satisfies` keeps as literal names. A misspelt route in
 * `rows` is therefore a compile error, and a new destination just needs a new function above.
 */
export type NotificationRoute = keyof typeof routes;

/** Marks the notification as read and, without waiting for the response, opens what it is about. */
export function handleRedirections(
  route: NotificationRoute | undefined,
  { id, data }: Notification,
) {
  // Passed along with the update so that the list can be fetched again afterwards. `void` drops
  // the result of the dispatch.
  const callback = () => void dispatch(getAllNotifications({ again: true }));
  // A notification without an id can't be marked as read, but is still opened below.
  if (id) dispatch(updateNotification({ id, callback }));
  // The empty record lets the functions in `routes` destructure their argument even if the
  // notification has no data.
  if (route) routes[route](data ?? {});
}

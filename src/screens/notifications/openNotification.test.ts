/*
 * Checks which scene opens for each type of notification, both from the list and as a push
 * notification, and which one opens if the record behind it was deleted. Two tables map types to
 * scenes, and `describe.each` turns each entry into a pair of tests. List notifications go through
 * `handleNotificationTypes`, whose `route` is passed to `handleRedirections`; push data is
 * dispatched to the store as `onOpenNotification`. Timers are fake, so a scene appears only while
 * `openedScene` moves the clock forward.
 */
import { app } from '@/core/testing/app';
import { app as appModule } from '@/store/app';
import type { Notification } from '@/store/notifications';
import { setUpSession, until } from '@/store/testing/session';
import { handleNotificationTypes } from './notificationTexts';
import { handleRedirections } from './openNotification';

const session = setUpSession();
/**
 * The user id that the notifications are created for.
 */
const SAMIRA = 201;

// Use fake timers: scenes open with a delay, after the previous one has closed.
beforeEach(() => {
  // Empties the list in place, because `app` is shared and other modules may hold the same array.
  app.scenes.length = 0;
  // The listed functions stay real, so that promises and the test server's answers can go on while
  // the timers stand still.
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask', 'performance'] });
});
// Without this, code that runs after the test and waits on a real timer would hang.
afterEach(() => jest.useRealTimers());

/**
 * Returns the key of the first scene that isn't the loading screen. If none opens, the wait fails
 * instead of returning undefined.
 */
async function openedScene() {
  const front = () => app.scenes.find(({ key }) => key !== 'loadingScreen')?.key;
  await until(() => {
    // Each poll advances the clock by 100 ms. One big step wouldn't do, because a timer may be
    // started only after an answer has arrived in between.
    jest.advanceTimersByTime(100);
    return front();
  });
  return front();
}

/** Deletes all records that notifications are about. */
function deleteSubjects() {
  const { data } = session.server;
  // Setting the length to 0 empties the very arrays that the server uses; assigning new ones to
  // these local names would change nothing there.
  for (const list of [data.bookings, data.tickets, data.issues, data.blogs]) list.length = 0;
}

/**
 * For each type of notification: the scene that opens, and the scene that opens instead if the
 * record was deleted.
 */
type ExpectedScenes = Record<string, [opens: string, whenGone: string]>;

/** `types` are several types of notifications, separated by spaces. */
const scenesByType = (
  ...groups: [types: string, opens: string, whenGone?: string][]
): ExpectedScenes =>
  Object.fromEntries(
    groups.flatMap(([types, opens, whenGone = 'notificationModal']) =>
      types.split(' ').map((type) => [type, [opens, whenGone]]),
    ),
  );

/**
 * A group without a third entry falls back to `notificationModal`. For example,
 * `booking-feedback.reminder` becomes `['feedback', 'notificationModal']`, while `survey.created
 * survey_created` becomes two keys with `['surveys', 'surveys']`, since that list opens without
 * any record. A type must appear only once in a table, as a later entry would replace an earlier
 * one.
 */
const notificationScenes = scenesByType(
  [
    'booking.accepted booking.accepted.by.admin booking.started.reminder booking.cancelled booking.late_cancel booking.expired booking.ended booking.penalty booking_translator_penalty_warning booking.not-pickup-warning translator.update.session text.translation.cost.notification text-translation.can.resubmit text-translation.completed text-translation.deadline-reminder translator-match-after-customer-changes translator-did-not-match-after-customer-changes',
    'bookingDetails',
  ],
  ['booking-feedback.reminder', 'feedback'],
  ['booking-report-session.reminder', 'sessionAndTravelTime'],
  ['feedback.created', 'feedbacks', 'feedbacks'],
  ['blog.created', 'announcementFullView'],
  ['survey.created survey_created', 'surveys', 'surveys'],
  [
    'ticket.created ticket.user.created ticket.user.commented user_inbox booking-issue.inbox',
    'thread',
  ],
  ['booking-issue.events.reminder', 'replyToIssue'],
  ['booking-issue.customer.report booking-issue.send-report', 'subFeedbackOverview'],
);

describe.each(Object.entries(notificationScenes))('notification %s', (type, [opens, whenGone]) => {
  // Creates a notification of this type, handles it as a press in the list would, and returns the
  // scene that opened.
  const tap = async (isDeleted: boolean) => {
    const { data } = session.server;
    session.server.notify(SAMIRA, type);
    const [notification] = data.notifications as Notification[];
    // The notification is created first and its record deleted afterwards, so its data still holds
    // the id of something that is gone.
    if (isDeleted) deleteSubjects();
    const { title, content, route } = handleNotificationTypes(notification);
    expect(title).toBeTruthy();
    // Catches a missing value, an unreadable date and a placeholder that wasn't filled in.
    expect(content).not.toMatch(/undefined|Invalid|[{}]/);
    handleRedirections(route, notification);
    const scene = await openedScene();
    // The notification must be marked as read in both cases, even if its record no longer exists.
    await until(() => data.notifications[0].read_at);
    return scene;
  };

  test(`opens ${opens} when ${type} is pressed`, async () => expect(await tap(false)).toBe(opens));
  test(`opens ${whenGone} if the record that ${type} is about was deleted`, async () =>
    expect(await tap(true)).toBe(whenGone));
});

test('marks a notification without record ids as read, and requests no record', async () => {
  const { notifications } = session.server.data;
  for (const [type, [opens]] of Object.entries(notificationScenes)) {
    session.server.notify(SAMIRA, type);
    const { id } = notifications[0];
    // Keeps just the id and the type, so each route has to cope without the ids it normally reads.
    const notification = { id, data: { notification_type: type } } as Notification;
    const { title, content, route } = handleNotificationTypes(notification);
    expect(`${title} ${content}`).not.toMatch(/undefined|Invalid/);
    // These two scenes need no record id and would open even here, so their routes are left out.
    if (!['surveys', 'feedbacks'].includes(opens)) handleRedirections(route, notification);
  }
  // Marking as read isn't awaited by `handleRedirections`. The newest notification belongs to the
  // last type in the table, so once it is read, that type's update has reached the server.
  await until(() => session.requestLines('PUT').length);
  await until(() => notifications[0].read_at);
  // A missing id that was put into a path would appear there as the word "undefined".
  expect(session.requestLines().filter((request) => /undefined/.test(request))).toEqual([]);
});

/**
 * Has the same form as the table above, but for push types, many of which open a modal instead of
 * a full screen.
 */
const pushScenes = scenesByType(
  [
    'text-translation-completed-to-customer re-submit-text-translation text-translation-customer-price booking-accepted-by-admin booking-time-slots-accepted-by-admin',
    'bookingDetailsModal',
  ],
  [
    'booking-message-created booking-message-updated booking-notes-reminder translator-match-after-customer-change-booking-language translator-match-after-customer-changes translator-match-after-customer-change-booking-address translator-match-after-customer-change-booking-type booking-type-changed update-video-physical-address booking-start-session-reminder booking-cancelled booking-withdraw-by-translator booking-canceled-by-customer booking-duration-exceed booking-translator-changed booking-accepted-time-slots booking-accepted',
    'bookingDetailsModal',
  ],
  [
    'booking-created potential-booking potential-birthday specific-translator-potential-booking specific-translator-potential-booking-time-slots emergency-potential-booking potential-time-slots-booking',
    'bookingDetailsModal',
  ],
  ['booking-updated-potential-booking', 'editedBookingModal'],
  ['new-inbox-item-created new-inbox-item', 'thread', 'subInbox'],
  ['booking-issue-reminder', 'replyToIssue'],
  [
    'translator-withdrawn-due-to-customer-change-booking-within-late-cancel-time translator-withdrawn-due-to-customer-change-booking-prior-to-late-cancel-time',
    'bookingCancellationModal',
    'bookingCancellationModal',
  ],
  ['availability-turned-off', 'tabpotentialbooking', 'tabpotentialbooking'],
  ['booking-expired', 'bookingNotificationModal', 'bookingNotificationModal'],
  ['booking-already-accepted', 'notificationModal'],
  ['birthday-push-notif birthday-card', 'birthday', 'birthday'],
  ['positive-rating positive-rating-to-customer', 'feedbackNotificationModal'],
  ['new-survey-assigned survey-reminder-1 survey-reminder-2', 'surveys', 'surveys'],
  ['blog-announcement', 'announcementModal'],
  ['messaging-centre-push', 'customNotificationModal', 'customNotificationModal'],
);

describe.each(Object.entries(pushScenes))('push notification %s', (type, [opens, whenGone]) => {
  const open = (additionalData: object) => {
    // Goes in through the store, as `handleRedirections` isn't involved for push notifications.
    session.store.dispatch(appModule.actions.onOpenNotification({ additionalData }));
    return openedScene();
  };
  const OFFERED = 5009;
  // Types that contain "potential" or end in "created", such as `booking-created`, are built for
  // booking 5009. For the others no id is passed, and the server picks the subject.
  const notification = () =>
    session.server.pushDataFor(SAMIRA, type, /potential|created$/.test(type) ? OFFERED : undefined);

  test(`opens ${opens} for the push notification ${type}`, async () =>
    expect(await open(notification())).toBe(opens));
  test(`opens ${whenGone} if the record that the push notification ${type} is about was deleted`, async () => {
    // Built before the records are deleted, so that the push data refers to a record that existed
    // when it was sent.
    const additionalData = notification();
    deleteSubjects();
    expect(await open(additionalData)).toBe(whenGone);
  });
});

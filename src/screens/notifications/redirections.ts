/*
 * Maps the route of a notification to the action or scene that shows its subject.
 * `handleRedirections` is the entry point: it first sends the update that marks the notification
 * as read, then runs the handler without waiting for an answer. Handlers read the ids they need
 * from the notification's data and mostly hand them to a store action, which receives the target
 * scene where one is needed.
 */
import { AppStore } from '@/core/appStore';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { app } from '@/store/app';
import { blogs } from '@/store/blogs';
import { bookings } from '@/store/bookings';
import { openFromHere } from '@/store/kit/openFromHere';
import { showOutcome } from '@/store/kit/outcomes';
import { notifications } from '@/store/notifications';
import type { Notification } from '@/store/notifications';
import { user } from '@/store/user';

/**
 * Written out by hand and used as the key type of `routes`, so the compiler reports a name here
 * that has no handler, and a handler whose name isn't here.
 */
export type NotificationRoute =
  | 'bookingDetails'
  | 'bookingFeedback'
  | 'sessionTime'
  | 'feedbackReportOverview'
  | 'feedbacks'
  | 'blogs'
  | 'survey'
  | 'ActionsList'
  | 'inbox';

const { dispatch } = AppStore;
const { getBookingById } = bookings.actions;
const { getBookingIssueById, getInboxByID, getMyIssues } = user.actions;
const { getAllNotifications, updateNotification } = notifications.actions;

const routeChange = (name: string) => dispatch(app.actions.routeChange(name));

/** Opens the question that a reminder is about, unless it was answered meanwhile. */
const openIssue = (id: unknown, open: ReturnType<typeof openFromHere>) => {
  // `myIssues` may not be loaded yet, hence the empty default. Surveys are dropped, and a group
  // without `issues` counts as empty.
  const { surveys: _surveys, ...questions } = AppStore.getState().user.myIssues ?? {};
  const issue = Object.values(questions)
    .flatMap(({ issues }) => issues ?? [])
    .find((each) => String(each.id) === String(id));
  // An answered question is no longer among the issues, so not finding it ends in a warning
  // instead of a scene.
  if (!issue) return showOutcome('warning', get('ALREADY_RESPONEDED_ISSUE'));
  open('replyToIssue', { issue });
  routeChange('_tabnotification');
};

const routes: Record<NotificationRoute, (data: Record<string, any>) => void> = {
  bookingDetails({ booking_id: id }) {
    // The same request serves three handlers; `route` tells it which scene is meant.
    dispatch(getBookingById({ id, route: 'bookingDetails' }));
    routeChange('');
  },
  bookingFeedback({ booking_id: id }) {
    dispatch(getBookingById({ id, route: 'feedback' }));
    routeChange('');
  },
  sessionTime: ({ booking_id: id }) =>
    dispatch(getBookingById({ id, route: 'sessionAndTravelTime' })),
  feedbackReportOverview: ({ booking_issue_id: id, comment }) =>
    dispatch(getBookingIssueById({ id, comment })),
  feedbacks() {
    Router.open('feedbacks');
    routeChange('_tabnotification');
  },
  blogs({ blog_id: id }) {
    if (id) dispatch(blogs.actions.getBlog({ id }));
  },
  survey: () => Router.open('surveys'),
  ActionsList({ id }) {
    // Called before the request starts, so `open` belongs to the press and not to the later time
    // when the issues arrive.
    const open = openFromHere();
    dispatch(getMyIssues(() => openIssue(id, open)));
  },
  inbox({ email_id: id }) {
    if (id) dispatch(getInboxByID(id));
  },
};

/** Marks a notification as read, and opens what it is about without waiting for that. */
export function handleRedirections(
  route: NotificationRoute | undefined,
  { id, data }: Notification,
) {
  // Passed along with the update, to fetch the list again afterwards.
  const callback = () => void dispatch(getAllNotifications({ again: true }));
  if (id) dispatch(updateNotification({ id, callback }));
  // A notification without a route is still marked as read, but opens nothing.
  if (route) routes[route](data ?? {});
}

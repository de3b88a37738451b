/*
 * Takes the user from a pressed notification to the screen it is about. `handleRedirections` marks
 * the notification as read and then calls the entry of `routes` that matches its route, with the
 * notification's data. Some entries open a scene at once; others dispatch a request and leave the
 * opening to that action.
 */
import { AppStore } from '@/core/appStore';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { app } from '@/store/app';
import { blogs } from '@/store/blogs';
import { bookings } from '@/store/bookings';
import { openFromHere, showMessage } from '@/store/kit';
import { notifications, type Notification } from '@/store/notifications';
import { user } from '@/store/user';

const { dispatch } = AppStore;
const { getBookingById } = bookings.actions;
const { getBookingIssueById, getInboxByID, getMyIssues } = user.actions;
const { getAllNotifications, updateNotification } = notifications.actions;

const routeChange = (name: string) => dispatch(app.actions.routeChange(name));

/**
 * `satisfies` checks the handlers but keeps their exact names, from which `NotificationRoute` is
 * derived. A new handler thus becomes a valid route by itself.
 */
const routes = {
  bookingDetails({ booking_id: id }) {
    // Data can lack the id. Then nothing is requested, and the current route stays as it is.
    if (!id) return;
    dispatch(getBookingById({ id, route: 'bookingDetails' }));
    routeChange('');
  },
  bookingFeedback({ booking_id: id }) {
    if (!id) return;
    dispatch(getBookingById({ id, route: 'feedback' }));
    routeChange('');
  },
  sessionTime({ booking_id: id }) {
    if (id) dispatch(getBookingById({ id, route: 'sessionAndTravelTime' }));
  },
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
  ActionsList({ id }) {
    // Obtained at the moment of the press, because the callback below runs only after the issues
    // have loaded.
    const open = openFromHere();
    dispatch(getMyIssues(() => openIssue(id, open)));
  },
  inbox({ email_id: id }) {
    if (id) dispatch(getInboxByID(id));
  },
} satisfies Record<string, (data: Record<string, any>) => void>;

export type NotificationRoute = keyof typeof routes;

/** Opens the question that a reminder is about, unless it was answered meanwhile. */
function openIssue(id: unknown, open: ReturnType<typeof openFromHere>) {
  // Surveys are taken out, and the issues of the remaining groups are searched as one list. Ids
  // are compared as strings, so 7 matches "7".
  const { surveys: _surveys, ...questions } = AppStore.getState().user.myIssues ?? {};
  const issue = Object.values(questions)
    .flatMap(({ issues }) => issues ?? [])
    .find((each) => String(each.id) === String(id));
  if (!issue) return showMessage('warning', get('ALREADY_RESPONEDED_ISSUE'));
  open('replyToIssue', { issue });
  routeChange('_tabnotification');
}

/** Marks the notification as read, and opens its screen without waiting for the response. */
export function handleRedirections(
  route: NotificationRoute | undefined,
  { id, data }: Notification,
) {
  // Reloads the list once the update is done, so that it shows the new read state.
  const callback = () => void dispatch(getAllNotifications({ again: true }));
  if (id) dispatch(updateNotification({ id, callback }));
  // Runs even without an id to mark. The empty object lets the handlers destructure their fields
  // when `data` is null or missing.
  if (route) routes[route](data ?? {});
}

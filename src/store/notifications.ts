import { call, select } from '@redux-saga/core/effects';
import type { Action } from '@/core/appStore';
import { dayjs } from '@/core/dates';
import { ApiEndpoints, type Id, pathSegment } from '@/core/http/endpoints';
import {
  authorised,
  bodyOf,
  withSpinner,
  payloadAction,
  requireData,
  defineModule,
  fetchForAccount,
  appendPage,
  type Mutations,
  plainAction,
  put,
  ignoreErrors,
  recordsIn,
  clearSpinner,
  alertErrors,
  excludeById,
} from './kit';
import { storedAccount } from './session/profiles';

/** What happened, as the back-end keeps it for the user. */
export type Notification = {
  id: number;
  /** Null until it was read. */
  read_at: string | null;
  created_at: string;
  /** Its type, with the ids of what it is about. */
  data: { notification_type: string; [field: string]: any } | null;
  [field: string]: any;
};

export type Paging = { pagination: { total: number; current_page: number; total_pages: number } };

/** An answer about notifications; the counts are those of all, whatever the list was asked for. */
type NotificationList = {
  data?: { notifications?: Notification[] };
  total_unread_notifications?: number;
  total_unread_inbox_notifications?: number;
  total_notifications?: number;
  total_inbox_notifications?: number;
  meta?: Paging | null;
};

/** A list without `page` replaces the held one; with it, the page is added to that. */
type ListOptions = {
  page?: number;
  unread_only?: boolean;
  /** Instead of the others: the list as it was last asked for, with as many pages as it has by now. */
  again?: boolean;
};

/** How many come with a page, and how many at once of a list that is loaded again. */
export const PAGE = 10;
const MOST = 100;

const ask = async (query: string): Promise<NotificationList> => {
  const { id } = await storedAccount();
  const { data: answer } = await authorised.get(`${ApiEndpoints.notifications(id)}?${query}`);
  return { ...answer, data: { notifications: recordsIn(requireData(answer).notifications ?? []) } };
};

/** The notifications of the current account. Failures come as the request left them. */
export const NotificationService = {
  getNotifications({ page = 0, unread_only }: ListOptions = {}, size = PAGE) {
    const paged = page > 0 ? `&page=${page}` : '';
    const unread = unread_only ? '&unread_only=true' : '';
    return ask(`per_page=${size}&offset=0&sort=-created_at${paged}${unread}`);
  },

  /** The newest of a type alone. */
  getNewest: (type: string) =>
    ask(`per_page=1&offset=0&type=${encodeURIComponent(type)}&sort=-created_at`),

  async updateNotification(id: Id) {
    const account = await storedAccount();
    const path = `${ApiEndpoints.updateNotification(account.id)}/${pathSegment(id)}`;
    return (await authorised.put(path, { read_at: dayjs().local().format() })).data;
  },

  async markAsReadNotifications() {
    const { id } = await storedAccount();
    return bodyOf(authorised.get(`${ApiEndpoints.notificationMarkAsRead(id)}?all=true`));
  },

  async markAsReadInboxes() {
    const { id } = await storedAccount();
    return bodyOf(authorised.get(ApiEndpoints.markAsReadMessages(id)));
  },
};

type NotificationState = {
  loading: boolean;
  /** Holds back a further page while something is loading. */
  isFetching: boolean;
  /** The newest first. */
  notifications: Notification[];
  /** Whether they were asked for without those that are read. */
  unread_only: boolean;
  /** Up to which page. */
  page: number;
  /** How many are unread, of notifications and of inbox messages. */
  total_notifications: number;
  total_messages: number;
  meta: Paging | null;
};

const state: NotificationState = {
  loading: false,
  isFetching: false,
  notifications: [],
  unread_only: false,
  page: 1,
  total_notifications: 0,
  total_messages: 0,
  meta: null,
};

declare module '@/core/appStore' {
  interface RootState {
    notifications: NotificationState;
  }
  interface ActionFields {
    GET_NOTIFICATIONS: { payload?: ListOptions; showLoading?: boolean };
    SET_NOTIFICATIONS: { payload: NotificationList };
    NOTIFICATIONS_SET_LOADING: { payload: boolean };
    GET_NOTIFICATION: { payload: string };
    UPATE_NOTIFICATIONS: { payload: { id: number | string; callback?: () => void } };
  }
}

const actions = {
  getAllNotifications: (
    payload?: ListOptions,
    showLoading?: boolean,
  ): Action<'GET_NOTIFICATIONS'> => ({
    type: 'GET_NOTIFICATIONS',
    payload,
    showLoading,
  }),
  getNotification: payloadAction('GET_NOTIFICATION'),
  updateNotification: payloadAction('UPATE_NOTIFICATIONS'),
  markNotifcationAsRead: plainAction('NOTIFICATION_MARK_AS_READ'),
  markAsReadInbox: plainAction('MARK_AS_READ_INBOX'),
  setNotifications: payloadAction('SET_NOTIFICATIONS'),
  setLoading: payloadAction('NOTIFICATIONS_SET_LOADING'),
};

/** Of entries that are the same in every field, one. */
const withoutCopies = (list: Notification[]) => [
  ...new Map(list.map((entry) => [JSON.stringify(entry), entry])).values(),
];

const mutations: Mutations<NotificationState> = {
  NOTIFICATIONS_SET_LOADING: (notifications, { payload }) => {
    notifications.loading = payload;
    notifications.isFetching = payload;
  },
  GET_NOTIFICATIONS: (notifications, { payload }) => {
    if (payload?.again) return;
    notifications.unread_only = payload?.unread_only === true;
    notifications.page = payload?.page || 1;
  },
  SET_NOTIFICATIONS: (notifications, { payload }: { payload: NotificationList }) => {
    notifications.notifications = withoutCopies(payload.data?.notifications ?? []);
    notifications.total_notifications = Number(payload.total_unread_notifications ?? 0);
    notifications.total_messages = Number(payload.total_unread_inbox_notifications ?? 0);
    notifications.meta = payload.meta ?? null;
  },
};

const {
  getNewest,
  getNotifications,
  updateNotification,
  markAsReadInboxes,
  markAsReadNotifications,
} = NotificationService;

/** Joins an answer to the held list as that is now: others may have changed it meanwhile. */
function* show(
  answer: NotificationList,
  join: (held: Notification[], fetched: Notification[]) => Notification[],
) {
  const held: Notification[] = yield select(({ notifications }) => notifications.notifications);
  const fetched = answer.data?.notifications;
  const payload = { ...(fetched && answer), data: { notifications: join(held, fetched ?? []) } };
  yield put({ type: 'SET_NOTIFICATIONS', payload });
}

function* reload(options: ListOptions = {}) {
  const answer = yield* fetchForAccount(getNotifications, options);
  const isFurther = options.page! > 0;
  yield* show(answer, (held, fetched) => (isFurther ? appendPage(held, fetched) : fetched));
}

/** A list that is being read stays as long as it is; a page that was on its way to it comes along. */
function* reloadShown() {
  const { notifications, unread_only, page: asked } = yield select((state) => state.notifications);
  const wanted = Math.max(asked, Math.ceil(notifications.length / PAGE)) * PAGE;
  const all: Notification[] = [];
  for (let page = 1; ; page += 1) {
    const options = { page: page > 1 ? page : undefined, unread_only };
    const answer = yield* fetchForAccount(getNotifications, options, Math.min(wanted, MOST));
    all.push(...(answer.data?.notifications ?? []));
    const { total = 0, total_pages = 1 } = answer.meta?.pagination ?? {};
    const isLast = page >= total_pages;
    if (!isLast && all.length < wanted) continue;
    // The next page is asked for by the usual size.
    const pages = Math.ceil(total / PAGE);
    const current_page = isLast ? pages : Math.ceil(all.length / PAGE);
    const meta = answer.meta && { pagination: { total, current_page, total_pages: pages } };
    return yield* show({ ...answer, meta }, () => all);
  }
}

/** The list comes by itself: what was marked is so, even if that fails. */
function* markThenReload(mark: () => Promise<unknown>) {
  yield* fetchForAccount(mark);
  yield put({ type: 'GET_NOTIFICATIONS', payload: { again: true }, showLoading: true });
}

const reading = ignoreErrors({
  *GET_NOTIFICATIONS({ payload, showLoading }) {
    const steps = payload?.again ? reloadShown() : reload(payload ?? undefined);
    if (showLoading === true) return yield* withSpinner('NOTIFICATIONS_SET_LOADING', steps);
    try {
      yield* steps;
    } finally {
      clearSpinner('NOTIFICATIONS_SET_LOADING');
    }
  },

  *GET_NOTIFICATION({ payload: type }) {
    let isShown = false;
    try {
      const answer = yield* fetchForAccount(getNewest, type);
      // Its own paging is not that of the list.
      const { meta } = yield select(({ notifications }) => notifications);
      yield* show({ ...answer, meta }, (held, fetched) => [
        ...fetched,
        ...excludeById(held, fetched),
      ]);
      isShown = true;
    } finally {
      // Of several that come at once, one would hide the others: the first page has them all, also later.
      if (!isShown) yield put({ type: 'GET_NOTIFICATIONS', payload: { again: true } });
    }
  },

  *UPATE_NOTIFICATIONS({ payload: { id, callback } }) {
    yield call(updateNotification, id);
    if (typeof callback === 'function') callback();
  },
});

const marking = alertErrors({
  *NOTIFICATION_MARK_AS_READ() {
    yield* withSpinner('NOTIFICATIONS_SET_LOADING', markThenReload(markAsReadNotifications));
  },

  *MARK_AS_READ_INBOX() {
    yield* withSpinner('NOTIFICATIONS_SET_LOADING', markThenReload(markAsReadInboxes));
  },
});

const sagas = [...reading, ...marking];

export const notifications = defineModule({
  name: 'notifications',
  state,
  actions,
  mutations,
  sagas,
});

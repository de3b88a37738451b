/*
 * Loads the account's notifications and unread totals, and keeps them up to date in the store. An
 * action first passes the reducers, which record the filter and page, and then a saga, which sends
 * the request through `NotificationService`. Answers go through `mergeList`, which combines them
 * with the current list and puts `SET_NOTIFICATIONS`. Marking everything as read, or failing to
 * add a new notification, ends in a reload of all open pages, which reads the recorded filter and
 * page from the state.
 */
import { call } from '@redux-saga/core/effects';
import { AppStore, type Action } from '@/core/appStore';
import { dayjs } from '@/core/dates';
import { ApiEndpoints, pathSegment, type Id } from '@/core/http/endpoints';
import {
  alertErrors,
  appendPage,
  asSinglePages,
  authorised,
  clearSpinner,
  defineModule,
  excludeById,
  fetchForAccount,
  ignoreErrors,
  pageInfoOf,
  payloadAction,
  plainAction,
  put,
  recordsIn,
  requireData,
  withSpinner,
  type PageInfo,
  type Reducers,
} from './kit';
import { storedAccount } from './session/profiles';

export type Notification = {
  id: number;
  /** Null while the notification is unread. */
  read_at: string | null;
  created_at: string;
  data: { notification_type: string; [field: string]: any } | null;
  [field: string]: any;
};

/** The totals count all notifications, also those that the filter leaves out. */
type NotificationList = {
  data?: { notifications?: Notification[] };
  total_unread_notifications?: number;
  total_unread_inbox_notifications?: number;
  total_notifications?: number;
  total_inbox_notifications?: number;
  meta?: PageInfo | null;
};

/** The first page replaces the list. Later pages are appended. */
type ListOptions = {
  page?: number;
  unread_only?: boolean;
  /** Reloads all loaded pages with the current filter, and ignores the other options. */
  again?: boolean;
};

/**
 * Used for the requests, for counting the loaded pages and for the page information after a
 * reload. These must agree, or the next page would skip or repeat entries.
 */
export const PAGE_SIZE = 10;

/** The maximum number of notifications per request when the list is reloaded. */
const MAX_PAGE_SIZE = 100;

/**
 * Looks up the account anew for each request. A response without a list counts as an empty one,
 * while its totals and page information are passed on unchanged.
 */
const requestList = async (query: string): Promise<NotificationList> => {
  const { id } = await storedAccount();
  const response = await authorised.get(`${ApiEndpoints.notifications(id)}?${query}`);
  return {
    ...response,
    data: { notifications: recordsIn(requireData(response).notifications ?? []) },
  };
};

export const NotificationService = {
  // Page 0, the default, leaves the page out of the query, so the server returns the first one.
  getNotifications({ page = 0, unread_only }: ListOptions = {}, size = PAGE_SIZE) {
    const paged = page > 0 ? `&page=${page}` : '';
    const unread = unread_only ? '&unread_only=true' : '';
    return requestList(`per_page=${size}&offset=0&sort=-created_at${paged}${unread}`);
  },

  // Sorted by date in descending order and limited to one entry, so the result is the latest
  // notification of this type.
  getNewest: (type: string) =>
    requestList(`per_page=1&offset=0&type=${encodeURIComponent(type)}&sort=-created_at`),

  async updateNotification(id: Id) {
    const account = await storedAccount();
    const path = `${ApiEndpoints.updateNotification(account.id)}/${pathSegment(id)}`;
    // Without a template, `format` writes the local time with its offset from UTC, so the moment
    // stays unambiguous.
    return authorised.put(path, { read_at: dayjs().local().format() });
  },

  // The back-end changes data on this GET request, so it is not a mere read.
  async markAsReadNotifications() {
    const { id } = await storedAccount();
    return authorised.get(`${ApiEndpoints.notificationMarkAsRead(id)}?all=true`);
  },

  async markAsReadInboxes() {
    const { id } = await storedAccount();
    return authorised.get(ApiEndpoints.markAsReadMessages(id));
  },
};

type NotificationState = {
  loading: boolean;
  /** Always the same as `loading`. */
  isFetching: boolean;
  /** The loaded notifications, the newest first. */
  notifications: Notification[];
  unread_only: boolean;
  /**
   * The page requested last, which may still be loading. `reloadOpenPages` counts on it to include
   * that page.
   */
  page: number;
  /** The number of unread notifications. */
  total_notifications: number;
  /** The number of unread inbox messages. */
  total_messages: number;
  meta: PageInfo | null;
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
    /**
     * The spelling of this type must be the same here, in the action creator and in the saga, or
     * the action reaches no saga.
     */
    UPATE_NOTIFICATIONS: { payload: { id: number | string; callback?: () => void } };
  }
}

const actions = {
  // Written out by hand because `showLoading` stands beside the payload, not inside it.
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

/**
 * Compares entries by their whole content. Two versions of one notification, say before and after
 * it was read, differ in `read_at` and both stay, so callers must exclude by id first.
 */
const removeDuplicates = (list: Notification[]) => [
  ...new Map(list.map((entry) => [JSON.stringify(entry), entry])).values(),
];

const reducers: Reducers<NotificationState> = {
  NOTIFICATIONS_SET_LOADING: (notifications, { payload }) => {
    notifications.loading = payload;
    notifications.isFetching = payload;
  },
  GET_NOTIFICATIONS: (notifications, { payload }) => {
    // A reload must leave the filter and the page alone: the saga runs after this reducer and
    // reads both from the state.
    if (payload?.again) return;
    const unread_only = payload?.unread_only === true;
    // The loaded pages belong to the old filter: request the first page next.
    if (unread_only !== notifications.unread_only && notifications.meta)
      notifications.meta.pagination.current_page = 0;
    notifications.unread_only = unread_only;
    // Both a missing page and page 0 are recorded as 1.
    notifications.page = payload?.page || 1;
  },
  SET_NOTIFICATIONS: (notifications, { payload }: { payload: NotificationList }) => {
    notifications.notifications = removeDuplicates(payload.data?.notifications ?? []);
    // Takes the unread count, not the field of the response that has the same name as the state.
    // `Number` is needed as the counts may arrive as strings, such as "3".
    notifications.total_notifications = Number(payload.total_unread_notifications ?? 0);
    notifications.total_messages = Number(payload.total_unread_inbox_notifications ?? 0);
    // Page information that the payload lacks is cleared, so a caller that wants to keep it has to
    // pass it along.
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

/** Merges a response into the list, which may have changed while the request was running. */
function* mergeList(
  response: NotificationList,
  merge: (current: Notification[], fetched: Notification[]) => Notification[],
) {
  // Read only now, after the request, so that changes made in the meantime are not lost.
  const { notifications: current } = AppStore.getState().notifications;
  const fetched = response.data?.notifications;
  // If the response has no list, its other fields are left out too, and the reducer falls back to
  // totals of 0 and no page information.
  const payload = {
    ...(fetched && response),
    data: { notifications: merge(current, fetched ?? []) },
  };
  yield put({ type: 'SET_NOTIFICATIONS', payload });
}

function* loadPage(options: ListOptions = {}) {
  const response = yield* fetchForAccount(getNotifications, options);
  // A missing page compares as false, so it replaces the list just as page 1 does.
  const isNextPage = options.page! > 1;
  yield* mergeList(response, (current, fetched) =>
    isNextPage ? appendPage(current, fetched) : fetched,
  );
}

/** Reloads all loaded pages, and a page that is still loading. */
function* reloadOpenPages() {
  const { notifications, unread_only, page: lastPage } = AppStore.getState().notifications;
  const loadedPages = Math.ceil(notifications.length / PAGE_SIZE);
  // With 12 entries loaded, ceil(12 / 10) = 2 pages, so 20 entries are needed. With 10 entries
  // loaded and page 2 on its way, the recorded page raises the need to 20 as well.
  const neededCount = Math.max(lastPage, loadedPages) * PAGE_SIZE;
  const all: Notification[] = [];
  // Has no end condition of its own: it stops at the server's last page or once enough entries are
  // collected. If 250 are needed, each request asks for 100, and the third one is the last.
  for (let page = 1; ; page += 1) {
    const options = { page: page > 1 ? page : undefined, unread_only };
    const response = yield* fetchForAccount(
      getNotifications,
      options,
      Math.min(neededCount, MAX_PAGE_SIZE),
    );
    all.push(...(response.data?.notifications ?? []));
    const { total = 0, total_pages = 1 } = response.meta?.pagination ?? {};
    const isLast = page >= total_pages;
    if (!isLast && all.length < neededCount) continue;
    // After the last page the server's total is the exact count. Otherwise only the entries
    // collected so far are counted as loaded.
    const count = isLast ? total : all.length;
    // The requests used larger pages than the list does. Converting to pages of 10 makes
    // `current_page + 1` the right page to load next.
    const meta = asSinglePages(pageInfoOf(response), count, PAGE_SIZE);
    // Ignores the current list, since `all` covers every page that was open.
    return yield* mergeList({ ...response, meta }, () => all);
  }
}

/** Reloads the list in a separate saga: if only the reload fails, the user sees no error. */
function* markThenReload(mark: () => Promise<unknown>) {
  // If marking fails, the error leaves the saga here and no reload is requested.
  yield* fetchForAccount(mark);
  yield put({ type: 'GET_NOTIFICATIONS', payload: { again: true }, showLoading: true });
}

const listSagas = ignoreErrors({
  *GET_NOTIFICATIONS({ payload, showLoading }) {
    // Only creates the generator. Its steps run when it is delegated to below, with or without the
    // spinner.
    const steps = payload?.again ? reloadOpenPages() : loadPage(payload ?? undefined);
    if (showLoading === true) return yield* withSpinner('NOTIFICATIONS_SET_LOADING', steps);
    // The `finally` part also runs when the steps fail or the saga is cancelled, so a spinner left
    // by an earlier load does not stay on.
    try {
      yield* steps;
    } finally {
      clearSpinner('NOTIFICATIONS_SET_LOADING');
    }
  },

  *GET_NOTIFICATION({ payload: type }) {
    let isAdded = false;
    try {
      const response = yield* fetchForAccount(getNewest, type);
      // Keep the page information of the list: the response only contains the latest notification.
      const { meta } = AppStore.getState().notifications;
      // Puts the fetched entry first and drops its older version: 303 fetched into 300 to 309
      // gives 303, 300, 301, 302, 304 and so on.
      yield* mergeList({ ...response, meta }, (current, fetched) => [
        ...fetched,
        ...excludeById(current, fetched),
      ]);
      // Not reached after an error or a cancellation, which is how the `finally` part tells them
      // from success.
      isAdded = true;
    } finally {
      // The request has failed, or the next notification has cancelled this saga: reload the whole
      // list.
      if (!isAdded) yield put({ type: 'GET_NOTIFICATIONS', payload: { again: true } });
    }
  },

  *UPATE_NOTIFICATIONS({ payload: { id, callback } }) {
    // Waits for the server's answer. If the request fails, the callback is skipped.
    yield call(updateNotification, id);
    if (typeof callback === 'function') callback();
  },
});

/**
 * The user started these actions, so their failures are shown, unlike those of `listSagas`.
 */
const markingSagas = alertErrors({
  *NOTIFICATION_MARK_AS_READ() {
    yield* withSpinner('NOTIFICATIONS_SET_LOADING', markThenReload(markAsReadNotifications));
  },

  *MARK_AS_READ_INBOX() {
    yield* withSpinner('NOTIFICATIONS_SET_LOADING', markThenReload(markAsReadInboxes));
  },
});

const sagas = [...listSagas, ...markingSagas];

export const notifications = defineModule({
  name: 'notifications',
  state,
  actions,
  reducers,
  sagas,
});

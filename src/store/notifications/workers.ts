import { call, cancelled, select } from 'redux-saga/effects';
import { put } from '../kit';
import { busy, settle } from '../kit/busy';
import { quiet, warning } from '../kit/endings';
import { fetchOwn } from '../kit/fetchOwn';
import type { ListOptions, Notification, NotificationList } from './records';
import { NotificationService, PAGE } from './service';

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

/** One that was read meanwhile differs from what is held of it, and yet is the same. */
const without = (list: Notification[], others: Notification[]) => {
  const ids = new Set(others.map(({ id }) => id));
  return list.filter(({ id }) => !ids.has(id));
};

function* reload(options: ListOptions = {}) {
  const answer = yield* fetchOwn(getNotifications, options);
  const isFurther = options.page! > 0;
  yield* show(answer, (held, fetched) =>
    isFurther ? [...without(held, fetched), ...fetched] : fetched,
  );
}

/** A list that is being read stays as long as it is; a page that was on its way to it comes along. */
function* reloadShown() {
  const { notifications, unread_only, page: asked } = yield select((state) => state.notifications);
  const pages = Math.max(asked, Math.ceil(notifications.length / PAGE));
  const all: Notification[] = [];
  for (let page = 1; ; page += 1) {
    const answer = yield* fetchOwn(getNotifications, {
      page: page > 1 ? page : undefined,
      unread_only,
    });
    all.push(...(answer.data?.notifications ?? []));
    const isLast = page >= (answer.meta?.pagination.total_pages ?? 1);
    if (page >= pages || isLast) return yield* show(answer, () => all);
  }
}

/** The list comes by itself: what was marked is so, even if that fails. */
function* markThenReload(mark: () => Promise<unknown>) {
  yield call(mark);
  yield put({ type: 'GET_NOTIFICATIONS', payload: { again: true }, showLoading: true });
}

const reading = quiet({
  *GET_NOTIFICATIONS({ payload, showLoading }) {
    const steps = payload?.again ? reloadShown() : reload(payload ?? undefined);
    if (showLoading === true) return yield* busy('NOTIFICATIONS_SET_LOADING', steps);
    try {
      yield* steps;
    } finally {
      settle('NOTIFICATIONS_SET_LOADING');
    }
  },

  *GET_NOTIFICATION({ payload: type }) {
    try {
      const answer = yield* fetchOwn(getNewest, type);
      // Its own paging is not that of the list.
      const { meta } = yield select(({ notifications }) => notifications);
      yield* show({ ...answer, meta }, (held, fetched) => [...fetched, ...without(held, fetched)]);
    } finally {
      // Of several that come at once, one would hide the others: the first page has them all.
      if (yield cancelled()) yield put({ type: 'GET_NOTIFICATIONS', payload: { again: true } });
    }
  },

  *UPATE_NOTIFICATIONS({ payload: { id, callback } }) {
    yield call(updateNotification, id);
    if (typeof callback === 'function') callback();
  },
});

const marking = warning({
  *NOTIFICATION_MARK_AS_READ() {
    yield* busy('NOTIFICATIONS_SET_LOADING', markThenReload(markAsReadNotifications));
  },

  *MARK_AS_READ_INBOX() {
    yield* busy('NOTIFICATIONS_SET_LOADING', markThenReload(markAsReadInboxes));
  },
});

export const sagas = [...reading, ...marking];

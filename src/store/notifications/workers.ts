import { call, put } from 'redux-saga/effects';
import { busy } from '../busy';
import { quiet } from '../endings';
import { fetchOwn } from '../fetchOwn';
import type { ListOptions } from './records';
import { NotificationService } from './service';

const { getNotifications, updateNotification, markAsReadInboxes, markAsReadNotifications } =
  NotificationService;

function* reload(wanted?: ListOptions | string) {
  const payload = yield* fetchOwn(getNotifications, wanted);
  yield put({ type: 'SET_NOTIFICATIONS', payload });
}

function* markThenReload(mark: () => Promise<unknown>) {
  yield call(mark);
  yield* reload();
}

export const sagas = quiet({
  *GET_NOTIFICATIONS({ payload, showLoading }) {
    if (showLoading === true) yield put({ type: 'NOTIFICATIONS_SET_LOADING', payload: true });
    try {
      yield* reload(payload ?? undefined);
    } finally {
      yield put({ type: 'NOTIFICATIONS_SET_LOADING', payload: false });
    }
  },

  *GET_NOTIFICATION({ payload: type }) {
    yield* reload(String(type));
  },

  *UPATE_NOTIFICATIONS({ payload: { id, callback } }) {
    yield call(updateNotification, id);
    if (typeof callback === 'function') callback();
  },

  *NOTIFICATION_MARK_AS_READ() {
    yield* busy('NOTIFICATIONS_SET_LOADING', markThenReload(markAsReadNotifications));
  },

  *MARK_AS_READ_INBOX() {
    yield* busy('NOTIFICATIONS_SET_LOADING', markThenReload(markAsReadInboxes));
  },
});

/*
 * Assembles the notifications module from its state, action creators, mutations and sagas. An
 * action created here first changes the state through the mutations, and the sagas then do the
 * requests and send the result back as `SET_NOTIFICATIONS`.
 */
import type { Action } from '@/core/appStore';
import { defineModule, type Mutations } from '../kit';
import { carrying, plain } from '../kit/shapes';
import type { ListOptions, Notification, NotificationList } from './records';
import { state, type NotificationState } from './state';
import { sagas } from './workers';

/**
 * Adds the fields of this module's actions to the shared interface, so that creators and handlers
 * are checked against the same types.
 */
declare module '@/core/appStore' {
  interface Fields {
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
  getNotification: carrying('GET_NOTIFICATION'),
  updateNotification: carrying('UPATE_NOTIFICATIONS'),
  markNotifcationAsRead: plain('NOTIFICATION_MARK_AS_READ'),
  markAsReadInbox: plain('MARK_AS_READ_INBOX'),
  setNotifications: carrying('SET_NOTIFICATIONS'),
  setLoading: carrying('NOTIFICATIONS_SET_LOADING'),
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
    // A reload sends no filter of its own. Without this return it would reset the filter to false
    // and the page to 1.
    if (payload?.again) return;
    notifications.unread_only = payload?.unread_only === true;
    notifications.page = payload?.page || 1;
  },
  SET_NOTIFICATIONS: (notifications, { payload }: { payload: NotificationList }) => {
    // Only entries equal in every field are merged. Two versions of one notification that differ
    // in `read_at` would both remain.
    notifications.notifications = withoutCopies(payload.data?.notifications ?? []);
    // A count that arrives as the string "3" is stored as the number 3, and a missing one as 0.
    notifications.total_notifications = Number(payload.total_unread_notifications ?? 0);
    notifications.total_messages = Number(payload.total_unread_inbox_notifications ?? 0);
    notifications.meta = payload.meta ?? null;
  },
};

export const notifications = defineModule({
  name: 'notifications',
  state,
  actions,
  mutations,
  sagas,
});

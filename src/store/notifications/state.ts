import type { Notification, Paging } from './records';

export type NotificationState = {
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

export const state: NotificationState = {
  loading: false,
  isFetching: false,
  notifications: [],
  unread_only: false,
  page: 1,
  total_notifications: 0,
  total_messages: 0,
  meta: null,
};

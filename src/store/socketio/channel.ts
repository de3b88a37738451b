import type { ActionType } from '@/core/actionTypes';
import { AppStore, type Action } from '@/core/appStore';
import { EventBus } from '@/core/eventBus';
import { onForeground } from '@/platform/appState';
import { onOnline } from '@/platform/network';
import { listLoadActions } from '../session/account';
import type { UserState } from '../user/slice';
import { RealtimeClient, type Listener } from './realtimeClient';

/** The delay before reconnecting. It doubles after each failure. */
const FIRST_DELAY_MS = 5_000;
const MAX_DELAY_MS = 120_000;

/**
 * The shortest time between reloads when the user returns to the app. Users who switch between
 * windows would otherwise wait for the requests of many reloads.
 */
const MIN_RELOAD_INTERVAL_MS = 10_000;

/**
 * After this time, a connection counts as successful: the next reconnection starts with the first
 * delay again.
 */
const STABLE_AFTER_MS = 60_000;

/** The payloads with which these loads are repeated. Other loads need none. */
export const reloadPayloads: Partial<Record<ActionType, object>> = {
  // These lists are loaded page by page: reload all loaded pages, not only the first page.
  GET_NOTIFICATIONS: { again: true },
  BLOG_GET_BLOGS: { again: true },
  USER_GET_USER_DETAILS: { isInBackground: true },
};

/** Reloads data that may have changed while no events were received. */
const reload = (types: readonly ActionType[]) => {
  // Sent without a booking, this event tells the screens that wait for an interpreter to fetch
  // their booking.
  EventBus.emit('notify-channel:BOOKINGS_ACCEPTED', {});
  for (const type of types)
    AppStore.dispatch({ type, payload: reloadPayloads[type] } as Action<ActionType>);
};

/**
 * Reloads all data that other devices can change: the lists of the store, and what only the current
 * screen shows.
 */
const reloadAll = () => {
  // First what the user sees: on a slow connection, the requests wait for each other.
  EventBus.emit('reloadScreen');
  reload(['USER_GET_USER_DETAILS', 'BLOG_GET_URGENT_INFO', ...listLoadActions]);
};

let client: RealtimeClient | undefined;
/** Set while the connection is lost: reconnects before the delay is over. */
let reconnectNow: (() => void) | undefined;
/** Failed attempts to connect: they lengthen the delay before the next one. */
let failures = 0;
let listeners: (() => void)[] = [];

/** If the attempt at once fails, or one is still running, the next one follows soon. */
const retry = () => {
  failures = 0;
  reconnectNow?.();
};

export const closeChannel = () => {
  client?.disconnect();
  client = undefined;
  reconnectNow = undefined;
  for (const stop of listeners) stop();
};

const connect = (user: UserState, listener: Listener, onJoined: () => void) => {
  client?.disconnect();
  let joinedAt = Infinity;
  const newClient = new RealtimeClient(user.userDetails!.id, (hasSlept) => {
    if (Date.now() - joinedAt > STABLE_AFTER_MS) failures = 0;
    const delay = hasSlept ? 0 : Math.min(FIRST_DELAY_MS * 2 ** failures, MAX_DELAY_MS);
    failures += 1;
    reconnectNow = () => {
      reconnectNow = undefined;
      connect(user, listener, reloadAll);
    };
    // Add jitter, so that clients don't all reconnect at once after an outage.
    setTimeout(() => client === newClient && reconnectNow?.(), delay * (0.5 + Math.random()));
  });
  client = newClient;
  newClient.onConnect().catch(() => {});
  newClient.subscribe(() => {
    joinedAt = Date.now();
    onJoined();
  });
  newClient.listen(listener);
};

/** Reconnects whenever the connection is lost, until `closeChannel` is called. */
export const openChannel = (user: UserState, listener: Listener) => {
  closeChannel();
  // Reload the data when the app returns to the foreground: in the background, the connection can
  // be lost unnoticed.
  let reloadedAt = -Infinity;
  const onReturn = onForeground(() => {
    retry();
    const { failed } = AppStore.getState().loads;
    const hasFailed = listLoadActions.some((type) => type in failed);
    if (!hasFailed && Date.now() - reloadedAt < MIN_RELOAD_INTERVAL_MS) return;
    reloadedAt = Date.now();
    reloadAll();
  });
  listeners = [onReturn, onOnline(retry)];
  // When the app starts, the channel opens a few seconds after the lists have begun to load. Don't
  // restart loads that are still running.
  failures = 0;
  connect(user, listener, () => {
    const { isFetching, isPotentialFetching } = AppStore.getState().bookings;
    if (isFetching || isPotentialFetching) return;
    reload([
      'USER_GET_USER_DETAILS',
      'BOOKING_GET_MY_BOOKING',
      'BOOKING_GET_POTENTIAL_BOOKING',
      'BOOKING_GET_PLANNED_BOOKINGS',
      'GET_NOTIFICATIONS',
    ]);
  });
};

import type { ActionType } from '@/core/actionTypes';
import { AppStore, type Action } from '@/core/appStore';
import { EventBus } from '@/core/eventBus';
import { onForeground } from '@/platform/appState';
import { onOnline } from '@/platform/network';
import { listLoadActions } from '../session/account';
import type { UserState } from '../user/slice';
import { RealtimeClient, type Listener } from './realtimeClient';

/**
 * The delay before reconnecting. It doubles after each failure. Keep the maximum low: the device
 * doesn't notice when an unreachable server is back, and immediate orders expire after minutes.
 */
const FIRST_DELAY_MS = 5_000;
const MAX_DELAY_MS = 30_000;

/**
 * The shortest time between reloads when the user returns to the app. Users who switch between
 * windows would otherwise wait for the requests of many reloads. Only failed lists reload sooner.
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
/** When the client joined the user's channel. Undefined while there is no connection. */
let joinedAt: number | undefined;
/** Failed attempts to connect: they lengthen the delay before the next one. */
let failures = 0;
let unsubscribers: (() => void)[] = [];

export const closeChannel = () => {
  client?.disconnect();
  client = undefined;
  for (const unsubscribe of unsubscribers.splice(0)) unsubscribe();
};

const connect = (user: UserState, listener: Listener, onJoined: () => void) => {
  client?.disconnect();
  joinedAt = undefined;
  const newClient = new RealtimeClient(user.userDetails!.id, (hasSlept) => {
    if (joinedAt && Date.now() - joinedAt > STABLE_AFTER_MS) failures = 0;
    joinedAt = undefined;
    const delay = hasSlept ? 0 : Math.min(FIRST_DELAY_MS * 2 ** failures, MAX_DELAY_MS);
    failures += 1;
    const reconnect = () => connect(user, listener, reloadAll);
    // Add jitter, so that clients don't all reconnect at once after an outage.
    setTimeout(() => client === newClient && reconnect(), delay * (0.5 + Math.random()));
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
  const reconnectNow = () => {
    // Halve the first delay: a new network often can't be used at once.
    failures = -1;
    connect(user, listener, reloadAll);
  };
  // Reload the data when the app returns to the foreground: in the background, the connection can
  // be lost unnoticed.
  let reloadedAt = -Infinity;
  const onReturn = () => {
    if (!joinedAt) reconnectNow();
    if (Date.now() - reloadedAt < MIN_RELOAD_INTERVAL_MS) {
      const { failed } = AppStore.getState().loads;
      return reload(listLoadActions.filter((type) => type in failed));
    }
    reloadedAt = Date.now();
    reloadAll();
  };
  // Reconnect even if the connection still seems open: it may belong to the previous network.
  unsubscribers = [onForeground(onReturn), onOnline(reconnectNow)];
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

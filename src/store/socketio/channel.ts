import { AppStore } from '@/core/appStore';
import { EventBus } from '@/core/eventBus';
import { notifications } from '../notifications';
import type { UserState } from '../user/face';
import { handleEvent } from './events';
import { RealtimeClient } from './realtimeClient';

/** How long to wait before the channel is opened again: twice as long after each failure. */
const FIRST_PAUSE = 5_000;
const LONGEST_PAUSE = 120_000;

/** A channel that stood for so long was not refused. */
const PROOF = 60_000;

/** Loads what events may have changed while nobody heard them. */
const catchUp = () => {
  AppStore.dispatch({ type: 'BOOKING_GET_MY_BOOKING' });
  AppStore.dispatch({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
  AppStore.dispatch(notifications.actions.getAllNotifications({ again: true }));
  // Whoever waits for an interpreter looks whether one has come.
  EventBus.emit('notify-channel:BOOKINGS_ACCEPTED', {});
};

let client: RealtimeClient | undefined;

export const closeChannel = () => {
  client?.disconnect();
  client = undefined;
};

const connect = (user: UserState, failures: number, onJoined = () => {}) => {
  closeChannel();
  let joinedAt = Infinity;
  const opened = new RealtimeClient(user.userDetails!.id, () => {
    const failed = Date.now() - joinedAt > PROOF ? 0 : failures;
    const pause = Math.min(FIRST_PAUSE * 2 ** failed, LONGEST_PAUSE);
    // Left to chance: after an outage, all phones would return at once.
    const wait = pause * (0.5 + Math.random());
    setTimeout(() => client === opened && connect(user, failed + 1, catchUp), wait);
  });
  client = opened;
  opened.onConnect().catch(() => {});
  opened.subscribe(() => {
    joinedAt = Date.now();
    onJoined();
  });
  opened.listen(handleEvent(user));
};

/**
 * Opens the user's channel in place of the one before. Connections end, by their age or with the
 * network, while people wait for an interpreter: it is opened again until it is closed here.
 */
export const openChannel = (user: UserState) => connect(user, 0);

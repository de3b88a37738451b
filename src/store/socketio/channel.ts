import type { ActionType } from '@/core/actionTypes';
import { AppStore } from '@/core/appStore';
import type { UserState } from '../user/state';
import { handleEvent } from './events';
import { RealtimeClient } from './realtimeClient';

/** How long to wait before the channel is opened again. */
const PAUSE = 5_000;

/** What events may have changed while nobody heard them. */
const missable: ActionType[] = [
  'BOOKING_GET_MY_BOOKING',
  'BOOKING_GET_POTENTIAL_BOOKING',
  'GET_NOTIFICATIONS',
];

const catchUp = () => missable.forEach((type) => AppStore.dispatch({ type }));

let client: RealtimeClient | undefined;

export const closeChannel = () => {
  client?.disconnect();
  client = undefined;
};

/**
 * Opens the user's channel in place of the one before. Connections end, by their age or with the
 * network, while people wait for an interpreter: it is opened again until it is closed here.
 */
export const openChannel = (user: UserState, onJoined?: () => void) => {
  closeChannel();
  const opened = new RealtimeClient(user.userDetails!.id, () => {
    setTimeout(() => client === opened && openChannel(user, catchUp), PAUSE);
  });
  client = opened;
  opened.onConnect().catch(() => {});
  opened.subscribe(onJoined);
  opened.listen(handleEvent(user));
};

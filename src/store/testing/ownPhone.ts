/*
 * Opens a store, points the app at the given server, signs somebody in and starts the socket
 * module, then hands the test what it needs to drive that app.
 */
import { app } from '@/core/testing/app';
import type { Agency } from '../../../agency';
import { module as bookings } from '../bookings';
import { module as calendar } from '../calendar';
import { module as languages } from '../languages';
import { module as notifications } from '../notifications';
import { module as socketio } from '../socketio';
import { module as user } from '../user';
import { openStore, startSession, until } from './signedIn';

/** Signs somebody in, who from then on hears what others do. */
export const signInAt = async (agency: Agency, id: number) => {
  const store = openStore(user, bookings, calendar, languages, notifications, socketio);
  // Must precede `signIn`: it writes the server's settings into `Config`, and `signIn` then
  // requests the profile from there.
  const { signIn } = await startSession(agency);
  const userDetails = await signIn(id);
  store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails });
  store.dispatch({ type: 'USER_SET_USER_TYPE', userType: Number(userDetails.type) });
  store.dispatch({ type: 'SOCKETIO_INIT' });
  return { app, store, until, actions: bookings.actions };
};

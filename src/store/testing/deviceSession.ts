import { app } from '@/core/testing/app';
import type { DevServer } from '../../../dev-server';
import { bookings } from '../bookings';
import { calendar } from '../calendar';
import { languages } from '../languages';
import { notifications } from '../notifications';
import { socketio } from '../socketio';
import { user } from '../user';
import { connectApp, storeAccount } from './account';
import { openStore } from './openStore';
import { until } from './until';

/**
 * Signs a user in, and connects the app to the server. `openDevice` loads this module, and all that
 * it imports, separately for each device.
 */
export const startDeviceSession = async (server: DevServer, id: number) => {
  const store = openStore(user, bookings, calendar, languages, notifications, socketio);
  connectApp(server);
  const userDetails = await storeAccount(server, id);
  store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails });
  store.dispatch({ type: 'USER_SET_USER_TYPE', userType: Number(userDetails.type) });
  store.dispatch({ type: 'SOCKETIO_INIT' });
  return { app, store, until, actions: bookings.actions };
};

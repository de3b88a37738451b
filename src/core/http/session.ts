import { ActionTypes } from '../actionTypes';
import { AppStore } from '../appStore';
import { hasFields } from '../hasFields';
import { Router } from '../router';
import { AccountStore, TokenStore } from '../storage';
import { authHeaders } from './api';
import { SESSION_ENDED, throwIfError } from './serviceError';

/** Show the message about the ended session only after the sign-out has changed the screen. */
const MESSAGE_DELAY_MS = 1000;

let isSigningOut = false;

/** Signs the user out. If several requests fail together, only the first one has an effect. */
const signOut = () => {
  if (isSigningOut) return;
  isSigningOut = true;
  AppStore.dispatch({ type: ActionTypes.AUTH_ON_LOGOUT });
  AppStore.dispatch({ type: ActionTypes.CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR });
  setTimeout(() => {
    isSigningOut = false;
    Router.open('notificationModal', {
      notificationType: 'warning',
      label: 'Please signin again',
      renderButtons: null,
    });
  }, MESSAGE_DELAY_MS);
};

const isSignedIn = async () => hasFields(await AccountStore.getUserDetails());

/** Sends a request with the given token. On a 401, signs out if this token is still the current one. */
export const signOutOn401 = async <Result>(
  token: string | undefined,
  send: () => Promise<Result>,
): Promise<Result> => {
  // Without a session, for example during registration, a 401 is an ordinary error. Check this
  // before sending, as the user could sign in before the response arrives.
  const hasSession = !!token || (await isSignedIn());
  try {
    return await send();
  } catch (failure: any) {
    if (failure?.response?.status !== 401 || !hasSession) throw failure;
    const { access_token } = throwIfError(await TokenStore.getUserToken());
    if (access_token === token && (await isSignedIn())) signOut();
    throw SESSION_ENDED;
  }
};

/**
 * Sends a GET request that every signed-in user may send, such as the one for the profile. A 401
 * then means that the session has expired, and signs the user out.
 */
export const readInSession = async <Result>(
  read: (headers: Record<string, string>) => Promise<Result>,
): Promise<Result> => {
  const token = throwIfError(await TokenStore.getUserToken());
  const headers = await authHeaders(token);
  return signOutOn401(token.access_token, () => read(headers));
};

export const currentAccountId = async () => throwIfError(await AccountStore.getUserDetails())?.id;

/**
 * Rejects if another user has signed in during the transfer. Otherwise their account would get this
 * user's file.
 */
export const ensureSameAccount = async <Result>(
  transfer: () => Promise<Result>,
): Promise<Result> => {
  const id = await currentAccountId();
  const result = await transfer();
  if ((await currentAccountId()) !== id) throw SESSION_ENDED;
  return result;
};

import { ActionTypes } from '../actionTypes';
import { AppStore } from '../appStore';
import { hasFields } from '../hasFields';
import { Router } from '../router';
import { readable, SESSION_ENDED } from './serviceError';
import { AccountStore, TokenStore } from '../storage';

/** How long the sign-out has the screen for itself. */
const TELL_AFTER = 1000;

let isEnding = false;

const signOut = () => {
  if (isEnding) return;
  isEnding = true;
  AppStore.dispatch({ type: ActionTypes.AUTH_ON_LOGOUT });
  AppStore.dispatch({ type: ActionTypes.CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR });
  setTimeout(() => {
    isEnding = false;
    Router.open('notificationModal', {
      notificationType: 'warning',
      label: 'Please signin again',
      renderButtons: null,
    });
  }, TELL_AFTER);
};

/**
 * Signs out once, however many requests learn together that their token is refused, and never a
 * session that began after the request. Answers what the caller is to be told.
 */
const onUnauthorized = async (failure: unknown, usedToken: string | undefined) => {
  const isSignedIn = hasFields(await AccountStore.getUserDetails());
  // Somebody who registers has no session that could end, and a form to lose.
  if (!isSignedIn && !usedToken) return failure;
  const { access_token } = readable(await TokenStore.getUserToken());
  if (isSignedIn && access_token === usedToken) signOut();
  return SESSION_ENDED;
};

/** Sends something for the session of that token, which ends when the back-end refuses it. */
export const inSession = async <Result>(
  token: string | undefined,
  send: () => Promise<Result>,
): Promise<Result> => {
  try {
    return await send();
  } catch (failure: any) {
    if (failure?.response?.status !== 401) throw failure;
    throw await onUnauthorized(failure, token);
  }
};

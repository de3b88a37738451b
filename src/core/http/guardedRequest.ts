import { get } from '@/i18n';
import { IDLE_TIMEOUT_MS } from '@/platform/idleTimeout';
import { isConnected } from '@/platform/network';
import { ActionTypes } from '../actionTypes';
import { AppStore } from '../appStore';
import { hasFields } from '../hasFields';
import { Router } from '../router';
import { isFlagOn } from '../serverValues';
import { AccountStore, TokenStore } from '../storage';
import { apiUrl, authHeaders } from './backend';
import { client } from './client';
import { ApiEndpoints } from './endpoints';
import { parsedError, throwIfError, userError, SESSION_ENDED } from './serviceError';

/**
 * The delay before the message about the ended session, so that the sign-out has changed the
 * screen.
 */
const MESSAGE_DELAY_MS = 1000;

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
  }, MESSAGE_DELAY_MS);
};

const isSignedIn = async () => hasFields(await AccountStore.getUserDetails());

/**
 * Sends a request with the given token. On a 401, signs the user out, but only once for several
 * requests, and only if the session is still the same.
 */
const signOutOn401 = async <Result>(
  token: string | undefined,
  send: () => Promise<Result>,
): Promise<Result> => {
  // Users who register aren't signed in. A 401 must not close their form, even if a session begins
  // meanwhile.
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
 * Sends a GET request with the current token. Unlike with other GET requests, a 401 signs the user
 * out.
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

type MaintenanceState = { fully_closed: boolean; read_only: boolean };

export const checkNetworkStatus = () => isConnected().catch(() => false);

export const fetchMaintenanceState = async (
  headers: Record<string, string>,
): Promise<MaintenanceState> => {
  const { data } = await client.get(apiUrl(ApiEndpoints.maintenanceSettings), { headers });
  // An unreadable response can't rule out maintenance: treat it as an error.
  if (typeof data?.data !== 'object') throw userError(get('SOMETHING_WENT_WRONG'));
  const setting = data.data?.settings?.[0];
  if (!setting) return { fully_closed: false, read_only: false };
  if (!setting.value?.mobile_app) throw userError(get('SOMETHING_WENT_WRONG'));
  const { fully_closed, read_only } = setting.value.mobile_app;
  return { fully_closed: isFlagOn(fully_closed), read_only: isFlagOn(read_only) };
};

/**
 * Retries a read once. For reads that a change depends on, so that a single failure doesn't block
 * the change.
 */
export const retryRead = async <Result>(read: () => Promise<Result>): Promise<Result> => {
  const start = Date.now();
  try {
    return await read();
  } catch (failure) {
    const { status } = parsedError(failure);
    const isFinal = status >= 400 && status < 500;
    // After a timeout, don't retry: the user would have to wait for a second one.
    const isTimeout = Date.now() - start > IDLE_TIMEOUT_MS / 2;
    if (isFinal || isTimeout) throw failure;
    return read();
  }
};

const throwInMaintenance = ({ fully_closed, read_only }: MaintenanceState) => {
  if (fully_closed) Router.open('underMaintenance');
  if (fully_closed || read_only)
    throw userError(`${get('UNDERMAINTENANCE_MSG')}. \n${get('UNDERMAINTENANCE_SUB_MSG')}`);
};

/** Throws a message about the missing connection, which is clearer than a general network error. */
export const ensureOnline = async () => {
  if (!(await checkNetworkStatus())) throw userError(get('INTERNET_PROBLEM_ACCEPT_BOOKING'));
};

/**
 * Sends a change or a file, after checking the connection and the maintenance settings. Signs out
 * on a 401.
 */
export const sendGuarded = async <Result>(
  send: () => Promise<Result>,
  callersHeaders: Record<string, string> = {},
): Promise<Result> => {
  await ensureOnline();
  const token = throwIfError(await TokenStore.getUserToken());
  // During registration, the caller passes its own `Authorization`.
  const { Authorization } = callersHeaders;
  const headers = { Authorization, ...(await authHeaders(token)) };
  // The caller's token can belong to an account that the user has left meanwhile. In that case, a
  // 401 says nothing about the current session.
  const isOwn = !Authorization || Authorization === headers.Authorization;
  return signOutOn401(isOwn ? token.access_token : undefined, async () => {
    throwInMaintenance(await retryRead(() => fetchMaintenanceState(headers)));
    return send();
  });
};

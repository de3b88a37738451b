import { isAxiosError } from 'axios';
import { get } from '@/i18n';
import { isConnected } from '@/platform/network';
import { ActionTypes } from '../actionTypes';
import { AppStore } from '../appStore';
import { hasFields } from '../hasFields';
import { isFlagOn } from '../isFlagOn';
import { Router } from '../router';
import { AccountStore, TokenStore } from '../storage';
import { apiUrl, authHeaders } from './backend';
import { client } from './client';
import { ApiEndpoints } from './endpoints';
import { parsedError, throwIfError, userError, SESSION_ENDED } from './serviceError';

/** How long the sign-out has the screen for itself. */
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
 * Sends something for the session of that token, which ends when the back-end refuses it: once, however
 * many requests learn it together, and never a session that began after the request.
 */
export const signOutOn401 = async <Result>(
  token: string | undefined,
  send: () => Promise<Result>,
): Promise<Result> => {
  // Who registers has no session that could end, and a form to lose, even if one begins meanwhile.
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

export const currentAccountId = async () => throwIfError(await AccountStore.getUserDetails())?.id;

/**
 * A transfer takes long enough for somebody else to sign in: what is sent about it after that, or kept
 * on the device, would make one person's papers another's.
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
  // What can't be read doesn't say that there is no maintenance.
  if (typeof data?.data !== 'object') throw userError(get('SOMETHING_WENT_WRONG'));
  const setting = data.data?.settings?.[0];
  if (!setting) return { fully_closed: false, read_only: false };
  if (!setting.value?.mobile_app) throw userError(get('SOMETHING_WENT_WRONG'));
  const { fully_closed, read_only } = setting.value.mobile_app;
  return { fully_closed: isFlagOn(fully_closed), read_only: isFlagOn(read_only) };
};

/** For a question that comes before a change: one failure of it must not keep back what somebody sends. */
export const retryRead = <Answer>(ask: () => Promise<Answer>) =>
  ask().catch((failure: unknown) => {
    const { status } = parsedError(failure);
    const isFinal = status >= 400 && status < 500;
    // Nobody waits for two of them that are silent.
    const wasSilent = isAxiosError(failure) && failure.code === 'ECONNABORTED';
    if (isFinal || wasSilent) throw failure;
    return ask();
  });

const throwInMaintenance = ({ fully_closed, read_only }: MaintenanceState) => {
  if (fully_closed) Router.open('underMaintenance');
  if (fully_closed || read_only)
    throw userError(`${get('UNDERMAINTENANCE_MSG')}. \n${get('UNDERMAINTENANCE_SUB_MSG')}`);
};

/** Says plainly that there is no connection, where anything else would only say that it failed. */
export const ensureOnline = async () => {
  if (!(await checkNetworkStatus())) throw userError(get('INTERNET_PROBLEM_ACCEPT_BOOKING'));
};

/** Sends what changes something or moves a file: only online, outside maintenance, while signed in. */
export const sendGuarded = async <Result>(
  send: () => Promise<Result>,
  callersHeaders: Record<string, string> = {},
): Promise<Result> => {
  await ensureOnline();
  const token = throwIfError(await TokenStore.getUserToken());
  // Before anyone is signed in, the caller brings an authorisation of its own.
  const { Authorization } = callersHeaders;
  const headers = { Authorization, ...(await authHeaders(token)) };
  // What goes out for somebody who was signed in when it was made says nothing of who is now.
  const isOwn = !Authorization || Authorization === headers.Authorization;
  return signOutOn401(isOwn ? token.access_token : undefined, async () => {
    throwInMaintenance(await retryRead(() => fetchMaintenanceState(headers)));
    return send();
  });
};

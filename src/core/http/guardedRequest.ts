import { TokenStore } from '../storage';
import { authHeaders } from './api';
import { ensureOnline } from './connection';
import { fetchMaintenanceState, throwInMaintenance } from './maintenance';
import { retryRead } from './retryRead';
import { throwIfError } from './serviceError';
import { signOutOn401 } from './session';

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
  // If no user is signed in, for example during a registration, use the caller's `Authorization`.
  const { Authorization } = callersHeaders;
  const headers = { Authorization, ...(await authHeaders(token)) };
  // The caller's token can belong to an account that the user has left meanwhile. In that case, a
  // 401 says nothing about the current session.
  const isCurrentToken = !Authorization || Authorization === headers.Authorization;
  return signOutOn401(isCurrentToken ? token.access_token : undefined, async () => {
    throwInMaintenance(await retryRead(() => fetchMaintenanceState(headers)));
    return send();
  });
};

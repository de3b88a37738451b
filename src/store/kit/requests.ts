import { isAxiosError } from 'axios';
import { AppStore } from '@/core/appStore';
import { authHeaders } from '@/core/http/api';
import { ApiEndpoints } from '@/core/http/endpoints';
import { HttpClient } from '@/core/http/httpClient';
import { parsedError, SESSION_ENDED, type ServiceError } from '@/core/http/serviceError';
import { currentAccountId, readInSession } from '@/core/http/session';
import { bodyOf } from './responses';

/** 4xx statuses that mean "try again later" rather than "no". */
const retryStatuses = [408, 425, 429];

/**
 * Whether the server has rejected a request. After any other failure, the request may have arrived.
 */
export const isRejectedByServer = (failure: unknown) => {
  const { status } = parsedError(failure);
  return status >= 400 && status < 500 && !retryStatuses.includes(status);
};

/**
 * Requests the profile, which every user may read: a 401 means that the session has expired, and
 * signs the user out.
 */
const checkSession = () =>
  readInSession((headers) => HttpClient.get(ApiEndpoints.profile, { headers }));

let runningCheck: Promise<unknown> | undefined;

/**
 * Sends a GET request. After a 401, checks whether the session has expired, because the server may
 * only have forbidden this URL. Requests that fail at the same time share one check.
 */
const read = async (path: string) => {
  try {
    return await HttpClient.get(path, { headers: await authHeaders() });
  } catch (failure) {
    if (parsedError(failure).status !== 401) throw failure;
    runningCheck ??= checkSession().finally(() => (runningCheck = undefined));
    const result = await runningCheck.catch((error: unknown) => error);
    throw result === SESSION_ENDED ? SESSION_ENDED : failure;
  }
};

export const authorised = {
  get: (path: string) => bodyOf(read(path)),
  post: async (path: string, body?: object) =>
    bodyOf(HttpClient.post(path, body, { headers: await authHeaders() })),
  put: async (path: string, body: object) =>
    bodyOf(HttpClient.put(path, body, { headers: await authHeaders() })),
  delete: async (path: string, data?: object) =>
    bodyOf(HttpClient.delete(path, { headers: await authHeaders(), data })),
};

/** Sends an idempotent request again if the connection broke before the response arrived. */
export const retryWrite = async <Result>(send: () => Promise<Result>): Promise<Result> => {
  const id = await currentAccountId();
  try {
    return await send();
  } catch (failure) {
    const isBroken = isAxiosError(failure) && !failure.response && failure.code !== 'ECONNABORTED';
    // Don't retry if another user has signed in meanwhile.
    if (!isBroken || (await currentAccountId()) !== id) throw failure;
    return send();
  }
};

/** The server's code for the user's language. It uses "se" for Swedish. */
export const locale = (): string => {
  const { language } = AppStore.getState().user;
  return language === 'sv' ? 'se' : language;
};

/** The result of an operation as a value, for callers that continue after a failure. */
export type Settled<Data> = { ok: true; data: Data } | { ok: false; failure: ServiceError };

/** Wraps an operation, so that it returns a failure instead of throwing it. */
export const settled =
  <Args extends unknown[], Data>(operation: (...args: Args) => Promise<Data>) =>
  async (...args: Args): Promise<Settled<Data>> => {
    try {
      return { ok: true, data: await operation(...args) };
    } catch (failure) {
      return { ok: false, failure: parsedError(failure) };
    }
  };

/** Returns undefined if the request fails, or takes longer than `timeout` milliseconds. */
export async function withTimeout<Data>(
  timeout: number,
  request: Promise<Data>,
): Promise<Data | undefined> {
  let timer: ReturnType<typeof setTimeout>;
  const timedOut = new Promise<undefined>((resolve) => {
    timer = setTimeout(() => resolve(undefined), timeout);
  });
  return Promise.race([request, timedOut])
    .catch(() => undefined)
    .finally(() => clearTimeout(timer));
}

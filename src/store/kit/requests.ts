import { type AxiosResponse, isAxiosError } from 'axios';
import { AppStore } from '@/core/appStore';
import { hasFields } from '@/core/hasFields';
import { authHeaders } from '@/core/http/backend';
import { ApiEndpoints } from '@/core/http/endpoints';
import { currentAccountId, readInSession } from '@/core/http/guardedRequest';
import { HttpClient } from '@/core/http/httpClient';
import { parsedError, userError, type ServiceError, SESSION_ENDED } from '@/core/http/serviceError';
import { get } from '@/i18n';

const accountId = () => AppStore.getState().user?.userDetails?.id;

/** Remembers the current account. The returned function tells whether it is still signed in. */
export const sameAccount = () => {
  const id = accountId();
  return () => id === accountId();
};

/** The key under which the app remembers a request. It contains the current account's id. */
export const keyOf = (parts: readonly unknown[]) => JSON.stringify([accountId(), ...parts]);

/** 4xx statuses that mean "try again later" rather than "no". */
const retryStatuses = [408, 425, 429];

/**
 * Whether the server has rejected a request. After any other failure, the request may have arrived.
 */
export const isRejectedByServer = (failure: unknown) => {
  const { status } = parsedError(failure);
  return status >= 400 && status < 500 && !retryStatuses.includes(status);
};

const NO_CONTENT = 204;

/** The body of a response. Rejects an empty 200 response, because it doesn't confirm a change. */
export const bodyOf = async (request: Promise<AxiosResponse<any>>) => {
  const { data, status } = await request;
  if (!data && status !== NO_CONTENT) throw new SyntaxError('The response is empty');
  return data;
};

const fetchProfile = () =>
  readInSession((headers) => HttpClient.get(ApiEndpoints.profile, { headers }));

let sessionCheck: Promise<unknown> | undefined;

/**
 * A 401 for a read can mean that the session has expired, or only that this URL is forbidden. Find
 * out by fetching the profile, once for several reads: `readInSession` then ends an expired
 * session.
 */
const read = async (path: string) => {
  try {
    return await HttpClient.get(path, { headers: await authHeaders() });
  } catch (failure) {
    if (parsedError(failure).status !== 401) throw failure;
    sessionCheck ??= fetchProfile().finally(() => (sessionCheck = undefined));
    const result = await sessionCheck.catch((error: unknown) => error);
    throw result === SESSION_ENDED ? SESSION_ENDED : failure;
  }
};

/** Requests to the server for the current account. They return the body of the response. */
export const authorised = {
  get: (path: string) => bodyOf(read(path)),
  post: async (path: string, body?: object) =>
    bodyOf(HttpClient.post(path, body, { headers: await authHeaders() })),
  put: async (path: string, body: object) =>
    bodyOf(HttpClient.put(path, body, { headers: await authHeaders() })),
  delete: async (path: string, data?: object) =>
    bodyOf(HttpClient.delete(path, { headers: await authHeaders(), data })),
};

/**
 * For idempotent requests: sends them again if the connection broke before the response arrived.
 */
export const retryWrite = async <Result>(send: () => Promise<Result>): Promise<Result> => {
  const id = await currentAccountId();
  try {
    return await send();
  } catch (failure) {
    const isBroken = isAxiosError(failure) && !failure.response && failure.code !== 'ECONNABORTED';
    // Don't retry for an account that has signed in meanwhile.
    if (!isBroken || (await currentAccountId()) !== id) throw failure;
    return send();
  }
};

/** The server's code for the user's language. It uses "se" for Swedish. */
export const locale = (): string => {
  const { language } = AppStore.getState().user;
  return language === 'sv' ? 'se' : language;
};

/** Throws if a response lacks this field. */
export const requireField = <Body extends object>(
  body: Body | null | undefined,
  field: keyof Body,
): Body => {
  if (!body?.[field]) throw new SyntaxError(`The response has no ${String(field)}`);
  return body;
};

/**
 * Returns the `data` of a response, and throws if there is none. Doesn't check for lists in it: the
 * server can leave out empty ones.
 */
export const requireData = (body: { data?: any } | null | undefined) =>
  requireField(body, 'data').data;

/** Throws an error for the user if the record is missing. */
export const requireRecord = <Found>(record: Found | null | undefined): Found => {
  if (!record) throw userError(get('SOMETHING_WENT_WRONG'));
  return record;
};

/** Throws if there is no list: it must not look like an empty one. */
export const requireList = <Entry>(list: Entry[] | null | undefined): Entry[] => {
  if (!Array.isArray(list)) throw new SyntaxError('The response has no list');
  return list;
};

/** The records of a list, without damaged entries and those that lack the field `name`. */
export const recordsIn = <Entry extends object>(
  list: Entry[] | null | undefined,
  name?: keyof Entry,
): Entry[] => {
  const records = requireList(list).filter(hasFields) as Entry[];
  return name === undefined ? records : records.filter((record) => record[name]);
};

/** The result of a request as a value, for callers that continue after a failure. */
export type Settled<Data> = { ok: true; data: Data } | { ok: false; failure: ServiceError };

/** Wraps an operation, so that it never rejects. */
export const settled =
  <Args extends unknown[], Data>(operation: (...args: Args) => Promise<Data>) =>
  async (...args: Args): Promise<Settled<Data>> => {
    try {
      return { ok: true, data: await operation(...args) };
    } catch (failure) {
      return { ok: false, failure: parsedError(failure) };
    }
  };

/**
 * Waits for a response for `timeout` milliseconds. Returns undefined after that, or if the request
 * fails.
 */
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

import { type AxiosResponse, isAxiosError } from 'axios';
import { AppStore } from '@/core/appStore';
import { hasFields } from '@/core/hasFields';
import { authHeaders } from '@/core/http/backend';
import { ApiEndpoints } from '@/core/http/endpoints';
import { currentAccountId, signOutOn401 } from '@/core/http/guardedRequest';
import { HttpClient } from '@/core/http/httpClient';
import {
  parsedError,
  throwIfError,
  userError,
  type ServiceError,
  SESSION_ENDED,
} from '@/core/http/serviceError';
import { TokenStore } from '@/core/storage';
import { get } from '@/i18n';

type Answer = Promise<AxiosResponse<any>>;

/** A key for what is remembered about a request, which differs from account to account. */
export const keyOf = (parts: readonly unknown[]) =>
  JSON.stringify([AppStore.getState().user.userDetails?.id, ...parts]);

/** 4xx statuses that mean "try again later" rather than "no". */
const retryStatuses = [408, 425, 429];

/** Whether the server has rejected a request. After any other failure, the request may have arrived. */
export const isRejectedByServer = (failure: unknown) => {
  const { status } = parsedError(failure);
  return status >= 400 && status < 500 && !retryStatuses.includes(status);
};

const NO_CONTENT = 204;

/** An answer that holds nothing is nobody's word that something was stored, taken or cancelled. */
const answered = async (request: Answer) => {
  const answer = await request;
  if (!answer.data && answer.status !== NO_CONTENT) throw new SyntaxError('The answer is empty');
  return answer;
};

const askProfile = async () => {
  const token = throwIfError(await TokenStore.getUserToken());
  const headers = await authHeaders(token);
  return signOutOn401(token.access_token, () => HttpClient.get(ApiEndpoints.profile, { headers }));
};

let asking: Promise<unknown> | undefined;

/**
 * A refused read leaves it open whether the session is over. The profile tells, once for all that ask:
 * else people would go on with old lists, and look for the fault in their connection.
 */
const read = async (path: string): Answer => {
  try {
    return await HttpClient.get(path, { headers: await authHeaders() });
  } catch (failure) {
    if (parsedError(failure).status !== 401) throw failure;
    asking ??= askProfile().finally(() => (asking = undefined));
    const answer = await asking.catch((refusal: unknown) => refusal);
    throw answer === SESSION_ENDED ? SESSION_ENDED : failure;
  }
};

/** Requests to the back-end that are made for the current account. */
export const authorised = {
  get: read,
  post: async (path: string, body?: object) =>
    answered(HttpClient.post(path, body, { headers: await authHeaders() })),
  put: async (path: string, body: object) =>
    answered(HttpClient.put(path, body, { headers: await authHeaders() })),
  delete: async (path: string, data?: object) =>
    answered(HttpClient.delete(path, { headers: await authHeaders(), data })),
};

/**
 * For what says the same however often it is sent: where the connection broke, it is sent once more. It
 * may have arrived, and would be called a failure.
 */
export const retryWrite = async <Result>(send: () => Promise<Result>): Promise<Result> => {
  const id = await currentAccountId();
  try {
    return await send();
  } catch (failure) {
    const isBroken = isAxiosError(failure) && !failure.response && failure.code !== 'ECONNABORTED';
    // Whoever has taken the account's place would say it of themselves.
    if (!isBroken || (await currentAccountId()) !== id) throw failure;
    return send();
  }
};

/** The back-end's code for the user's language, which calls Swedish "se". */
export const locale = (): string => {
  const { language } = AppStore.getState().user;
  return language === 'sv' ? 'se' : language;
};

/** The whole answer, of which there has to be one. */
export const bodyOf = async (request: Answer) => (await answered(request)).data;

/** The same of an answer that is a record: the page of a gateway, such as a hotel's, would pass for an empty list. */
export const recordOf = async (request: Answer) => {
  const body = await bodyOf(request);
  if (typeof body === 'string') throw new SyntaxError('The answer is no record');
  return body;
};

/** An answer that lacks what was asked for must not pass for somebody, or for a wrong password. */
export const requireField = <Answer extends object>(
  answer: Answer | null | undefined,
  field: keyof Answer,
): Answer => {
  if (!answer?.[field]) throw new SyntaxError(`The answer has no ${String(field)}`);
  return answer;
};

/** What an answer holds, which there has to be. A list that is empty may be left out of it. */
export const requireData = (answer: { data?: any } | null | undefined) =>
  requireField(answer, 'data').data;

/** What somebody wants to see; an answer without it is told like a failure. */
export const requireRecord = <Found>(record: Found | null | undefined): Found => {
  if (!record) throw userError(get('SOMETHING_WENT_WRONG'));
  return record;
};

/** Where there is no list, the load has failed: an empty one would say that there is nothing. */
export const requireList = <Entry>(list: Entry[] | null | undefined): Entry[] => {
  if (!Array.isArray(list)) throw new SyntaxError('The answer has no list');
  return list;
};

/**
 * The records of a list, which there has to be. A damaged entry takes none of the others along, nor does
 * one without the `name` it is shown by.
 */
export const recordsIn = <Entry extends object>(
  list: Entry[] | null | undefined,
  name?: keyof Entry,
): Entry[] => {
  const records = requireList(list).filter(hasFields) as Entry[];
  return name === undefined ? records : records.filter((record) => record[name]);
};

type Numbered = { id: unknown };

/** A list but for these, as they are known by their numbers. */
export const excludeById = <Entry extends Numbered>(list: Entry[], others: Numbered[]): Entry[] => {
  const ids = new Set(others.map(({ id }) => id));
  return list.filter(({ id }) => !ids.has(id));
};

/** A further page behind those before; what moved to it meanwhile stands in it alone. */
export const appendPage = <Entry extends Numbered>(held: Entry[], more: Entry[]): Entry[] => [
  ...excludeById(held, more),
  ...more,
];

/** The same operation, whose failures come as service errors, with a text for the user. */
export const parsed =
  <Args extends unknown[], Result>(operation: (...args: Args) => Promise<Result>) =>
  async (...args: Args): Promise<Result> => {
    try {
      return await operation(...args);
    } catch (failure) {
      throw parsedError(failure);
    }
  };

/** How a request ended, for callers that go on either way: its answer only exists where it came. */
export type Settled<Answer> = { ok: true; answer: Answer } | { ok: false; failure: ServiceError };

/** The same operation, which never rejects. */
export const settled =
  <Args extends unknown[], Answer>(operation: (...args: Args) => Promise<Answer>) =>
  async (...args: Args): Promise<Settled<Answer>> => {
    try {
      return { ok: true, answer: await operation(...args) };
    } catch (failure) {
      return { ok: false, failure: parsedError(failure) };
    }
  };

/** The answer, if it comes within so many milliseconds: for what goes on without it. */
export async function withTimeout<Answer>(
  patience: number,
  request: Promise<Answer>,
): Promise<Answer | undefined> {
  let timer: ReturnType<typeof setTimeout>;
  const late = new Promise<undefined>((end) => {
    timer = setTimeout(() => end(undefined), patience);
  });
  return Promise.race([request, late])
    .catch(() => undefined)
    .finally(() => clearTimeout(timer));
}

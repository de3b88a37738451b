import { isAxiosError } from 'axios';
import { get } from '@/i18n';

export type ServiceError = {
  /** The HTTP status, or 0 without a response. */
  status: number;
  /** The text for the user. If it is empty, show nothing: another message is already shown. */
  message: string;
  /** The server's codes for the reasons of the error, such as "exclusive_time_expired". */
  reasonKeys: string[];
};

/**
 * The error of requests after the session has ended. The message is empty, because the sign-out
 * shows its own.
 */
export const SESSION_ENDED: ServiceError = Object.freeze({
  status: 401,
  message: '',
  reasonKeys: [],
});

/** Creates an error that didn't come from the server, with a message for the user. */
export const userError = (message: string): ServiceError => ({
  status: 0,
  message,
  reasonKeys: [],
});

/** Throws if a value that a request needs couldn't be read from the device's storage. */
export const throwIfError = <Found>(found: Found | Error): Found => {
  if (found instanceof Error) throw userError(get('SOMETHING_WENT_WRONG'));
  return found;
};

export const isServiceError = (failure: any): failure is ServiceError =>
  Array.isArray(failure?.reasonKeys) && typeof failure.message === 'string';

const isFilled = (value: unknown) => value !== undefined && value !== null && value !== '';

/** The server sends a message as a text, a list, or an object with a list for each field. */
const asText = (message: unknown): string =>
  typeof message === 'object' && message !== null
    ? Object.values(message).flat().join(',')
    : String(message);

const messageIn = (body: any): string | undefined => {
  const { data, message } = body;
  if (isFilled(message)) return asText(message);
  if (typeof data === 'string') return data;
  return [data?.status, data?.message].filter(isFilled).map(asText)[0];
};

/** Whether the code failed to read a response, for example because it was an HTML page. */
const isUnexpectedResponse = (failure: unknown) =>
  failure instanceof TypeError || failure instanceof SyntaxError;

const messageOf = (failure: any): string => {
  // Don't show the messages of axios and JavaScript to users.
  if (isUnexpectedResponse(failure) || (isAxiosError(failure) && failure.response))
    return get('SOMETHING_WENT_WRONG');
  const own = isAxiosError(failure) ? undefined : failure?.message;
  return (isFilled(own) && asText(own)) || get('NETWORK_ERROR');
};

export const parsedError = (failure: any): ServiceError => {
  if (isServiceError(failure)) return failure;
  const status: number = failure?.response?.status ?? 0;
  const body = failure?.response?.data;
  if (typeof body !== 'object' || body === null)
    return { status, message: messageOf(failure), reasonKeys: [] };

  const { reasons, reason_keys: reasonKeys } = body.data ?? {};
  if (Array.isArray(reasons) && reasons.length > 0)
    return { status, message: reasons.join(','), reasonKeys: reasonKeys ?? [] };
  return { status, message: messageIn(body) || messageOf(failure), reasonKeys: [] };
};

/** Wraps an operation: its errors become a `ServiceError`, with a text for the user. */
export const parsed =
  <Args extends unknown[], Result>(operation: (...args: Args) => Promise<Result>) =>
  async (...args: Args): Promise<Result> => {
    try {
      return await operation(...args);
    } catch (failure) {
      throw parsedError(failure);
    }
  };

import { isAxiosError } from 'axios';
import { get } from '@/i18n';

/** What services reject with. */
export type ServiceError = {
  /** The HTTP status; 0 when there was no answer. */
  status: number;
  /** For the user. Empty only when the user is being told already: then show nothing. */
  message: string;
  /** Reasons that code can tell apart, such as "exclusive_time_expired". */
  reasonKeys: string[];
};

/** How a call ends whose session was over: the user is signed out and told so elsewhere. */
export const SESSION_ENDED: ServiceError = Object.freeze({
  status: 401,
  message: '',
  reasonKeys: [],
});

/** Made here, where no answer says anything to the user. */
export const userError = (message: string): ServiceError => ({
  status: 0,
  message,
  reasonKeys: [],
});

/** What the device keeps, for a request that would be a wrong one without it. */
export const throwIfError = <Found>(found: Found | Error): Found => {
  if (found instanceof Error) throw userError(get('SOMETHING_WENT_WRONG'));
  return found;
};

export const isServiceError = (failure: any): failure is ServiceError =>
  Array.isArray(failure?.reasonKeys) && typeof failure.message === 'string';

const isFilled = (value: unknown) => value !== undefined && value !== null && value !== '';

/** Back-ends also send lists of messages, or a record with a list for each field. */
const asText = (message: unknown): string =>
  typeof message === 'object' && message !== null
    ? Object.values(message).flat().join(',')
    : String(message);

/** What the back-end says about the failure, if anything. */
const messageIn = (body: any): string | undefined => {
  const { data, message } = body;
  if (isFilled(message)) return asText(message);
  if (typeof data === 'string') return data;
  return [data?.status, data?.message].filter(isFilled).map(asText)[0];
};

/** An answer that isn't what the app reads in it, such as a page in place of a record. */
const isUnexpectedResponse = (failure: unknown) =>
  failure instanceof TypeError || failure instanceof SyntaxError;

const messageOf = (failure: any): string => {
  // What the HTTP library and the language say themselves is for developers.
  if (isUnexpectedResponse(failure) || (isAxiosError(failure) && failure.response))
    return get('SOMETHING_WENT_WRONG');
  const own = isAxiosError(failure) ? undefined : failure?.message;
  return (isFilled(own) && asText(own)) || get('NETWORK_ERROR');
};

/** Makes a service error of whatever a request failed with. */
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

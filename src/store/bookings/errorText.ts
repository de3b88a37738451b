import { hasFields } from '@/core/hasFields';
import { parsedError } from '@/core/http/serviceError';
import { get } from '@/i18n';

/** Why an order was refused. The back-end says one thing in English, whatever the user reads. */
export const refusalText = (failure: unknown): string => {
  const { message } = parsedError(failure);
  return message.toLowerCase() === 'the booking time in the past.'
    ? get('CANT_CREATE_BOOKING_IN_PAST')
    : message;
};

/** What a refused order says: a line for each wrong field, or else the reason for the whole. */
export const errorText = (failure: any): string => {
  // Some requests fail with the back-end's answer, others with the whole exchange.
  const answer = failure?.response?.data;
  const { data } = (hasFields(answer) ? answer : failure) ?? {};
  if (typeof data !== 'object' || data === null || Array.isArray(data)) return refusalText(failure);
  // A list of reasons comes with keys for the app, which are nothing to read.
  const lines = Array.isArray(data.reasons) ? data.reasons : Object.values(data);
  return lines.map(String).join('\n') || refusalText(failure);
};

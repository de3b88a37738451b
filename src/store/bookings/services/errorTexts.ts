import { parsedError } from '@/core/http/serviceError';
import { get } from '@/i18n';

/**
 * The server's reason for rejecting an order. One reason is translated here, since the server only
 * sends it in English.
 */
export const refusalText = (failure: unknown): string => {
  const { message } = parsedError(failure);
  return message.toLowerCase() === 'the booking time in the past.'
    ? get('CANT_CREATE_BOOKING_IN_PAST')
    : message;
};

/** The reasons for a rejected order: a line for each wrong field, or a general one. */
export const errorText = (failure: any): string => {
  const data = failure?.response?.data?.data;
  if (typeof data !== 'object' || data === null || Array.isArray(data)) return refusalText(failure);
  // Beside `reasons`, the server sends `reason_keys`, which aren't texts: leave them out.
  const lines = 'reasons' in data ? [data.reasons].flat() : Object.values(data);
  return lines.filter(Boolean).map(String).join('\n') || refusalText(failure);
};

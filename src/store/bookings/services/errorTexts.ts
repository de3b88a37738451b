import { parsedError } from '@/core/http/serviceError';
import { get } from '@/i18n';

export const errorSummary = (failure: unknown): string => {
  const { message } = parsedError(failure);
  // The server sends the error about a start in the past only in English: show the app's own text.
  return message.toLowerCase() === 'the booking time in the past.'
    ? get('CANT_CREATE_BOOKING_IN_PAST')
    : message;
};

/**
 * Returns the server's reasons for rejecting an order, one per line, or its general message if
 * there are none.
 */
export const errorDetails = (failure: any): string => {
  const data = failure?.response?.data?.data;
  if (typeof data !== 'object' || data === null || Array.isArray(data))
    return errorSummary(failure);
  // Beside `reasons`, the server sends `reason_keys`, which aren't texts: leave them out.
  const lines = 'reasons' in data ? [data.reasons].flat() : Object.values(data);
  return lines.filter(Boolean).map(String).join('\n') || errorSummary(failure);
};

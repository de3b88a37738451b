import { parsedError } from '@/core/http/serviceError';
import { showOutcomeSoon } from '../kit/outcomes';

/** What a refused order says: a line for each wrong field, or else the reason for the whole. */
export const errorText = (failure: any): string => {
  const { data } = failure ?? {};
  if (typeof data !== 'object' || data === null || Array.isArray(data))
    return parsedError(failure).message;
  // A list of reasons comes with keys for the app, which are nothing to read.
  const lines = Array.isArray(data.reasons) ? data.reasons : Object.values(data);
  return lines.map(String).join('\n') || parsedError(failure).message;
};

/** Says why an order, or a change of one, was refused. */
export const showErrorModal = (failure: unknown) => showOutcomeSoon('warning', errorText(failure));

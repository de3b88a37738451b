import { refusal } from '@/core/http/serviceError';
import { get } from '@/i18n';

/** What somebody wants to see; an answer without it is told like a failure. */
export const found = <Found>(record: Found | null | undefined): Found => {
  if (!record) throw refusal(get('SOMETHING_WENT_WRONG'));
  return record;
};

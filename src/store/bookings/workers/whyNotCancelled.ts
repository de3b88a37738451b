import { Config } from '@/core/config';
import { parsedError } from '@/core/http/serviceError';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import { immediateCall } from '@/core/sharedHelpers';
import { get } from '@/i18n';

export const callUs = () => void immediateCall(Config.SMSNUMBER ?? '');

/** The back-end says so in Swedish, whatever the user reads. Only a call helps then. */
export const isTooLate = (message: string) => /inom (24|48) timmar/.test(message);

/** What a message about a refused cancellation says and offers besides the refusal. */
export const whyNotCancelled = (failure: unknown) => {
  const { message } = parsedError(failure);
  if (isTooLate(message))
    return {
      wait: 0,
      renderButtons: modalButtons(
        { title: get('CALL_NOW'), onPress: callUs },
        { title: get('OK'), onPress: Router.pop },
      ),
    };
  if (message !== 'employee_cannot_cancel_assinged_bookings') return {};
  return {
    title: get('EMPLOYED_INTERPRETER_CANCEL_ALERT_TITLE'),
    label: get('EMPLOYED_INTERPRETER_CANCEL_ALERT_MESSAGE'),
  };
};

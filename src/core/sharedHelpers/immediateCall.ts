/*
 * Starts a phone call and, except on iOS, first makes sure of the permission: it asks only if that
 * isn't granted yet, and a refusal ends in a message instead of a call.
 */
import { askCallPermission, callNow, hasCallPermission } from '@/platform/calls';
import { platform } from '@/platform/device';

const callWithPermission = async (number: string) => {
  if (!(await hasCallPermission()) && !(await askCallPermission()))
    return 'Phone call permission denied';
  await callNow(number);
  return 'Permission granted. Calling';
};

/** Calls a number without a dial pad in between. */
export const immediateCall = (number: string): Promise<string> | undefined => {
  if (platform !== 'ios') return callWithPermission(number);
  void callNow(number);
};

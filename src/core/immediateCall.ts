import { askCallPermission, callNow, dial, hasCallPermission } from '@/platform/dialer';
import { platform } from '@/platform/device';
import { CrashReporter } from './crashReporter';

const callWithPermission = async (number: string) => {
  if (!(await hasCallPermission()) && !(await askCallPermission())) {
    // Without the permission, open the dial pad. Android only asks for it twice: afterwards, the
    // button would do nothing.
    await dial(number);
    return 'Phone call permission denied';
  }
  await callNow(number);
  return 'Permission granted. Calling';
};

export const immediateCall = (number: string): Promise<string> | undefined => {
  if (platform !== 'ios') return callWithPermission(number);
  // On iOS, callers get no promise, so report errors here.
  callNow(number).catch(CrashReporter.recordError);
};

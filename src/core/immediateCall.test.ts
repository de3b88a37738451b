/*
 * Checks which dialer functions a call uses for each platform and each answer to the permission
 * question. Spies replace the dialer, so no real call is made.
 */
import * as dialer from '@/platform/dialer';
import * as device from '@/platform/device';
import { immediateCall } from './immediateCall';

const CALLED = 'Permission granted. Calling';
const REFUSED = 'Phone call permission denied';

test.each([
  ['calls a number at once on iOS', 'ios', false, { asks: 0, result: undefined }],
  [
    'calls a number at once on Android with the permission',
    'android',
    true,
    { asks: 0, result: CALLED },
  ],
  [
    'asks for the permission to call on Android, then calls',
    'android',
    false,
    { asks: 1, result: CALLED },
  ],
  [
    'opens the dial pad if the user refuses the permission to call',
    'android',
    false,
    { asks: 1, result: REFUSED },
  ],
] as const)('%s', async (_, platform, hasPermission, { asks, result }) => {
  jest.replaceProperty(device, 'platform', platform);
  jest.spyOn(dialer, 'hasCallPermission').mockResolvedValue(hasPermission);
  // The last two cases start out the same, with Android and no permission. Only the expected
  // result tells them apart, so the user's answer is derived from it.
  const askPermission = jest
    .spyOn(dialer, 'askCallPermission')
    .mockResolvedValue(result !== REFUSED);
  const callNow = jest.spyOn(dialer, 'callNow').mockResolvedValue();
  const dial = jest.spyOn(dialer, 'dial').mockResolvedValue();

  // On iOS, the function returns undefined instead of a promise, and `await` passes that through.
  expect(await immediateCall('112')).toBe(result);
  expect(askPermission).toHaveBeenCalledTimes(asks);
  // Either the direct call or the dial pad gets the number, and the other one must stay untouched.
  const [used, unused] = result === REFUSED ? [dial, callNow] : [callNow, dial];
  expect(used.mock.calls).toEqual([['112']]);
  expect(unused).not.toHaveBeenCalled();
  jest.restoreAllMocks();
});

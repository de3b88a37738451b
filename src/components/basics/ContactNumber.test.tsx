import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import * as dialer from '@/platform/dialer';
import * as device from '@/platform/device';
import { CrashReporter } from '@/core/crashReporter';
import { render } from '../testing/render';
import { ContactNumber } from './ContactNumber';

jest.mock('@/platform/dialer');
const { askCallPermission, callNow, dial, hasCallPermission } = jest.mocked(dialer);

test.each([
  ['calls the number at once if permission was already granted', true, false, 0, 1],
  ['requests permission before the first call', false, true, 1, 1],
  ['opens the dialer if permission is refused', false, false, 1, 0],
])('%s', async (_, isPermitted, isGranted, requests, calls) => {
  jest.resetAllMocks();
  jest.replaceProperty(device, 'platform', 'android');
  hasCallPermission.mockResolvedValue(isPermitted);
  askCallPermission.mockResolvedValue(isGranted);
  await render(<ContactNumber number="+46 70 123" />);
  await fireEvent.press(screen.getByText('+46 70 123'));
  await waitFor(() => expect(callNow.mock.calls).toEqual(Array(calls).fill(['+46 70 123'])));
  expect(askCallPermission).toHaveBeenCalledTimes(requests);
  expect(dial).toHaveBeenCalledTimes(1 - calls);
});

test.each(['ios', 'android'] as const)(
  'reports a failed call to the crash reporter on %s',
  async (platform) => {
    jest.replaceProperty(device, 'platform', platform);
    hasCallPermission.mockResolvedValue(true);
    const failure = new Error('No telephone');
    callNow.mockRejectedValue(failure);
    const recordError = jest.spyOn(CrashReporter, 'recordError').mockReturnValue();
    await render(<ContactNumber number="+46 70 123" />);
    await fireEvent.press(screen.getByText('+46 70 123'));
    await waitFor(() => expect(recordError).toHaveBeenCalledWith(failure));
  },
);

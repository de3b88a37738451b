import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import * as calls from '@/platform/dialer';
import * as device from '@/platform/device';
import { CrashReporter } from '@/core/crashReporter';
import { render } from '../testing/render';
import { ContactNumber } from './ContactNumber';

jest.mock('@/platform/dialer');
const { askCallPermission, callNow, dial, hasCallPermission } = jest.mocked(calls);

test.each([
  ['calls at once where it may', true, false, 0, 1],
  ['asks first where it may not yet', false, true, 1, 1],
  ['leaves the call to the dial pad after a refusal', false, false, 1, 0],
])('a press %s', async (_, has, grants, questions, placed) => {
  jest.resetAllMocks();
  jest.replaceProperty(device, 'platform', 'android');
  hasCallPermission.mockResolvedValue(has);
  askCallPermission.mockResolvedValue(grants);
  await render(<ContactNumber number="+46 70 123" />);
  await fireEvent.press(screen.getByText('+46 70 123'));
  await waitFor(() => expect(callNow.mock.calls).toEqual(Array(placed).fill(['+46 70 123'])));
  expect(askCallPermission).toHaveBeenCalledTimes(questions);
  expect(dial).toHaveBeenCalledTimes(1 - placed);
});

test.each(['ios', 'android'] as const)('a call that fails is noted on %s', async (platform) => {
  jest.replaceProperty(device, 'platform', platform);
  hasCallPermission.mockResolvedValue(true);
  const failure = new Error('No telephone');
  callNow.mockRejectedValue(failure);
  const note = jest.spyOn(CrashReporter, 'recordError').mockReturnValue();
  await render(<ContactNumber number="+46 70 123" />);
  await fireEvent.press(screen.getByText('+46 70 123'));
  await waitFor(() => expect(note).toHaveBeenCalledWith(failure));
});

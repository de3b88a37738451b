import { setTimeout as sleep } from 'node:timers/promises';
import { act, fireEvent, screen } from '@testing-library/react-native';
import { DOUBLE_TAP_MS } from '@/components/overlays/doubleTaps';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { mockDevice } from '@/platform/testing/mockDevice';
import { EditSessionTime } from './EditSessionTime';
import { EditSessionTimeModal } from './EditSessionTimeModal';
import { setUpReporting } from './testing/reportingSession';

const session = setUpReporting();
const { addCompleted, nextMessage, press, waitForLoad, waitUntil } = session;

const correctTime = async () => {
  await press('WHAT_IS_CORRECT_TIME');
  await fireEvent(screen.getByRole('slider', { name: get('HOUR') }), 'accessibilityAction', {
    nativeEvent: { actionName: 'increment' },
  });
  await fireEvent.press(screen.getByText(get('OK')));
};

test.each([
  [
    'loads the invoice without saving the session time if the user changes nothing',
    false,
    '01:30:45',
  ],
  ['saves the corrected session time before it loads the invoice', true, '02:30:00'],
])('%s', async (_title, isCorrected, savedTime) => {
  const { stored, booking } = addCompleted();
  mockDevice.viewed = [];
  app.scenes.push({ key: 'editSessionTimeModal', params: { booking } });
  const outdated = { ...booking, session_time: '01:00:00' };
  await render(<EditSessionTimeModal booking={outdated} />, session.store);
  await screen.findByText('01:30');
  await press('EDIT');
  if (isCorrected) await correctTime();
  await press('SAVE');
  await waitUntil(() => mockDevice.viewed.length);
  expect(stored.session_time).toBe(savedTime);
  expect([session.requestLines('/end').length, app.scenes]).toEqual([isCorrected ? 1 : 0, []]);
});

test("doesn't open an invoice if the session time has changed since the user confirmed it", async () => {
  const { stored, booking } = addCompleted();
  mockDevice.viewed = [];
  app.scenes.push({ key: 'editSessionTimeModal', params: { booking } });
  await render(<EditSessionTimeModal booking={booking} />, session.store);
  await screen.findByText('01:30');
  stored.session_time = '02:40:00';
  await press('YES');
  expect([await nextMessage(), mockDevice.viewed]).toEqual(['warning', []]);
});

test('shows the current session time, and keeps the typed one, when somebody else has changed it', async () => {
  const { stored, booking } = addCompleted();
  app.scenes.push({ key: 'editSessionTimeModal', params: { booking } });
  const showScene = () => <EditSessionTimeModal booking={app.scenes[0].params!.booking} />;
  const { rerender } = await render(showScene(), session.store);
  await screen.findByText('01:30');
  await press('EDIT');
  await correctTime();
  stored.session_time = '01:20:00';
  await press('SAVE');
  expect(await nextMessage()).toBe('warning');
  await rerender(showScene());
  screen.getByText('01:20');
  expect(screen.queryByText('01:30')).toBeNull();
  await press('SAVE');
  await waitUntil(() => stored.session_time === '02:30:00');
});

test('asks whether the session time is right if the interpreter ended the session late', async () => {
  const { booking } = addCompleted({ due: '2020-01-01 10:00:00' });
  const listener = jest.fn();
  await render(
    <EditSessionTime booking={booking} sessionTime="1:5:0" notice sessionTimeListener={listener} />,
    session.store,
  );
  await waitForLoad();
  screen.getByRole('heading', { name: get('SESSION_TIME_CHECK') });
  await press('NO');
  screen.getByRole('button', { name: `${get('INTERPRETATION_TIME')}, 01:05` });
  // Wait: a second press within this time would be ignored as a double tap.
  await act(() => sleep(DOUBLE_TAP_MS));
  await press('SAVE');
  expect(listener).toHaveBeenCalledWith(booking, '01:05:00', '', null);
});

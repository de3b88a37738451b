import { get } from '@/i18n';
import * as files from '@/platform/files';
import { mockDevice } from '@/platform/testing/mockDevice';
import { until } from '../../testing/session';
import { actions, KARIN, open, scenes, session, state } from './testing/interpreter';
import { asShown, completed, isIdle, takeMessageText, sessionTime } from './testing/reports';

beforeEach(() => {
  mockDevice.viewed = [];
});

test('opens the invoice after saving the corrected session time', async () => {
  await session.signIn(KARIN);
  const booking = session.addBooking({ ...completed, session_time: '01:00:00' });
  const report = { ...sessionTime(booking), booking: asShown(booking) };
  open('editSessionTimeModal', asShown(booking));
  session.store.dispatch(actions.getCosting({ booking: asShown(booking), sessionTime: report }));
  await until(() => mockDevice.viewed.length);
  expect(mockDevice.viewed[0]).toContain(`invoice ${booking.id}.pdf`);
  expect([booking.session_time, scenes(), isIdle()]).toEqual(['01:10:00', [], true]);
});

test('shows why an invoice can’t be opened or loaded', async () => {
  await session.signIn(KARIN);
  const booking = session.addBooking({ ...completed, session_time: '01:00:00' });
  jest.spyOn(files, 'openFile').mockRejectedValueOnce(new Error('No Activity found'));
  session.store.dispatch(actions.getCosting({ booking: asShown(booking) }));
  expect(await takeMessageText()).toEqual(['warning', get('SOMETHING_WENT_WRONG')]);

  session.server.respond('/invoice/pdf', { message: 'There is none' });
  session.store.dispatch(actions.getCosting({ booking: asShown(booking) }));
  expect(await takeMessageText()).toEqual(['warning', 'There is none']);
  session.store.dispatch(actions.downloadCostingFile(asShown(booking)));
  await until(isIdle);
  expect([mockDevice.viewed.length, state().isSuccess]).toEqual([0, false]);
});

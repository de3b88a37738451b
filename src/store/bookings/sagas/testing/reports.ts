import { dayjs } from '@/core/dates';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import type { Booking as ServerBooking } from '../../../../../dev-server/seed/booking';
import type { Booking } from '../../records';
import { waitForScene, session, state } from './interpreter';

/**
 * Copies a booking of the server, so that later changes on the server don't change the app's
 * version.
 */
export const asShown = (booking: ServerBooking) => ({ ...booking }) as unknown as Booking;

export const takeMessageText = async () => {
  const { notificationType, label } = await waitForScene('notificationModal');
  app.scenes.pop();
  return [notificationType, label];
};
export const success = (key = 'SUCCESS') => ['success', get(key)];
export const isIdle = () => !state().loading;

/**
 * Sends a request whose response is lost. The app can't check whether it has arrived, because all
 * reads fail as well.
 */
export const sendUnconfirmed = async (path: RegExp, send: () => void) => {
  await session.sendWithLostResponse(path, send);
  expect(await takeMessageText()).toEqual(['warning', get('NETWORK_ERROR')]);
  session.server.clearFaults();
};

export const completed = {
  status_id: 4,
  translator_id: 201,
  type: 'physical',
  pays_travel: true,
} as const;
export const startedMinutesAgo = (minutes: number) => ({
  ...completed,
  status_id: 3,
  due: dayjs().subtract(minutes, 'minutes').format('YYYY-MM-DD HH:mm:ss'),
});

export const sessionTime = ({ id }: { id: number }, time = '01:10:00') => ({
  bookingId: id,
  session_time: time,
  break_minutes: null,
  comment: '',
});

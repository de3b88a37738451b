import { act, fireEvent, screen } from '@testing-library/react-native';
import { Router } from '@/core/router';
import { get, type TextKey } from '@/i18n';
import * as alerts from '@/platform/alert';
import { BookingApi } from '@/store/bookings/services';
import { setUpSession } from '@/store/testing/session';
import { daysFromToday, formatDateTime } from '../../dev-server/clock';
import { closeApp, openApp, settle } from './testing/openApp';

const session = setUpSession({ user: 101 });
afterEach(closeApp);

const press = async (key: TextKey) => {
  await fireEvent.press(screen.getAllByText(get(key)).at(-1)!);
  await settle(session);
};

test.each([
  ['conveyingService', 'subConveyingService'],
  ['notifications', 'tabnotification'],
] as const)(
  'closes the old details of a changed booking in the tab %s',
  async (tab, firstScreen) => {
    // Agree to save the change.
    jest.spyOn(alerts, 'showAlert').mockImplementation((_title, _text, buttons) => {
      buttons?.at(-1)?.onPress?.();
    });
    const due = formatDateTime(daysFromToday(9));
    const { id } = session.addBooking({ customer_id: 101, due });
    const booking = await BookingApi.getBookingById(id);
    await openApp(session, [tab], ['bookingDetails', { booking }]);
    await press('EDIT');
    await fireEvent.changeText(screen.getByLabelText(get('MESSAGE_FOR_INTERPRETER')), 'Knock');
    await press('SAVE');
    await press('OK');
    expect(Router.params()!.booking.messages.message).toBe('Knock');

    await act(async () => Router.open(tab));
    expect(Router.currentScene()).toBe(firstScreen);
  },
);

test('shows a change from another device when the customer returns to their bookings', async () => {
  session.server.data.bookings.length = 1;
  const booking = session.addBooking({ customer_id: 101 });
  await openApp(session, ['customerMyBooking']);
  await act(async () => Router.open('notifications'));
  booking.due = booking.due.replace(/ .*/, ' 10:35:00');
  await act(async () => Router.open('customerMyBooking'));
  await settle(session);
  screen.getByText(/10:35/);
});

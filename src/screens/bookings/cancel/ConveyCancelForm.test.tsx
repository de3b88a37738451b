import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { get } from '@/i18n';
import * as alerts from '@/platform/alert';
import { store } from '@/store';
import { makeBooking } from '../card/testing/bookings';
import { ConveyCancelForm, minutesUntil, replacementOrder } from './ConveyCancelForm';

const form = {
  dueDate: '2027-01-04',
  startTime: '10:15:00',
  conveyMessage: 'Come on Friday',
  conveyInstructions: '',
  phoneNumber: '+٤٦ ٧٠ 123',
};

test('copies people and files from the cancelled booking to the message, without empty fields', () => {
  const files = [{ id: 7, name: 'map.pdf' }];
  const booking = makeBooking({
    from_language_id: 3,
    booker_name: 'Karin',
    reference: '',
    additional_field: '7C',
    notification_types: [],
    convey: { email: 'anna@example.com', files },
  });
  const { convey, ...order } = replacementOrder(booking, form);
  expect(order).toEqual({
    date: '2027-01-04',
    time: '10:15:00',
    from_language_id: 3,
    lanuage: { id: 3, name: 'Arabiska' },
    type: 'convey',
    duration: 30,
    is_immediate: 0,
    booker_name: 'Karin',
    additional_field: '7C',
    convey_files: files,
    message_files: files,
    gender: '',
    translator_levels: [],
  });
  expect(convey).toEqual({
    message: 'Come on Friday',
    phone: '+46 70 123',
    email: 'anna@example.com',
  });
});

test.each([
  ['2027-01-04', '10:14:59', -1],
  ['2027-01-04', '10:15:00', 0],
  ['2027-01-04', '10:20:00', 5],
  ['2027-01-05', '10:15:00', 1440],
])('counts the minutes from 2027-01-04 10:15 until %s %s as %i', (dueDate, startTime, left) => {
  jest.useFakeTimers({ now: new Date('2027-01-04T10:15:40') });
  expect(minutesUntil({ dueDate, startTime })).toBe(left);
  jest.useRealTimers();
});

test('replaces the default deadline of a message if it has passed while the user was writing', async () => {
  jest.useFakeTimers({ now: new Date('2027-01-04T23:59:40') });
  const alert = jest.spyOn(alerts, 'showAlert').mockImplementation();
  const dispatch = jest.spyOn(store, 'dispatch');
  const booking = makeBooking();
  await render(
    <ConveyCancelForm
      listedBooking={booking}
      booking={booking}
      onPressBack={() => {}}
      onTypeLast={() => {}}
    />,
  );
  await fireEvent.changeText(screen.getByLabelText(get('MESSAGE_TO_CONVEY')), 'Come on Friday');
  await fireEvent.changeText(screen.getByLabelText(get('PHONE_NUMBER_TO_RECIPIENT')), '070 123');
  await act(() => jest.advanceTimersByTime(150_000));
  await fireEvent.press(screen.getByRole('button', { name: get('CONVEY_MY_MESSAGE') }));
  const [title, , buttons] = alert.mock.calls[0];
  expect(title).toBe(get('YOUR_BOOKING_WILL_BE_CHANGED_TO_PHONE_BOOKING'));
  dispatch.mockImplementation((action) => action);
  buttons!.find(({ text }) => text === get('YES'))!.onPress!();
  expect(dispatch.mock.calls.at(-1)![0]).toMatchObject({
    payload: { newBooking: { data: { date: '2027-01-05', time: '00:02:10' } } },
  });
  jest.restoreAllMocks();
  jest.useRealTimers();
});

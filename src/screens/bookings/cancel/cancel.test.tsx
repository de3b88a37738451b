import { act, fireEvent, screen } from '@testing-library/react-native';
import { Button } from '@/components';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import * as alerts from '@/platform/alert';
import { store } from '@/store';
import { makeBooking } from '../card/testing/bookings';
import { useCancelSheet } from './CancelSheet';
import { ConveyCancelForm, minutesUntil, replacementOrder } from './ConveyCancelForm';
import { EmailConfirmation } from './steps';

const form = {
  dueDate: '2027-01-04',
  startTime: '10:15:00',
  conveyMessage: 'Come on Friday',
  conveyInstructions: '',
  phoneNumber: '+٤٦ ٧٠ 123',
};

test('takes people and files from the booking, and omits empty fields', () => {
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

test('notifies each recipient of the booking once, and rejects an incomplete address', async () => {
  const email = (recipient: string) => ({ type: 'email', recipient }) as const;
  const sms = { type: 'sms', recipient: '070' } as const;
  const notification_types = [email('a@x.se'), sms, email('a@x.se'), email('b@x.se')];
  const onPressConfirm = jest.fn();
  await render(
    <EmailConfirmation
      booking={makeBooking({ notification_types })}
      onPressBack={() => {}}
      onPressConfirm={onPressConfirm}
    />,
  );
  const confirm = () => fireEvent.press(screen.getByRole('button', { name: get('CONFIRM') }));
  const write = (text: string) => fireEvent.changeText(screen.getByLabelText(get('EMAIL')), text);
  await write('anna@example');
  await confirm();
  expect(onPressConfirm).not.toHaveBeenCalled();
  await write('');
  await confirm();
  expect(onPressConfirm).toHaveBeenCalledWith(
    ['a@x.se', 'b@x.se'].map((address) => ({ name: address, email: address })),
  );
});

test.each([
  ['2027-01-04', '10:14:59', -1],
  ['2027-01-04', '10:15:00', 0],
  ['2027-01-04', '10:20:00', 5],
  ['2027-01-05', '10:15:00', 1440],
])('counts the minutes until %s %s: %i', (dueDate, startTime, left) => {
  jest.useFakeTimers({ now: new Date('2027-01-04T10:15:40') });
  expect(minutesUntil({ dueDate, startTime })).toBe(left);
  jest.useRealTimers();
});

test('replaces an untouched deadline that has passed while the user was writing', async () => {
  jest.useFakeTimers({ now: new Date('2027-01-04T23:59:40') });
  const alert = jest.spyOn(alerts, 'showAlert').mockImplementation();
  const dispatch = jest.spyOn(store, 'dispatch');
  const booking = makeBooking();
  await render(
    <ConveyCancelForm
      seen={booking}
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

function Host({ name }: { name: string }) {
  const { cancelInSteps, cancelSheet } = useCancelSheet();
  return (
    <>
      <Button title={name} onPress={() => cancelInSteps(makeBooking())} />
      {cancelSheet}
    </>
  );
}

test('thanks the customer only in the sheet that ordered the message', async () => {
  jest.useFakeTimers();
  await render(
    <>
      <Host name="List" />
      <Host name="Details" />
    </>,
  );
  const wait = () => act(() => jest.advanceTimersByTime(1000));
  await fireEvent.press(screen.getByRole('button', { name: 'Details' }));
  await wait();
  await act(() => {
    store.dispatch({ type: 'SET_BOOKING_DETAILS', payload: makeBooking({ id: 7000 }) });
    store.dispatch({ type: 'CONVEY_SET_OPEN_NEXT_SHEET', payload: true });
  });
  // The old booking's details are still open, and reload.
  await act(() => store.dispatch({ type: 'SET_BOOKING_DETAILS', payload: makeBooking() }));
  await wait();
  expect(screen.getAllByText(get('CONVEY_BOOKING_CREATED'))).toHaveLength(1);
  expect(store.getState().bookings.showConveyNextSheet).toBe(false);
  await fireEvent.press(screen.getByRole('button', { name: 'OK' }));
  await wait();
  expect(app.scenes.at(-1)!.params!.renderHtml).toMatch(/7000.*5001/);
  jest.useRealTimers();
});

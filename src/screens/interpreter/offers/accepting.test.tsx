import { fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { dayjs } from '@/core/dates';
import * as alerts from '@/platform/alert';
import { makeBooking } from '@/screens/bookings/card/testing/bookings';
import type { Booking, JudgedSlot, TimeSlot } from '@/store/bookings/records';
import { AppVersionService } from '@/store/app/updates';
import { openSession, until } from '@/store/testing/session';
import type { OfferedSlot } from '@/store/bookings/slots';
import { acceptSlot, SlotSheet } from './accepting';

const session = openSession();

const slotIn = (minutes: number, changes: Partial<OfferedSlot> = {}): OfferedSlot => {
  const start = dayjs().add(minutes, 'minutes');
  const time = 'HH:mm:00';
  return {
    date: start.format('YYYY-MM-DD'),
    start_time: start.format(time),
    end_time: start.add(1, 'hour').format(time),
    can_accept: true,
    ...changes,
  };
};

const offering = (...acceptable_booking_dates: OfferedSlot[]) =>
  makeBooking({
    acceptable_booking_dates: acceptable_booking_dates as JudgedSlot[],
    is_flexible_booking: true,
  });

/** An offer that may begin then, as the agency has it. */
const offerAt = (slot: TimeSlot) =>
  ({ id: session.addBooking({ time_slots: [slot] }).id }) as Booking;

const questions: string[] = [];
beforeEach(() => {
  questions.length = 0;
  jest.spyOn(alerts, 'showAlert').mockImplementation((_title, text, buttons) => {
    questions.push(text);
    if (buttons?.length === 2) buttons[1].onPress?.();
  });
});

const DAYS = 24 * 60;

test.each([
  ['within three days that fits is taken at once', 3 * DAYS - 5, 9, 'BOOKING_ACCEPT_BOOKING'],
  ['later is taken at once', 3 * DAYS + 5, 2, 'BOOKING_ACCEPT_BOOKING'],
  ['later wants a newer app', 3 * DAYS + 5, 3, undefined],
  ['later is taken also when no store answers', 3 * DAYS + 5, 'silence', 'BOOKING_ACCEPT_BOOKING'],
] as const)('a time %s', async (_what, minutes, difference, sent) => {
  const asking = jest.spyOn(AppVersionService, 'updateApp');
  if (difference === 'silence') asking.mockRejectedValue(new Error('No answer'));
  else asking.mockResolvedValue({ appStoreVersion: 126, deviceAppVersion: 123, difference });
  const onConfirmed = jest.fn();
  const slot = slotIn(minutes);
  acceptSlot(slot, offerAt(slot), jest.fn(), onConfirmed);
  expect(onConfirmed).toHaveBeenCalled();
  if (!sent) {
    await until(() => questions.length > 1);
    expect(session.store.types().filter((type) => /CONFLICT|ACCEPT/.test(type))).toEqual([]);
    return;
  }
  await session.store.waitForAction(sent);
  await until(() => session.requests('/accept').length);
  expect(session.requestLines('/conflicts')).toEqual([]);
  expect(session.requests('/accept')[0].body).toMatchObject({
    time_slot: `${slot.date} ${slot.start_time.slice(0, 5)}`,
    translator_id: 201,
  });
});

test('an interpreter who has never said when they are available can take a time', async () => {
  const userDetails = session.store.getState().user.userDetails!;
  const translator_data = { ...userDetails.translator_data!, translator_availability: null };
  session.store.dispatch({
    type: 'USER_SET_USER_DETAILS',
    userDetails: { ...userDetails, translator_data },
  });
  const slot = slotIn(60);
  acceptSlot(slot, offerAt(slot), jest.fn(), jest.fn());
  await until(() => session.requests('/accept').length);
  expect(session.requests('/accept')[0].body).toMatchObject({ translator_id: userDetails.id });
});

test('a time chosen for one booking is forgotten when the sheet opens for the next', async () => {
  const offer = offering(slotIn(60));
  const accept = jest.fn();
  const sheet = (isOpen: boolean) => (
    <SlotSheet isSelectable isOpen={isOpen} booking={offer} onClose={jest.fn()} onAccept={accept} />
  );
  const press = () => fireEvent.press(screen.getByRole('button', { name: 'Accept' }));
  const { rerender } = await render(sheet(true));
  await fireEvent.press(screen.getByRole('radio'));
  await press();
  expect(accept).toHaveBeenCalledTimes(1);
  await rerender(sheet(false));
  await rerender(sheet(true));
  await press();
  expect(accept).toHaveBeenCalledTimes(1);
  screen.getByText('Still to be filled in');
});

test('a chosen time that the customer changes or takes back is not accepted as it was', async () => {
  const slot = slotIn(60);
  const accept = jest.fn();
  const leave = jest.fn();
  const sheet = (booking: Booking) => (
    <SlotSheet isOpen isSelectable booking={booking} onClose={leave} onAccept={accept} />
  );
  const { rerender } = await render(sheet({ ...offering(slot), type: 'phone' }));
  await fireEvent.press(screen.getByRole('radio'));
  const longer = { ...slot, end_time: slotIn(120).end_time };
  for (const changed of [longer, slotIn(180)]) {
    await rerender(sheet({ ...offering(changed), type: 'physical' }));
    await fireEvent.press(screen.getByRole('button', { name: 'Accept' }));
  }
  // What it is lay out of sight under the sheet.
  expect(accept.mock.calls).toEqual([[longer, expect.objectContaining({ type: 'phone' })]]);
  expect(leave).not.toHaveBeenCalled();
  await rerender(sheet(makeBooking({ is_flexible_booking: false })));
  expect(leave).toHaveBeenCalled();
});

test('a time that fits can be chosen and taken; another one says why it does not', async () => {
  const onAccept = jest.fn();
  const slots = [
    slotIn(60),
    slotIn(120, { can_accept: false, reason: 'booking_conflict', conflict_booking: 5009 }),
  ];
  await render(
    <SlotSheet
      isOpen
      isSelectable
      booking={offering(...slots)}
      onClose={jest.fn()}
      onAccept={onAccept}
    />,
  );
  const [first, second] = screen.getAllByRole('radio');
  expect(second.props.accessibilityLabel).toContain('#5009');
  await fireEvent.press(second);
  expect(questions[0]).toContain('#5009');
  await fireEvent.press(screen.getByRole('button', { name: 'Accept' }));
  expect(onAccept).not.toHaveBeenCalled();

  await fireEvent.press(first);
  await fireEvent.press(second);
  await fireEvent.press(screen.getByRole('button', { name: 'Accept' }));
  expect(onAccept.mock.calls).toEqual([[slots[0], expect.anything()]]);
});

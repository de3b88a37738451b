/*
 * Tests the way from an offered time to the accept request, and the sheet in which the time is
 * chosen. The tests of `acceptSlot` use a session with a fake server and look at its requests and
 * store actions. Those of `SlotSheet` render it alone and rerender it with changed props, as
 * happens when the customer edits an offer. Alerts are replaced by a mock that records the
 * question and confirms it at once.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { dayjs } from '@/core/dates';
import * as alerts from '@/platform/alert';
import { makeBooking } from '@/screens/bookings/card/testing/bookings';
import type { Booking, CheckedSlot, TimeSlot } from '@/store/bookings/records';
import { AppVersionService } from '@/store/app/updates';
import { setUpSession, until } from '@/store/testing/session';
import type { OfferedSlot } from '@/store/bookings/slots';
import { acceptSlot, SlotSheet } from './accepting';

const session = setUpSession();

/**
 * Builds a slot of one hour that starts this many minutes from now. The date is that of the start:
 * at 23:30, `slotIn(60)` gives tomorrow, 00:30 to 01:30. Seconds are cut to 00, so the slot can
 * start up to a minute earlier than asked.
 */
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
    acceptable_booking_dates: acceptable_booking_dates as CheckedSlot[],
    is_flexible_booking: true,
  });

/** Adds an offer with this time slot to the server. */
const offerAt = (slot: TimeSlot) =>
  ({ id: session.addBooking({ time_slots: [slot] }).id }) as Booking;

const questions: string[] = [];
// Two buttons mean a question, which is confirmed through the second one. An alert with a single
// button, such as the reason for a conflict, is merely recorded. The array is emptied in place
// because the mock and the tests share it.
beforeEach(() => {
  questions.length = 0;
  jest.spyOn(alerts, 'showAlert').mockImplementation((_title, text, buttons) => {
    questions.push(text);
    if (buttons?.length === 2) buttons[1].onPress?.();
  });
});

const DAY = 24 * 60;

// Columns after the title: minutes until the start, versions the app is behind, and the action
// expected in the store, or undefined if none may be sent. Two versions behind still passes and
// three doesn't, while nine doesn't matter within three days.
test.each([
  ['accepts an offered time within the next three days', 3 * DAY - 5, 9, 'BOOKING_ACCEPT_BOOKING'],
  ['accepts an offered time more than three days ahead', 3 * DAY + 5, 2, 'BOOKING_ACCEPT_BOOKING'],
  [
    'asks to update an old app before accepting a time more than three days ahead',
    3 * DAY + 5,
    3,
    undefined,
  ],
  [
    'accepts a time more than three days ahead if the newest version is unknown',
    3 * DAY + 5,
    'unknown',
    'BOOKING_ACCEPT_BOOKING',
  ],
] as const)('%s', async (_title, minutes, difference, sent) => {
  const versionCheck = jest.spyOn(AppVersionService, 'updateApp');
  if (difference === 'unknown') versionCheck.mockRejectedValue(new Error('No response'));
  else versionCheck.mockResolvedValue({ appStoreVersion: 126, deviceAppVersion: 123, difference });
  const onConfirmed = jest.fn();
  const slot = slotIn(minutes);
  acceptSlot(slot, offerAt(slot), jest.fn(), onConfirmed);
  expect(onConfirmed).toHaveBeenCalled();
  if (!sent) {
    // The second question is the request to update. Before it appears, the version check is still
    // running, and a missing accept action would prove nothing.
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

test('accepts a time for an interpreter without availability settings', async () => {
  const userDetails = session.store.getState().user.userDetails!;
  const translator_data = { ...userDetails.translator_data!, translator_availability: null };
  session.store.dispatch({
    type: 'USER_SET_USER_DETAILS',
    userDetails: { ...userDetails, translator_data },
  });
  // An hour ahead is well within three days, so the version check plays no part here.
  const slot = slotIn(60);
  acceptSlot(slot, offerAt(slot), jest.fn(), jest.fn());
  await until(() => session.requests('/accept').length);
  expect(session.requests('/accept')[0].body).toMatchObject({ translator_id: userDetails.id });
});

test('forgets the chosen time when the sheet is opened again', async () => {
  const offer = offering(slotIn(60));
  const accept = jest.fn();
  const sheet = (isOpen: boolean) => (
    <SlotSheet isSelectable isOpen={isOpen} booking={offer} onClose={jest.fn()} onAccept={accept} />
  );
  // Finds the button anew for every press, as closing and reopening the sheet mounts its content
  // again.
  const press = () => fireEvent.press(screen.getByRole('button', { name: 'Accept' }));
  const { rerender } = await render(sheet(true));
  await fireEvent.press(screen.getByRole('radio'));
  await press();
  expect(accept).toHaveBeenCalledTimes(1);
  await rerender(sheet(false));
  // The choice is kept in the state of the sheet's content. Wait until that is unmounted, or
  // reopening could find the old choice still there.
  await waitFor(() => expect(screen.queryByRole('radio')).toBeNull());
  await rerender(sheet(true));
  await press();
  // Still one call, from before the sheet was closed. The second press found no chosen time and
  // showed the hint instead.
  expect(accept).toHaveBeenCalledTimes(1);
  screen.getByText('Still to be filled in');
});

test('accepts the chosen time if the customer has changed its end, but not if they have removed it', async () => {
  const slot = slotIn(60);
  const accept = jest.fn();
  const onClose = jest.fn();
  const sheet = (booking: Booking) => (
    <SlotSheet isOpen isSelectable booking={booking} onClose={onClose} onAccept={accept} />
  );
  const { rerender } = await render(sheet({ ...offering(slot), type: 'phone' }));
  await fireEvent.press(screen.getByRole('radio'));
  // Same start, but it ends 180 minutes from now instead of 120. The choice is matched by its
  // start, so it survives this change and the new end is passed on.
  const longer = { ...slot, end_time: slotIn(120).end_time };
  // The second round offers just a time with another start. The chosen one is gone, so pressing
  // the button must not add a call.
  for (const changed of [longer, slotIn(180)]) {
    await rerender(sheet({ ...offering(changed), type: 'physical' }));
    await fireEvent.press(screen.getByRole('button', { name: 'Accept' }));
  }
  // The booking type has changed behind the open sheet: accept the offer with the type that the
  // interpreter saw before.
  expect(accept.mock.calls).toEqual([[longer, expect.objectContaining({ type: 'phone' })]]);
  expect(onClose).not.toHaveBeenCalled();
  // Without any times left to offer, the open sheet asks its owner to close it. Losing just the
  // chosen time, as above, doesn't.
  await rerender(sheet(makeBooking({ is_flexible_booking: false })));
  expect(onClose).toHaveBeenCalled();
});

test('accepts a time at which the interpreter is free, and explains why another time is not possible', async () => {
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
  // Pressing a taken time shows the reason and selects nothing, so the button below has nothing to
  // accept.
  expect(questions[0]).toContain('#5009');
  await fireEvent.press(screen.getByRole('button', { name: 'Accept' }));
  expect(onAccept).not.toHaveBeenCalled();

  await fireEvent.press(first);
  // Pressing the taken time after the free one must leave the earlier choice in place.
  await fireEvent.press(second);
  await fireEvent.press(screen.getByRole('button', { name: 'Accept' }));
  expect(onAccept.mock.calls).toEqual([[slots[0], expect.anything()]]);
});

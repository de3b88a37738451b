/*
 * Renders the sheet on its own with mocked callbacks, and checks which time and which offer reach
 * `onAccept`. Rerendering with another booking plays the part of an offer that changes while the
 * sheet is open.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import * as alerts from '@/platform/alert';
import { makeBooking } from '@/screens/bookings/card/testing/bookings';
import type { Booking, CheckedSlot } from '@/store/bookings/records';
import type { OfferedSlot } from '@/store/bookings/slots';
import { slotIn } from '../testing/slotIn';
import { SlotSheet } from './SlotSheet';

/**
 * Mocked so that no dialog opens and the tests can read its text from the recorded calls.
 */
const alert = jest.spyOn(alerts, 'showAlert').mockImplementation(() => {});
const pressAccept = () => fireEvent.press(screen.getByRole('button', { name: 'Accept' }));

/**
 * The cast is needed because the field is typed as `CheckedSlot[]`, while the tests pass plain
 * offered slots.
 */
const offering = (...acceptable_booking_dates: OfferedSlot[]) =>
  makeBooking({
    acceptable_booking_dates: acceptable_booking_dates as CheckedSlot[],
    is_flexible_booking: true,
  });

test("forgets the chosen time when the sheet with an offer's times is reopened", async () => {
  const offer = offering(slotIn(60));
  const accept = jest.fn();
  const sheet = (isOpen: boolean) => (
    <SlotSheet isSelectable isOpen={isOpen} booking={offer} onClose={jest.fn()} onAccept={accept} />
  );
  const { rerender } = await render(sheet(true));
  await fireEvent.press(screen.getByRole('radio'));
  await pressAccept();
  expect(accept).toHaveBeenCalledTimes(1);
  await rerender(sheet(false));
  // The choice is forgotten by unmounting the content, so wait until it is gone before reopening
  // the sheet.
  await waitFor(() => expect(screen.queryByRole('radio')).toBeNull());
  await rerender(sheet(true));
  await pressAccept();
  // Still one call: the press after reopening found no chosen time and showed the message instead.
  expect(accept).toHaveBeenCalledTimes(1);
  screen.getByText('Still to be filled in');
});

test('accepts an offer at the chosen time unless the customer has removed that time', async () => {
  const slot = slotIn(60);
  const accept = jest.fn();
  const onClose = jest.fn();
  const sheet = (booking: Booking) => (
    <SlotSheet isOpen isSelectable booking={booking} onClose={onClose} onAccept={accept} />
  );
  const { rerender } = await render(sheet({ ...offering(slot), type: 'phone' }));
  await fireEvent.press(screen.getByRole('radio'));
  // Starts at the same time but ends later, so it still counts as the chosen time. `slotIn(180)`
  // starts at another time, so the second press accepts nothing.
  const longer = { ...slot, end_time: slotIn(120).end_time };
  for (const changed of [longer, slotIn(180)]) {
    await rerender(sheet({ ...offering(changed), type: 'physical' }));
    await pressAccept();
  }
  // `onAccept` gets the booking's type as the interpreter saw it: the app compares it with the
  // current type to notice changes.
  expect(accept.mock.calls).toEqual([[longer, expect.objectContaining({ type: 'phone' })]]);
  expect(onClose).not.toHaveBeenCalled();
  // Without any times left, the sheet asks its parent to close it. The line before proves that the
  // earlier changes didn't.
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
  expect(alert.mock.calls[0][1]).toContain('#5009');
  await pressAccept();
  expect(onAccept).not.toHaveBeenCalled();

  // Pressing the blocked time after a free one must leave the first choice in place.
  await fireEvent.press(first);
  await fireEvent.press(second);
  await pressAccept();
  expect(onAccept.mock.calls).toEqual([[slots[0], expect.anything()]]);
});

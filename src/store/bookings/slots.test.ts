/*
 * Checks which times an offer lists, and what becomes of the interpreter's choice when a newer
 * version of the offer arrives. The cases build on one offer and two slots, and override only the
 * fields that decide the outcome.
 */
import { app } from '@/core/testing/app';
import type { Booking } from './records';
import { keepChosenSlot, chooseSlot, offeredSlots } from './slots';

const day = '2039-01-04';
/**
 * Both slots last 90 minutes. The second one ends after midnight, so its end is the smaller clock
 * time and the duration can't be a plain difference.
 */
const [morning, night] = [
  { date: day, start_time: '10:00:00', end_time: '11:30:00', can_accept: true },
  { date: day, start_time: '23:00:00', end_time: '00:30:00', can_accept: true },
];
const offer = { id: 1, due_date: day, due_time: '10:00:00', end_time: '11:30:00' } as Booking;

test.each([
  [
    "lists the offered times with the results of the server's check",
    { is_flexible_booking: true, acceptable_booking_dates: [night] },
    [night],
  ],
  [
    'lists the current time of the booking before the alternative ones',
    { booking_time_slots: [night] },
    [{ start_time: '10:00:00' }, night],
  ],
  [
    'lists no alternative times after one was chosen',
    { booking_time_slots: [night], is_flexible_booking: false },
    [],
  ],
])('%s', (_when, times, slots) => {
  // `toMatchObject` ignores additional fields of a slot but compares the length of the arrays, so
  // a surplus slot fails, also where the expected list is empty.
  expect(offeredSlots({ ...offer, ...times })).toMatchObject(slots);
});

describe('after the interpreter has chosen a time', () => {
  // `due` has seconds and `time_slot` has none; `keepChosenSlot` compares the latter.
  const atNight = { due: `${day} 23:00:00`, duration: 90, time_slot: `${day} 23:00` };
  const current = { ...offer, due: `${day} 10:00:00`, is_flexible_booking: true };
  const chooseNight = () => chooseSlot({ ...offer, booking_time_slots: [night] }, night);
  beforeEach(() => {
    // Without `translator_data`, `chooseSlot` falls back to the user's own id, 201.
    app.state.user = { userDetails: { id: 201 } };
  });

  test('returns the offer with the chosen time and the id of the interpreter', () => {
    const expected = { ...atNight, is_flexible_booking: true, translator_id: 201 };
    expect(chooseNight()).toMatchObject(expected);
  });

  test('keeps the chosen start of an offer when the customer has changed the end', () => {
    // Only the start identifies a slot. From 23:00 to 01:00 gives 120 minutes instead of 90.
    const longer = { ...night, end_time: '01:00:00' };
    const changed = { ...current, acceptable_booking_dates: [morning, longer] };
    expect(keepChosenSlot(chooseNight(), changed)).toMatchObject({ ...atNight, duration: 120 });
  });

  test('drops the chosen time of an offer when the customer has removed it', () => {
    const changed = { ...current, acceptable_booking_dates: [morning] };
    expect(keepChosenSlot(chooseNight(), changed)).toBe(changed);
  });

  test('keeps the chosen time of an offer when the response contains no offered times', () => {
    // `current` has no lists, so the slots seen earlier, `[night]`, fill the gap.
    expect(keepChosenSlot(chooseNight(), current)).toMatchObject(atNight);
  });
});

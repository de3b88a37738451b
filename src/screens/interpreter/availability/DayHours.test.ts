import { freshForm } from '@/store/availableTime';
import { scheduleBody } from '@/store/availableTime';
import { overlapsOtherSlot, type Draft } from './DayHours';

const slot = (start_time: string, end_time: string) => ({
  start_time,
  end_time,
  booking_types: ['all'],
});

test.each([
  ['12:00', '13:00', false],
  ['09:00', '10:00', true],
  ['10:00', '11:00', true],
  ['08:00', '13:00', true],
  ['11:59', '12:30', true],
  ['23:30', '00:30', false],
])('%s to %s overlaps with 09:00 to 12:00: %s', (start, end, expected) => {
  const draft: Draft = { day: 'Monday', start, end, types: ['all'] };
  const slots = [slot('09:00:00', '12:00:00')];
  expect(overlapsOtherSlot(slots, draft)).toBe(expected);
  // Edited hours don't overlap with their own old version.
  expect(overlapsOtherSlot(slots, { ...draft, index: 0 })).toBe(false);
});

test('sends only ticked days that have hours, without seconds', () => {
  const day_schedule = [slot('08:00:00', '12:00:00')];
  const week = {
    ...freshForm,
    Monday: { active: true, day_schedule },
    Tuesday: { active: false, day_schedule },
    Wednesday: { active: true, day_schedule: [] },
  };
  const period = { start_date: '2030-01-01', end_date: '2030-02-01' };
  expect(scheduleBody({ ...period, translatorSchedule: week })).toEqual({
    ...period,
    translatorSchedule: { Monday: { active: true, day_schedule: [slot('08:00', '12:00')] } },
  });
});

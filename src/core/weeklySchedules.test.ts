/*
 * Checks that weekly schedules turn into dated calendar entries, and that invalid date ranges
 * yield none.
 */
import { transformAvailableData } from './weeklySchedules';

const entry = (start_time: string) => ({
  start_time,
  end_time: '17:00',
  booking_types: ['phone'],
});

/**
 * The range runs from a Friday to a Monday. Saturday is inactive and Sunday has no schedule, so
 * both are skipped. European clocks change on 29 March, within the range. The end date's time of
 * 08:00 doesn't cut off Monday's entry at 13:00.
 */
const record = {
  id: 1,
  translator_id: 2,
  start_date: '2026-03-27',
  end_date: '2026-03-30 08:00:00',
  translatorSchedule: {
    Friday: { active: true, day_schedule: [entry('09:00')] },
    Saturday: { active: false, day_schedule: [entry('09:00')] },
    Monday: { active: true, day_schedule: [entry('08:00'), entry('13:00')] },
  },
};

test('returns a calendar entry for each time on each active weekday, also after a clock change', () => {
  const entries = transformAvailableData([record]);
  expect(entries.map(({ day, available_from }) => [day, available_from])).toEqual([
    ['Friday', '2026-03-27 09:00'],
    ['Monday', '2026-03-30 08:00'],
    ['Monday', '2026-03-30 13:00'],
  ]);
  expect(entries[0]).toMatchObject({
    id: 1,
    translator_id: 2,
    isAvailable: true,
    available_until: '2026-03-27 17:00',
    translator_available_booking_types: ['phone'],
  });
});

// The first date is valid, but lies before the start date.
test.each(['2026-03-01', 'never', ''])(
  'returns no calendar entries for a schedule with the invalid end date "%s"',
  (end_date) => {
    expect(transformAvailableData([{ ...record, end_date }])).toEqual([]);
  },
);

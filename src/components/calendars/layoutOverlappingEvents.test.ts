import { dayjs } from '@/core/dates';
import type { TimedEvent } from './entries';
import { layoutOverlappingEvents } from './layoutOverlappingEvents';

const event = (times: string) => {
  const [start, end] = times.split('-').map((time) => dayjs(`2026-06-10 ${time}`));
  return { title: times, start, end } as TimedEvent;
};

test.each([
  ['two separate events', ['10:00-11:00', '11:00-12:00'], ['0 to 1', '0 to 1']],
  ['two overlapping events', ['10:00-11:00', '10:30-11:30'], ['0 to 0.5', '0.5 to 1']],
  [
    'a gap beside a long event',
    ['08:00-12:00', '08:00-09:00', '10:00-11:00'],
    ['0 to 0.5', '0.5 to 1', '0.5 to 1'],
  ],
  [
    'free space beside later events',
    ['08:00-12:00', '08:00-09:00', '10:00-11:00', '10:00-11:00', '10:30-11:00'],
    ['0 to 0.25', '0.25 to 1', '0.25 to 0.5', '0.5 to 0.75', '0.75 to 1'],
  ],
  [
    'an event that is too short for its text',
    ['10:00-10:05', '10:10-11:00'],
    ['0 to 0.5', '0.5 to 1'],
  ],
])('places calendar events side by side only where they overlap: %s', (_name, times, columns) => {
  const blocks = layoutOverlappingEvents(times.map(event), 20);
  expect(blocks.map(({ left, width }) => `${left} to ${left + width}`)).toEqual(columns);
});

test.each([
  ['20:00', 1200],
  ['23:55', 1420],
])('ends an event at midnight if it starts at %s and continues on the next day', (start, from) => {
  const night = { ...event(`${start}-${start}`), end: dayjs('2026-06-11 02:00') };
  expect(layoutOverlappingEvents([night], 20)).toMatchObject([{ from, to: 1440 }]);
});

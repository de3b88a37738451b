/*
 * Checks how a journey form becomes a report for the server, and how a fee in hours becomes a
 * clock time.
 */
import type { SalaryItem } from '@/store/bookings/records';
import { makeBooking } from '../bookings/card/testing/bookings';
import { journeyReport, suggestedInconvenientTime, type Journey } from './travel';

test('sends `created_via` only with the first report of a journey', () => {
  const journey: Journey = { mode: 'transit', travelTime: '00:40', distance: '8' };
  const context = { booking: makeBooking(), userId: 201 };
  expect(journeyReport(journey, context).travelTime).toMatchObject({
    travel_distance: 8,
    created_via: expect.stringContaining('qm-mobile'),
  });
  // A saved record keeps its id in the report, and the key `created_via` must be absent, not
  // merely undefined.
  const { travelTime } = journeyReport(journey, { ...context, saved: { id: 7 } });
  expect([travelTime.id, 'created_via' in travelTime]).toEqual([7, false]);
});

// 2.05 * 60 falls just short of 123 in floating point, so cutting off the fraction would give
// "02:02".
test.each([
  [2.05, '02:03'],
  [1.5, '01:30'],
  ['0', '00:00'],
])('converts a fee for %s inconvenient hours to the travel time "%s"', (quantity, expected) => {
  expect(suggestedInconvenientTime({ quantity } as SalaryItem)).toBe(expected);
});

import type { SalaryItem } from '@/store/bookings/records';
import { makeBooking } from '../bookings/card/testing/bookings';
import { inconvenientTime, journeyReport, type Journey } from './travel';

test('sends `created_via` only with the first report of a journey', () => {
  const journey: Journey = { mode: 'transit', travelTime: '00:40', distance: '8' };
  expect(journeyReport(makeBooking(), journey, 201).travelTime).toMatchObject({
    travel_distance: 8,
    created_via: expect.stringContaining('qm-mobile'),
  });
  const { travelTime } = journeyReport(makeBooking(), journey, 201, { id: 7 } as never);
  expect([travelTime.id, 'created_via' in travelTime]).toEqual([7, false]);
});

test.each([
  [2.05, '02:03'],
  [1.5, '01:30'],
  ['0', '00:00'],
])('shows %s hours at inconvenient times as "%s"', (quantity, expected) => {
  expect(inconvenientTime({ quantity } as SalaryItem)).toBe(expected);
});

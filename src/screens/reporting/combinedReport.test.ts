import { TravelMode } from '@/core/constants';
import type { Booking, SalaryItem, TravelTime } from '@/store/bookings/records';
import { makeBooking } from '../bookings/card/testing/bookings';
import { initialReport, travelReport, type ReportValues } from './combinedReport';

const saved: TravelTime = {
  id: 7,
  traveled_by: 'transit',
  travel_time: 40,
  travel_distance: 12,
  comment: 'Train',
  travel_time_update_counter: 2,
};
const fee: SalaryItem = {
  type: 'x',
  name: 'n',
  description: 'd',
  price: 90,
  unit: 'h',
  quantity: 1,
};
const values = (changes: Partial<ReportValues> = {}): ReportValues => ({
  sessionTime: '01:00',
  mode: TravelMode.bus,
  travelTime: '00:40',
  distance: '12',
  ...changes,
});

const known = makeBooking({ travel_time: saved });

test.each<[string, Booking, ReportValues, object | undefined]>([
  [
    'is sent for a first journey',
    makeBooking(),
    values(),
    { travel_time: 40, travel_distance: 0, comment: '' },
  ],
  ["isn't sent without a travel time", makeBooking(), values({ travelTime: '00:00' }), undefined],
  ["isn't sent if nothing has changed", known, values(), undefined],
  [
    "isn't sent if nothing has changed (saved as a list)",
    makeBooking({ travel_time: [saved] }),
    values(),
    undefined,
  ],
  [
    'is sent for a new time',
    known,
    values({ travelTime: '01:00' }),
    { id: 7, travel_time: 60, comment: 'Train' },
  ],
  ['is sent for a new comment', known, values({ comment: 'Bus' }), { id: 7, comment: 'Bus' }],
  ['is sent for new inconvenient hours', known, values({ inconvenient: '02:15' }), { id: 7 }],
  [
    'includes the distance of a car',
    known,
    values({ mode: 'driving', distance: '12,5' }),
    { travel_distance: 12.5 },
  ],
  [
    'has no distance after a change from car to bicycle',
    known,
    values({ mode: 'bicycling', distance: '9' }),
    { travel_distance: 0 },
  ],
  [
    "isn't sent after three changes",
    makeBooking({ travel_time: { ...saved, travel_time_update_counter: 3 } }),
    values({ travelTime: '01:00' }),
    undefined,
  ],
])('the report of a journey %s', (_what, of, entered, sent) => {
  const { travelTime, inconvenienceTime } = travelReport(of, entered, initialReport(of), 201, fee);
  if (!sent) return expect([travelTime, inconvenienceTime]).toEqual([undefined, undefined]);
  expect(travelTime).toMatchObject(sent);
  expect(inconvenienceTime?.quantity).toBe(entered.inconvenient ? 2.25 : 1);
});

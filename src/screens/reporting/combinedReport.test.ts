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
    'sends the first report of a journey',
    makeBooking(),
    values(),
    { travel_time: 40, travel_distance: 0, comment: '' },
  ],
  [
    'sends no journey without a travel time',
    makeBooking(),
    values({ travelTime: '00:00' }),
    undefined,
  ],
  ['sends no unchanged journey', known, values(), undefined],
  [
    'sends no unchanged journey that the server returns in a list',
    makeBooking({ travel_time: [saved] }),
    values(),
    undefined,
  ],
  [
    'sends a changed travel time',
    known,
    values({ travelTime: '01:00' }),
    { id: 7, travel_time: 60, comment: 'Train' },
  ],
  ['sends a changed comment', known, values({ comment: 'Bus' }), { id: 7, comment: 'Bus' }],
  [
    'sends changed hours at inconvenient times',
    known,
    values({ inconvenient: '02:15' }),
    { id: 7 },
  ],
  [
    'sends the distance of a journey by car',
    known,
    values({ mode: 'driving', distance: '12,5' }),
    { travel_distance: 12.5 },
  ],
  [
    'sends no distance for a journey by bicycle',
    known,
    values({ mode: 'bicycling', distance: '9' }),
    { travel_distance: 0 },
  ],
  [
    'sends no fourth change of a journey',
    makeBooking({ travel_time: { ...saved, travel_time_update_counter: 3 } }),
    values({ travelTime: '01:00' }),
    undefined,
  ],
])('%s', (_title, of, entered, sent) => {
  const { travelTime, inconvenienceTime } = travelReport(of, entered, initialReport(of), 201, fee);
  if (!sent) return expect([travelTime, inconvenienceTime]).toEqual([undefined, undefined]);
  expect(travelTime).toMatchObject(sent);
  expect(inconvenienceTime?.quantity).toBe(entered.inconvenient ? 2.25 : 1);
});

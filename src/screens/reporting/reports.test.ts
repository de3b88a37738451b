import { TravelMode } from '@/core/constants';
import type { Booking, SalaryItem, TravelTime } from '@/store/bookings/records';
import { parseSessionTime } from '@/core/clockTimes';
import '@/core/testing/app';
import { travelReport, initialReport, type ReportValues } from './SessionAndTravelTime';
import { amountsOf } from './ReportExpense';
import { inconvenientTime, journeyReport } from './travel';
import { isCommentMissing, startOf } from './TravelTime';
import { suggestedBreak } from './fields';

const booking = (changes: Partial<Booking> = {}): Booking => ({
  id: 5,
  type: 'physical',
  status_id: 4,
  ...changes,
});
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
const as = (changes: Partial<ReportValues> = {}): ReportValues => ({
  sessionTime: '01:00',
  mode: TravelMode.bus,
  travelTime: '00:40',
  distance: '12',
  ...changes,
});

const known = booking({ travel_time: saved });

test.each<[string, Booking, ReportValues, object | undefined]>([
  ['a first journey', booking(), as(), { travel_time: 40, travel_distance: 0, comment: '' }],
  ['none at all', booking(), as({ travelTime: '00:00' }), undefined],
  ['one that is known already', known, as(), undefined],
  ['one in a list', booking({ travel_time: [saved] }), as(), undefined],
  ['a new time', known, as({ travelTime: '01:00' }), { id: 7, travel_time: 60, comment: 'Train' }],
  ['a comment alone', known, as({ comment: 'Bus' }), { id: 7, comment: 'Bus' }],
  ['inconvenient hours alone', known, as({ inconvenient: '02:15' }), { id: 7 }],
  ['a car', known, as({ mode: 'driving', distance: '12,5' }), { travel_distance: 12.5 }],
  [
    'a bicycle after a car',
    known,
    as({ mode: 'bicycling', distance: '9' }),
    { travel_distance: 0 },
  ],
  [
    'a change too many',
    booking({ travel_time: { ...saved, travel_time_update_counter: 3 } }),
    as({ travelTime: '01:00' }),
    undefined,
  ],
])('of the way to a session is sent: %s', (_what, of, entered, sent) => {
  const { travelTime, inconvenienceTime } = travelReport(of, entered, initialReport(of), 201, fee);
  if (!sent) return expect([travelTime, inconvenienceTime]).toEqual([undefined, undefined]);
  expect(travelTime).toMatchObject(sent);
  expect(inconvenienceTime?.quantity).toBe(entered.inconvenient ? 2.25 : 1);
});

test('a journey is proposed as the back-end reckons it, and explained when it took far longer', () => {
  const assigned_translator = { temp_travel_time_public: 40, temp_travel_distance_public: 8 };
  const proposed = startOf('transit', booking({ assigned_translator }));
  expect(proposed).toEqual({ mode: 'transit', travelTime: '00:40', distance: '8', comment: '' });
  expect(startOf('driving', booking())).toMatchObject({ travelTime: '00:00', distance: '0' });
  expect(isCommentMissing({ ...proposed, travelTime: '01:01' }, 40)).toBe(true);
  expect(isCommentMissing({ ...proposed, travelTime: '01:00' }, 40)).toBe(false);
  expect(isCommentMissing({ ...proposed, travelTime: '05:00' }, 0)).toBe(false);

  expect(journeyReport(booking(), proposed, 201).travelTime).toMatchObject({
    travel_distance: 8,
    created_via: expect.stringContaining('qm-mobile'),
  });
  const { travelTime } = journeyReport(booking(), proposed, 201, saved);
  expect([travelTime.id, 'created_via' in travelTime]).toEqual([7, false]);
});

test.each([
  ['12', '0', '12', '0'],
  ['1,25', '25,5', '1.25', '25.5'],
  ['12.5', '05', '12.5', '05'],
])('%s with a tax of %s is an expense', (amount, vat, sent, vat_amount) => {
  expect(amountsOf({ amount, vat })).toEqual({ amount: sent, vat_amount });
});

test.each(['0', '0,50', '.5', '12.', '-3', '1 200', '1,000.50'])('%s is no amount', (amount) => {
  expect(amountsOf({ amount, vat: '0' })).toBeUndefined();
});

test('times are read leniently and never lose a minute', () => {
  expect(['1:5:0', '01:30', '', null].map(parseSessionTime)).toEqual([
    '01:05:00',
    '01:30:00',
    '00:00:00',
    '00:00:00',
  ]);
  expect([2.05, 1.5, '0'].map((quantity) => inconvenientTime({ ...fee, quantity }))).toEqual([
    '02:03',
    '01:30',
    '00:00',
  ]);
});

test.each([
  [241, null, 30],
  [240, null, 0],
  [300, 60, 60],
])('after %i minutes with a break of %s, %i are suggested', (duration, break_minutes, minutes) => {
  expect(suggestedBreak(booking({ duration, break_minutes })).value).toBe(minutes);
});

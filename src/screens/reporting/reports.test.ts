/*
 * Checks the functions that turn the text of the forms into reports, without rendering a screen:
 * journeys, expense amounts, session times and the suggested break. Small factories supply a
 * complete booking and form, so a case states just what differs. The journey cases pass the
 * entered values together with `initialReport` of the same booking, and the difference between the
 * two decides whether there is anything to send.
 */
import { TravelMode } from '@/core/constants';
import type { Booking, Expense, SalaryItem, TravelTime } from '@/store/bookings/records';
import { parseSessionTime } from '@/core/clockTimes';
import '@/core/testing/app';
import { travelReport, initialReport, type ReportValues } from './SessionAndTravelTime';
import { amountsOf } from './ReportExpense';
import { inconvenientTime, journeyReport } from './travel';
import { isCommentMissing, initialJourney } from './TravelTime';
import { suggestedBreak } from './fields';

const booking = (changes: Partial<Booking> = {}): Booking => ({
  id: 5,
  type: 'physical',
  status_id: 4,
  ...changes,
});
/**
 * Agrees with `values()`, where 40 minutes are "00:40", so the two together stand for an unchanged
 * form. The comment isn't repeated there: a report of a new time still has to carry "Train".
 */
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
/**
 * The distance is filled in although the mode is a bus. `travelReport` is expected to send 0 for
 * it, as it does for a bicycle.
 */
const values = (changes: Partial<ReportValues> = {}): ReportValues => ({
  sessionTime: '01:00',
  mode: TravelMode.bus,
  travelTime: '00:40',
  distance: '12',
  ...changes,
});

const known = booking({ travel_time: saved });

test.each<[string, Booking, ReportValues, object | undefined]>([
  [
    'is sent for a first journey',
    booking(),
    values(),
    { travel_time: 40, travel_distance: 0, comment: '' },
  ],
  ["isn't sent without a travel time", booking(), values({ travelTime: '00:00' }), undefined],
  ["isn't sent if nothing has changed", known, values(), undefined],
  [
    "isn't sent if nothing has changed (saved as a list)",
    booking({ travel_time: [saved] }),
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
    booking({ travel_time: { ...saved, travel_time_update_counter: 3 } }),
    values({ travelTime: '01:00' }),
    undefined,
  ],
])('the report of a journey %s', (_what, of, entered, sent) => {
  const { travelTime, inconvenienceTime } = travelReport(of, entered, initialReport(of), 201, fee);
  // The journey and the fee are held back together: neither may be sent without the other.
  if (!sent) return expect([travelTime, inconvenienceTime]).toEqual([undefined, undefined]);
  expect(travelTime).toMatchObject(sent);
  // "02:15" is 2.25 hours. If none are entered, the fee keeps its own quantity of 1.
  expect(inconvenienceTime?.quantity).toBe(entered.inconvenient ? 2.25 : 1);
});

test("suggests the server's estimate, and requires a comment if the journey took far longer", () => {
  const assigned_translator = { temp_travel_time_public: 40, temp_travel_distance_public: 8 };
  const proposed = initialJourney('transit', booking({ assigned_translator }));
  expect(proposed).toEqual({ mode: 'transit', travelTime: '00:40', distance: '8', comment: '' });
  // Without an estimate the form begins with zeros, not with empty fields.
  expect(initialJourney('driving', booking())).toMatchObject({
    travelTime: '00:00',
    distance: '0',
  });
  // The limit is 1.5 times the expected 40 minutes: 61 need a comment, exactly 60 don't. If 0 is
  // expected there is nothing to compare with, so even five hours pass.
  expect(isCommentMissing({ ...proposed, travelTime: '01:01' }, 40)).toBe(true);
  expect(isCommentMissing({ ...proposed, travelTime: '01:00' }, 40)).toBe(false);
  expect(isCommentMissing({ ...proposed, travelTime: '05:00' }, 0)).toBe(false);

  expect(journeyReport(booking(), proposed, 201).travelTime).toMatchObject({
    travel_distance: 8,
    created_via: expect.stringContaining('qm-mobile'),
  });
  // A journey that exists keeps its id and isn't marked as created once more.
  const { travelTime } = journeyReport(booking(), proposed, 201, saved);
  expect([travelTime.id, 'created_via' in travelTime]).toEqual([7, false]);
});

test.each([
  ['12', '0', '12', '0'],
  ['1,25', '25,5', '1.25', '25.5'],
  ['12.5', '05', '12.5', '05'],
  ['1.200', '1 250,50', '1200', '1250.50'],
])('accepts the amount "%s" with a VAT of "%s"', (amount, vat, sent, vat_amount) => {
  // A comma becomes a point and spaces are dropped. A point before three digits separates
  // thousands, so "1.200" is 1200 while "12.5" stays a fraction.
  expect(amountsOf({ amount, vat })).toEqual({ amount: sent, vat_amount });
});

test('keeps saved amounts with three decimals if they are unchanged', () => {
  const expense: Expense = {
    id: 1,
    status: 'pending',
    type_id: 1,
    amount: '12.345',
    vat_amount: 1,
  };
  // Read as new input, "12.345" would become 12345. The saved expense is passed so that an amount
  // equal to it is left alone, while the changed VAT is still taken over.
  expect(amountsOf({ amount: '12.345', vat: '2' }, expense)).toEqual({
    amount: '12.345',
    vat_amount: '2',
  });
});

test.each(['0', '0,50', '.5', '12.', '-3', '1.2.3'])('rejects the amount "%s"', (amount) => {
  // `undefined` stands for amounts below 1 and malformed ones such as "12.". The VAT of 0 is
  // valid, so the amount alone causes the rejection.
  expect(amountsOf({ amount, vat: '0' })).toBeUndefined();
});

test('reads session times of different formats, and rounds inconvenient hours to minutes', () => {
  // Missing digits and seconds are filled with zeros, and an empty or null time counts as zero.
  expect(['1:5:0', '01:30', '', null].map(parseSessionTime)).toEqual([
    '01:05:00',
    '01:30:00',
    '00:00:00',
    '00:00:00',
  ]);
  // In floating point, 2.05 * 60 comes out just below 123, so cutting off the fraction would give
  // 02:02.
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
])('after %i minutes with a saved break of %s, suggests %i', (duration, break_minutes, minutes) => {
  // `null` means that no break was saved. The saved 60 is kept, although 300 minutes alone would
  // suggest 30.
  expect(suggestedBreak(booking({ duration, break_minutes })).value).toBe(minutes);
});

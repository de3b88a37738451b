/*
 * Checks which journey, if any, is sent from the combined report. Each row of the table gives a
 * booking, the entered values and the part of the journey report expected from them. The form's
 * starting values are derived from the same booking, so a row tests the difference between what
 * was reported and what was entered.
 */
import { TravelMode } from '@/core/constants';
import type { Booking, SalaryItem, TravelTime } from '@/store/bookings/records';
import { makeBooking } from '../bookings/card/testing/bookings';
import { initialReport, reportToSend, type ReportValues } from './combinedReport';

/**
 * Agrees with the defaults of `values` below. Its counter of 2 is one short of the limit of 3, so
 * this journey can still be changed.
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
 * The defaults repeat the saved journey, so each row names just what the user changed.
 */
const values = (changes: Partial<ReportValues> = {}): ReportValues => ({
  sessionTime: '01:00',
  mode: TravelMode.bus,
  travelTime: '00:40',
  distance: '12',
  ...changes,
});

/**
 * The reported session time matters for the row with a changed comment. Without it, the comment
 * would count as part of the session report, and the journey would be left out as unchanged.
 */
const reported = makeBooking({ travel_time: saved, translator_reported_session_time: 1 });

// Undefined in the last column means that no journey may be sent. The objects list just the keys
// that matter to the row.
test.each<[string, Booking, ReportValues, object | undefined]>([
  [
    'sends the first report of a journey',
    makeBooking(),
    values(),
    { travel_time: 40, travel_distance: 0, comment: '' },
  ],
  [
    'sends no journey if none was entered',
    makeBooking(),
    values({ travelTime: '00:00' }),
    undefined,
  ],
  ["doesn't send an unchanged journey", reported, values(), undefined],
  [
    "doesn't send an unchanged journey if the server returns journeys as a list",
    { ...reported, travel_time: [saved] },
    values(),
    undefined,
  ],
  [
    'sends a changed travel time',
    reported,
    values({ travelTime: '01:00' }),
    { id: 7, travel_time: 60, comment: 'Train' },
  ],
  ['sends a changed comment', reported, values({ comment: 'Bus' }), { id: 7, comment: 'Bus' }],
  [
    'sends a changed travel time at inconvenient hours',
    reported,
    values({ inconvenientTime: '02:15' }),
    { id: 7 },
  ],
  [
    'sends the distance of a journey by car',
    reported,
    values({ mode: 'driving', distance: '12,5' }),
    { travel_distance: 12.5 },
  ],
  [
    'sends no distance for a journey by bicycle',
    reported,
    values({ mode: 'bicycling', distance: '9' }),
    { travel_distance: 0 },
  ],
  [
    "doesn't send a fourth change of a journey",
    { ...reported, travel_time: { ...saved, travel_time_update_counter: 3 } },
    values({ travelTime: '01:00' }),
    undefined,
  ],
])('%s', (_title, booking, entered, sent) => {
  // Cut to "01:00", this equals the entered session time, so the session counts as unchanged in
  // every row.
  const suggestedTime = '01:00:00';
  // As the session time is asked for too, a first journey is sent only if it differs from the
  // starting values: "00:40" differs from "00:00", an entered "00:00" doesn't. The empty `sent`
  // rules out a retry, which would send the journey regardless.
  const { travelTime, inconvenienceTime } = reportToSend({
    booking,
    isSessionTime: true,
    isTravelTime: true,
    suggestedTime,
    initial: initialReport(booking, suggestedTime),
    entered,
    sent: {},
    userId: 201,
    inconvenienceFee: fee,
  });
  // The pay for inconvenient hours has to stay out together with the journey, so both are
  // compared.
  if (!sent) return expect([travelTime, inconvenienceTime]).toEqual([undefined, undefined]);
  expect(travelTime).toMatchObject(sent);
  // Hours are sent as a decimal number: "02:15" becomes 2.25. Where none were entered, the fee
  // keeps its own quantity of 1.
  expect(inconvenienceTime?.quantity).toBe(entered.inconvenientTime ? 2.25 : 1);
});

import { select } from 'redux-saga/effects';
import { firstRecord } from '@/core/sharedHelpers';
import { fetchOwn } from '../../kit';
import type { CombinedReport, TravelTimeReport } from '../forms';
import { BookingApi } from '../services';
import { sendOnce } from './reportingOnce';
import { reportSessionTime } from './reportingSession';

const { editTravelTime, getBookingById, saveInconvenienceTime, sendTravelTime } = BookingApi;

type Part = 'sessionTime' | 'travelTime' | 'inconvenienceTime';

/**
 * What the back-end has taken of reports whose other parts it hasn't, by user and booking. A part that
 * was sent and maybe not taken is empty.
 */
const unfinished = new Map<string, Partial<Record<Part, string>>>();

const journeyOf = async (bookingId: TravelTimeReport['entity_id']) =>
  firstRecord((await getBookingById(bookingId)).travel_time);

const hasTravelTime = async (report: TravelTimeReport) => {
  const kept = await journeyOf(report.entity_id);
  return (
    !!kept &&
    kept.traveled_by === report.traveled_by &&
    Number(kept.travel_time) === report.travel_time &&
    Number(kept.travel_distance ?? 0) === Number(report.travel_distance) &&
    (kept.comment ?? '') === report.comment
  );
};

/** A journey that may have arrived before the user changed it, in the same report, is changed there too. */
function* reportJourney(report: TravelTimeReport, isRepeated: boolean): Generator<any, void, any> {
  const id =
    report.id || (isRepeated ? (yield* fetchOwn(journeyOf, report.entity_id))?.id : undefined);
  yield* sendOnce(
    [['journey', report.entity_id], report],
    () => (id ? editTravelTime({ ...report, id }) : sendTravelTime(report)),
    () => hasTravelTime(report),
  );
}

/** Sends what the back-end doesn't have yet: a part sent again would be paid twice, or refused for good. */
export function* reportAll({
  booking,
  ...report
}: Partial<CombinedReport>): Generator<any, void, any> {
  const { sessionTime, travelTime, inconvenienceTime } = report;
  const userId = yield select(({ user }) => user.userDetails?.id);
  const key = `${userId} ${booking?.id ?? travelTime?.entity_id}`;
  const taken = unfinished.get(key) ?? {};
  unfinished.set(key, taken);

  function* send(part: Part, steps: Generator<any, unknown, any>) {
    const text = JSON.stringify(report[part]);
    if (taken[part] === text) return;
    taken[part] = '';
    yield* steps;
    taken[part] = text;
  }

  if (sessionTime) yield* send('sessionTime', reportSessionTime({ booking, ...sessionTime }));
  if (travelTime) {
    const { onFinishedTravelTime: _callback, ...journey } = travelTime;
    yield* send('travelTime', reportJourney(journey, 'travelTime' in taken));
  }
  if (inconvenienceTime)
    yield* send('inconvenienceTime', fetchOwn(saveInconvenienceTime, inconvenienceTime));
  unfinished.delete(key);
}

import { select } from 'redux-saga/effects';
import { Router } from '@/core/router';
import { firstRecord } from '@/core/sharedHelpers';
import { get } from '@/i18n';
import { put } from '../../kit';
import { showSuccess, warning } from '../../kit/endings';
import { fetchOwn } from '../../kit/fetchOwn';
import type { CombinedReport, TravelTimeReport } from '../forms';
import { BookingApi } from '../services';
import { reportSessionTime } from './reportingSession';
import { reportOn } from './reportingShown';
import { reportTravelTime } from './reportingTravel';

const { getBookingById, saveInconvenienceTime } = BookingApi;

const LATER = 1000;

type Part = 'sessionTime' | 'travelTime' | 'inconvenienceTime';

/** What the back-end has taken of reports whose other parts it hasn't, by user and booking. */
const unfinished = new Map<string, Partial<Record<Part, string>>>();

/** A journey that was taken before the user changed it, in the same report, is changed there too. */
function* reportJourney(report: TravelTimeReport, isTaken: boolean): Generator<any, void, any> {
  if (report.id || !isTaken) return yield* reportTravelTime(report);
  const { travel_time } = yield* fetchOwn(getBookingById, report.entity_id);
  yield* reportTravelTime({ ...report, id: firstRecord(travel_time)?.id ?? undefined });
}

/** Sends what the back-end doesn't have yet: a part sent again would be paid twice, or refused for good. */
function* reportAll({ booking, ...report }: CombinedReport): Generator<any, void, any> {
  const { sessionTime, travelTime, inconvenienceTime } = report;
  const userId = yield select(({ user }) => user.userDetails?.id);
  const key = `${userId} ${booking.id}`;
  const taken = unfinished.get(key) ?? {};
  unfinished.set(key, taken);

  function* send(part: Part, steps: Generator<any, unknown, any>) {
    const text = JSON.stringify(report[part]);
    if (taken[part] === text) return;
    yield* steps;
    taken[part] = text;
  }

  if (sessionTime) yield* send('sessionTime', reportSessionTime({ booking, ...sessionTime }));
  if (travelTime) {
    const { onFinishedTravelTime: _callback, ...journey } = travelTime;
    yield* send('travelTime', reportJourney(journey, !!taken.travelTime));
  }
  if (inconvenienceTime)
    yield* send('inconvenienceTime', fetchOwn(saveInconvenienceTime, inconvenienceTime));
  unfinished.delete(key);
}

export const combinedSagas = warning(
  {
    *'BOOKING_SAVE_SESSION_AND_TRAVEL_TIME.every'({ payload: report, cb }) {
      const { booking, sessionTime, travelTime } = report;
      const show = yield* reportOn(booking.id, reportAll(report));
      cb?.();
      yield put({ type: 'BOOKING_GET_BOOKING_HISTORY' });
      Router.close('sessionAndTravelTime');
      yield put({ type: 'BOOKING_GET_BOOKINGS_TO_REPORT' });
      show();
      const goOn = sessionTime?.onFinishedSessionTime ?? travelTime?.onFinishedTravelTime;
      if (goOn) goOn();
      else showSuccess('SUCCESS', { booking, wait: LATER });
    },
  },
  ({ payload: { booking } }, { message }) => ({
    booking,
    wait: 0,
    ...(message === 'translator_did_report_session_time' && {
      label: get('SESSION_TIME_DID_REPORTED'),
    }),
  }),
);

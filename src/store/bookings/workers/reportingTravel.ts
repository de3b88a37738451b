import { firstRecord } from '@/core/sharedHelpers';
import { Router } from '@/core/router';
import { put } from '../../kit';
import { showSuccess, warning } from '../../kit/endings';
import { fetchOwn } from '../../kit/fetchOwn';
import type { TravelReport, TravelTimeReport } from '../forms';
import { BookingApi } from '../services';
import { sendOnce } from './reportingOnce';
import { reportOn } from './reportingShown';

const { editTravelTime, getBookingById, saveInconvenienceTime, sendTravelTime } = BookingApi;

const LATER = 1000;

const hasTravelTime = async (report: TravelTimeReport) => {
  const kept = firstRecord((await getBookingById(report.entity_id)).travel_time);
  return (
    !!kept &&
    kept.traveled_by === report.traveled_by &&
    Number(kept.travel_time) === report.travel_time &&
    Number(kept.travel_distance ?? 0) === Number(report.travel_distance) &&
    (kept.comment ?? '') === report.comment
  );
};

export const reportTravelTime = (report: TravelTimeReport) => {
  const { id } = report;
  return sendOnce(
    () => (id ? editTravelTime({ ...report, id }) : sendTravelTime(report)),
    () => hasTravelTime(report),
  );
};

function* reportTravel({ travelTime, inconvenienceTime }: TravelReport): Generator<any, void, any> {
  yield* reportTravelTime(travelTime);
  if (inconvenienceTime) yield* fetchOwn(saveInconvenienceTime, inconvenienceTime);
}

/** Closes the form and what lies under it of the report, unless the user has left it meanwhile. */
const closing = (scenes: number) =>
  function* ({ payload: report }: { payload: TravelReport }): Generator<any, void, any> {
    const form = Router.currentScene();
    const show = yield* reportOn(report.travelTime.entity_id, reportTravel(report));
    yield put({ type: 'BOOKING_GET_BOOKING_HISTORY' });
    if (Router.currentScene() === form) for (let left = scenes; left; left -= 1) Router.pop();
    show();
    showSuccess('MODE_OF_TRANSPORT_SUCCESS', { wait: LATER });
  };

export const travelSagas = warning({
  // The form, and the choice of how one travelled.
  'BOOKING_SEND_TRAVEL_TIME.every': closing(2),
  'BOOKING_EDIT_TRAVEL_TIME.every': closing(1),
});

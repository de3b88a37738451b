/*
 * Saves what an interpreter reports after a session: the session time, the journey and a fee for
 * travel at inconvenient hours. Each part is described as a `Change` with the desired values, the
 * values the user started from and ways to fetch and send it; `saveReports` passes the parts to
 * `reconcile` in the order in which they depend on each other. The sagas run this inside
 * `saveAndRefresh`, close the forms once it has succeeded, reload the history lists and then show
 * the success message. Errors go to the wrappers around the sagas.
 */
import type { SceneKey } from '@/core/sceneKeys';
import { firstRecord, writtenText } from '@/core/serverValues';
import { get } from '@/i18n';
import type { CombinedReport, InconvenienceFee, TravelReport, TravelTimeReport } from '../forms';
import type { TravelTime } from '../records';
import { BookingApi } from '../services';
import {
  alertErrors,
  closeScenesOf,
  inParallel,
  LATER,
  reconcile,
  showSuccess,
  WRITE_ONLY,
  type Change,
} from '../../kit';
import { alertBookingErrors } from './alertBookingErrors';
import { saveAndRefresh } from './details';
import { historyLoadActions, reloadLists } from './reloadLists';
import { sessionReport } from './sessionTimes';

/**
 * Brings form values and server records into the same shape, so that they can be compared. A
 * missing distance and a distance of 0 both become 0, and a comment of spaces equals an empty one.
 */
const journeyOf = (report: Partial<TravelTime | TravelTimeReport>) => ({
  way: { mode: report.traveled_by, distance: Number(report.travel_distance ?? 0) },
  minutes: Number(report.travel_time ?? 0),
  comment: writtenText(report.comment).trim(),
});

type Journey = ReturnType<typeof journeyOf>;

/**
 * `shown` is the journey the user saw before editing. Without one, the base is 0 minutes and no
 * comment. The callback is taken out because the rest of the report is sent to the server.
 */
const journeyReport = (
  { onFinishedTravelTime: _callback, ...report }: NonNullable<CombinedReport['travelTime']>,
  shown?: TravelTime | null,
): Change<Journey> => {
  const { entity_id: bookingId } = report;
  return {
    key: ['journey', bookingId],
    desired: journeyOf(report),
    base: journeyOf(shown ?? {}),
    async fetchCurrent() {
      const record = firstRecord((await BookingApi.getBookingById(bookingId)).travel_time);
      // Keep the whole record next to the compared values, because `send` needs its `id` to edit
      // it.
      return record && { ...journeyOf(record), record };
    },
    send({ way, minutes, comment }, record?: TravelTime) {
      const journey = {
        ...report,
        traveled_by: way.mode!,
        travel_distance: way.distance,
        travel_time: minutes,
        comment,
      };
      // The server accepts one journey for each booking. If there is one, also from another device,
      // edit it.
      const { id } = record ?? report;
      return id
        ? BookingApi.editTravelTime({ ...journey, id })
        : BookingApi.sendTravelTime(journey);
    },
  };
};

const feeReport = (fee: InconvenienceFee): Change<{ hours: number | null }> => ({
  key: ['fee', fee.bookingId],
  desired: { hours: fee.quantity },
  base: { hours: null },
  // On a retry, always send the fee again: the app can't check whether it was saved, because the
  // server's list also contains proposed fees.
  fetchCurrent: async () => ({ hours: WRITE_ONLY }),
  send: () => BookingApi.saveInconvenienceTime(fee),
  // The fee is for the journey: don't send it if the journey wasn't saved.
  needsPrevious: true,
});

/**
 * Keep this order: the fee relies on the journey directly before it. Parts missing from the report
 * are passed as undefined. `booking` must be given whenever `sessionTime` is.
 */
const saveReports = ({
  booking,
  sessionTime,
  travelTime,
  inconvenienceTime,
}: Partial<CombinedReport>) =>
  reconcile(
    sessionTime && sessionReport(booking!, sessionTime),
    travelTime && journeyReport(travelTime, firstRecord(booking?.travel_time)),
    inconvenienceTime && feeReport(inconvenienceTime),
  );

/**
 * The scenes to close differ between a new and an edited journey, so they are bound here and the
 * saga itself is shared.
 */
const saveJourney = (...scenes: SceneKey[]) =>
  function* ({ payload: report }: { payload: TravelReport }) {
    const { entity_id: id } = report.travelTime;
    yield* saveAndRefresh(id, saveReports(report), () => closeScenesOf({ id }, ...scenes));
    yield* reloadLists(historyLoadActions);
    showSuccess('MODE_OF_TRANSPORT_SUCCESS', { bookingIds: [Number(id)], wait: LATER });
  };

const travelSagas = alertErrors(
  {
    BOOKING_SEND_TRAVEL_TIME: inParallel(saveJourney('travelTimeForm', 'travelTime')),
    BOOKING_EDIT_TRAVEL_TIME: inParallel(saveJourney('travelTimeForm')),
  },
  ({ payload: { travelTime } }) => ({ bookingIds: [Number(travelTime.entity_id)] }),
);

const combinedSagas = alertBookingErrors(
  {
    BOOKING_SAVE_SESSION_AND_TRAVEL_TIME: inParallel(function* ({ payload: report, cb }) {
      const { booking, sessionTime, travelTime } = report;
      yield* saveAndRefresh(booking.id, saveReports(report), () => {
        cb?.();
        closeScenesOf(booking, 'sessionAndTravelTime');
      });
      yield* reloadLists(historyLoadActions);
      // A form that brings its own callback takes over the ending, and the general success message
      // is left out. If both parts have one, only the callback of the session time runs.
      const onFinish = sessionTime?.onFinishedSessionTime ?? travelTime?.onFinishedTravelTime;
      if (onFinish) onFinish();
      else showSuccess('SUCCESS', { bookingIds: [booking.id], wait: LATER });
    }),
  },
  (_report, { message }) => ({
    wait: 0,
    ...(message === 'translator_did_report_session_time' && {
      label: get('SESSION_TIME_DID_REPORTED'),
    }),
  }),
);

export const travelReportSagas = [...travelSagas, ...combinedSagas];

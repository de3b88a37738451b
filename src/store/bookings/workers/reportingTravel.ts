import { Router } from '@/core/router';
import { LATER, put, showSuccess, warning } from '../../kit';
import type { TravelReport } from '../forms';
import { reportAll } from './reportingParts';
import { reportOn } from './reportingShown';

/** Closes the form and what lies under it of the report, unless the user has left it meanwhile. */
const closing = (scenes: number) =>
  function* ({ payload: report }: { payload: TravelReport }): Generator<any, void, any> {
    const form = Router.currentScene();
    const show = yield* reportOn(report.travelTime.entity_id, reportAll(report));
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

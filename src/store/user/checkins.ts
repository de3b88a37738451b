import { call } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { get } from '@/i18n';
import { currentPosition, type Position } from '@/platform/location';
import {
  alertErrors,
  authorised,
  fetchWithSpinner,
  ignoreErrors,
  parsed,
  put,
  reconcile,
  recordsIn,
  requireData,
  sendOrVerify,
  showSuccess,
  withSpinner,
  type Saga,
} from '../kit';
import { storedAccount } from '../session/profiles';
import type { Id } from './records';
import type { UserState } from './slice';

const interpreterId = async () => (await storedAccount()).translator_data.id as number;

const ownCheckins = async () => `${ApiEndpoints.checkins}/${pathSegment(await interpreterId())}`;

type Checkin = { id: number; [field: string]: any };

/** A check-in proves that the interpreter was at the place of a booking. */
export const checkinRequests = {
  currentCoordinates: () =>
    currentPosition({ highAccuracy: true, timeout: 15_000, maximumAge: 10_000 }),

  /** `coordinates` is "latitude,longitude". */
  saveCoordinates: parsed(async (checkin: { booking_id: Id; coordinates: string }) =>
    authorised.post(
      ApiEndpoints.saveCoordinates(checkin.booking_id, await interpreterId()),
      checkin,
    ),
  ),

  previousCheckins: parsed(async () =>
    recordsIn<Checkin>(requireData(await authorised.get(await ownCheckins())).locations ?? []),
  ),

  deleteCheckin: parsed(async ({ location_id }: { location_id: Id }) =>
    authorised.delete(`${await ownCheckins()}/${pathSegment(location_id)}`),
  ),
};

/**
 * Returns the device's position. Replaces the system's error messages, which are for developers.
 */
function* findPosition(): Saga<Position> {
  try {
    return yield call(checkinRequests.currentCoordinates);
  } catch (cause) {
    throw new Error(get('POSITION_NOT_FOUND'), { cause });
  }
}

/** The largest difference between two positions at the same place, in degrees: about 200 metres. */
const SAME_PLACE_DEGREES = 0.002;

/** Whether two positions are at the same place. GPS never measures exactly the same one twice. */
const isSamePlace = (one: string, other: string) => {
  const numbers = other.split(',').map(Number);
  return one
    .split(',')
    .every((number, index) => Math.abs(Number(number) - numbers[index]) < SAME_PLACE_DEGREES);
};

function* saveCheckin(booking_id: Id) {
  const { coords } = yield* findPosition();
  const coordinates = `${coords.latitude},${coords.longitude}`;
  yield* reconcile({
    key: ['check-in', booking_id],
    desired: { coordinates },
    fetchExisting: checkinRequests.previousCheckins,
    async fetchCurrent(_desired, _seen, isNew) {
      // After a lost response, look for the check-in among those saved since the first attempt.
      const newCheckins = (await checkinRequests.previousCheckins()).filter(isNew);
      const isSaved = newCheckins.some(
        (checkin) =>
          checkin.booking_id === booking_id && isSamePlace(checkin.coordinates, coordinates),
      );
      return isSaved && { coordinates };
    },
    send: () => checkinRequests.saveCoordinates({ booking_id, coordinates }),
  });
}

declare module '@/core/appStore' {
  interface ActionFields {
    USER_GET_AND_SAVE_CURRENT_COORDINATES: { payload: { booking_id: Id; manualSave?: boolean } };
    USER_SET_PREVIOUS_CHECKINS: { payload: UserState['previousCheckins'] };
    USER_DELETE_CHECKIN: { payload: { location_id: Id } };
  }
}

export const checkinSagas = [
  ...ignoreErrors({
    *USER_GET_PREVIOUS_CHECKINS() {
      const payload = yield* fetchWithSpinner(
        'USER_SET_IS_FETCHING',
        checkinRequests.previousCheckins,
      );
      yield put({ type: 'USER_SET_PREVIOUS_CHECKINS', payload });
    },
  }),
  ...alertErrors({
    *USER_GET_AND_SAVE_CURRENT_COORDINATES({ payload: { booking_id, manualSave } }) {
      try {
        yield* withSpinner('USER_SET_LOADING', saveCheckin(booking_id));
      } catch (failure) {
        // The user doesn't know about automatic check-ins, so show no error.
        if (manualSave) throw failure;
        return;
      }
      if (manualSave) showSuccess();
    },

    *USER_DELETE_CHECKIN({ payload: checkin }) {
      const steps = sendOrVerify<unknown>(
        () => checkinRequests.deleteCheckin(checkin),
        async () =>
          (await checkinRequests.previousCheckins()).every(({ id }) => id !== checkin.location_id),
      );
      yield* withSpinner('USER_SET_LOADING', steps);
      // Remove the check-in from the list at once, because the reload may fail.
      const { previousCheckins } = AppStore.getState().user;
      const payload = previousCheckins.filter(({ id }) => id !== checkin.location_id);
      yield put({ type: 'USER_SET_PREVIOUS_CHECKINS', payload });
      yield put({ type: 'USER_GET_PREVIOUS_CHECKINS' });
      showSuccess();
    },
  }),
];

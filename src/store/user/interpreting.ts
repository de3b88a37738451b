import { AppStore } from '@/core/appStore';
import { call } from '@redux-saga/core/effects';
import { dayjs } from '@/core/dates';
import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { get } from '@/i18n';
import { currentPosition, type Position } from '@/platform/location';
import { FeedbackService } from '../feedbacks';
import {
  authorised,
  withSpinner,
  fetchForAccount,
  requireRecord,
  fetchWithSpinner,
  parsed,
  put,
  ignoreErrors,
  recordsIn,
  reconcile,
  sendOrVerify,
  showSuccess,
  alertErrors,
  type Saga,
} from '../kit';
import { reloadUser, showSaved } from '../session/account';
import { profiles, storedAccount } from '../session/profiles';
import type { UserState } from './slice';
import type { Id, Statistics } from './records';

/** The interpreter's availability, employment and statistics. */
export const interpreting = {
  /** `query` is a text like "date_range=due,2024-01-01,2024-02-01". */
  statistics: parsed(async (query?: string): Promise<Statistics> => {
    const { data } = await authorised.get(ApiEndpoints.statistics + (query ? `?${query}` : ''));
    return requireRecord(data);
  }),

  getAvailabilityMaxHours: parsed(
    async (): Promise<number> =>
      (await authorised.get(ApiEndpoints.maxAvailableHours)).data.maximum_available_hours,
  ),
  updateTranslatorAvailability: parsed((availability: Record<string, unknown>) =>
    authorised.put(ApiEndpoints.translatorsAvailability, availability),
  ),
  getUserEmploymentStatus: (interpreterId: Id): Promise<{ is_employed_translator: boolean }> =>
    authorised.get(ApiEndpoints.employmentStatus(interpreterId)),
};

type Employment = Pick<UserState, 'userDetails' | 'userEmploymentStatus'>;

/** Whether the agency employs the interpreter. Uses the profile until the status has loaded. */
export const isEmployed = ({ userDetails, userEmploymentStatus }: Employment): boolean =>
  !!(userEmploymentStatus ?? userDetails?.translator_data?.is_employee);

/** The mean rating, rounded to one decimal, or 0 without ratings. */
export const meanRating = (feedback: { rating: number }[] = []) => {
  const sum = feedback.reduce((total, { rating }) => total + rating, 0);
  return feedback.length ? Math.round((sum * 10) / feedback.length) / 10 : 0;
};

const statisticsSagas = ignoreErrors({
  *USER_GET_USER_EMPLOYEMENT_STATUS({ id }) {
    const status = yield* fetchForAccount(interpreting.getUserEmploymentStatus, id);
    if (status)
      yield put({
        type: 'USER_SET_USER_EMPLOYEMENT_STATUS',
        payload: status.is_employed_translator,
      });
  },

  *USER_GET_STATISTICS({ payload: query }) {
    const payload = yield* fetchWithSpinner('USER_SET_LOADING', interpreting.statistics, query);
    yield put({ type: 'USER_SET_STATISTICS', payload });
  },

  *GET_FEEDBACKS() {
    const { feedback } = yield* fetchForAccount(FeedbackService.allFeedbacks);
    yield put({ type: 'SET_RATINGS', payload: meanRating(feedback) });
  },
});

const MINUTE = 60_000;

/** When the availability ends, in the agency's local time. Null if it has no limit. */
const endOf = ({ available, available_for_hours: length }: Record<string, unknown>) => {
  if (!available || !length) return null;
  const [hours, minutes = 0] = String(length).split(':').map(Number);
  const end = new Date(Date.now() + (60 * hours + minutes) * MINUTE);
  return dayjs(end).format('YYYY-MM-DD HH:mm:ss');
};

const availabilitySagas = alertErrors({
  *USER_SET_AVAILABILITY({ payload: { availability, onFinished } }) {
    const available = !!availability.available;
    const available_until = endOf(availability);
    const isSaved = async () => {
      const { translator_data: current } = (await profiles.user()).user;
      if (!available || !current?.available) return available === !!current?.available;
      // Compare the end: availability that was set on another device ends at another time.
      return Math.abs(dayjs(current.available_until ?? null).diff(available_until)) < 2 * MINUTE;
    };
    yield* withSpinner('USER_SET_LOADING', function* () {
      try {
        // The last argument makes a rejection count as a failure, even if the interpreter is
        // already available until the same time.
        yield* sendOrVerify<unknown>(
          () => interpreting.updateTranslatorAvailability(availability),
          isSaved,
          ['availability', availability],
        );
      } catch (failure) {
        // Show the server's status: the interpreter must know whether they can get calls.
        yield* reloadUser();
        throw failure;
      }
      yield* showSaved(({ translator_data: data }) => ({
        translator_data: data && { ...data, available, available_until },
      }));
    });
    onFinished?.();
    yield put({ type: 'USER_GET_USER_DETAILS' });
    // Reload the offers: only available interpreters get immediate bookings.
    yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
  },
});

const interpreterId = async () => (await storedAccount()).translator_data.id as number;

const ownCheckins = async () => `${ApiEndpoints.checkins}/${pathSegment(await interpreterId())}`;

type Checkin = { id: number; [field: string]: any };

/** Records that the interpreter was at the place of a booking. */
export const checkins = {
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
    recordsIn<Checkin>((await authorised.get(await ownCheckins())).data?.locations),
  ),

  deleteCheckin: parsed(async ({ location_id }: { location_id: Id }) =>
    authorised.delete(`${await ownCheckins()}/${pathSegment(location_id)}`),
  ),
};

/** Finds the device's position. Replaces the device's error messages, which are for developers. */
function* findPosition(): Saga<Position> {
  try {
    return yield call(checkins.currentCoordinates);
  } catch (cause) {
    throw new Error(get('POSITION_NOT_FOUND'), { cause });
  }
}

const checkinSagas = [
  ...ignoreErrors({
    *USER_GET_PREVIOUS_CHECKINS() {
      const payload = yield* fetchWithSpinner('USER_SET_IS_FETCHING', checkins.previousCheckins);
      yield put({ type: 'USER_SET_PREVIOUS_CHECKINS', payload });
    },
  }),
  ...alertErrors({
    *USER_GET_AND_SAVE_CURRENT_COORDINATES({ payload: { booking_id, manualSave } }) {
      try {
        yield* withSpinner('USER_SET_LOADING', function* () {
          const { coords } = yield* findPosition();
          const coordinates = `${coords.latitude},${coords.longitude}`;
          yield* reconcile({
            key: ['check-in', booking_id, coordinates],
            desired: { coordinates },
            fetchExisting: checkins.previousCheckins,
            async fetchCurrent(_desired, _known, isNew) {
              const all = await checkins.previousCheckins();
              const isSaved = all.some(
                (each) =>
                  isNew(each) && each.booking_id === booking_id && each.coordinates === coordinates,
              );
              return isSaved && { coordinates };
            },
            send: () => checkins.saveCoordinates({ booking_id, coordinates }),
          });
        });
      } catch (failure) {
        // Show no error for automatic check-ins: the user doesn't know about them.
        if (manualSave) throw failure;
        return;
      }
      if (manualSave) showSuccess();
    },

    *USER_DELETE_CHECKIN({ payload: checkin }) {
      const steps = sendOrVerify<unknown>(
        () => checkins.deleteCheckin(checkin),
        async () =>
          (await checkins.previousCheckins()).every(({ id }) => id !== checkin.location_id),
      );
      yield* withSpinner('USER_SET_LOADING', steps);
      // Remove the check-in from the list: the reload may fail.
      const { previousCheckins } = AppStore.getState().user;
      const payload = previousCheckins.filter(({ id }) => id !== checkin.location_id);
      yield put({ type: 'USER_SET_PREVIOUS_CHECKINS', payload });
      yield put({ type: 'USER_GET_PREVIOUS_CHECKINS' });
      showSuccess();
    },
  }),
];

export const interpretingSagas = [...statisticsSagas, ...availabilitySagas, ...checkinSagas];

import { call, select } from '@redux-saga/core/effects';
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
} from '../kit';
import { reloadUser, showSaved } from '../session/account';
import { profiles, storedAccount } from '../session/profiles';
import type { UserState } from './slice';
import type { Id, Statistics } from './records';

/** How somebody works: when they are available, how they are doing. */
export const interpreting = {
  /** The query is a ready text such as "date_range=due,2024-01-01,2024-02-01". */
  statistics: parsed(async (query?: string): Promise<Statistics> => {
    const { data } = await authorised.get(ApiEndpoints.statistics + (query ? `?${query}` : ''));
    return requireRecord(data.data);
  }),

  getAvailabilityMaxHours: parsed(
    async (): Promise<number> =>
      (await authorised.get(ApiEndpoints.maxAvailableHours)).data.data.maximum_available_hours,
  ),
  updateTranslatorAvailability: parsed(
    async (availability: Record<string, unknown>) =>
      (await authorised.put(ApiEndpoints.translatorsAvailability, availability)).data,
  ),
  getUserEmploymentStatus: async (
    interpreterId: Id,
  ): Promise<{ is_employed_translator: boolean }> =>
    (await authorised.get(ApiEndpoints.employmentStatus(interpreterId))).data,
};

type Employment = Pick<UserState, 'userDetails' | 'userEmploymentStatus'>;

/** Whether the agency employs the interpreter. While it is being asked, and where it can't be, the profile tells. */
export const isEmployed = ({ userDetails, userEmploymentStatus }: Employment): boolean =>
  !!(userEmploymentStatus ?? userDetails?.translator_data?.is_employee);

/** The mean to one decimal, halves upwards; 0 for someone whom nobody has rated. */
export const meanRating = (feedback: { rating: number }[] = []) => {
  const sum = feedback.reduce((total, { rating }) => total + rating, 0);
  return feedback.length ? Math.round((sum * 10) / feedback.length) / 10 : 0;
};

const figureWorkers = ignoreErrors({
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

/** When it ends by the agency's clock, as far as that is said. */
const endOf = ({ available, available_for_hours: length }: Record<string, unknown>) => {
  if (!available || !length) return null;
  const [hours, minutes = 0] = String(length).split(':').map(Number);
  const end = new Date(Date.now() + (60 * hours + minutes) * MINUTE);
  return dayjs(end).format('YYYY-MM-DD HH:mm:ss');
};

const availabilityWorkers = alertErrors({
  *USER_SET_AVAILABILITY({ payload: { availability, onFinished } }) {
    const available = !!availability.available;
    const available_until = endOf(availability);
    const isStored = async () => {
      const { translator_data: held } = (await profiles.user()).user;
      if (!available || !held?.available) return available === !!held?.available;
      // One that another phone has begun ends at another time.
      return Math.abs(dayjs(held.available_until ?? null).diff(available_until)) < 2 * MINUTE;
    };
    const change = function* () {
      try {
        // Not once: the same wish an hour later is for an hour more.
        yield* sendOrVerify<unknown>(
          () => interpreting.updateTranslatorAvailability(availability),
          isStored,
          ['availability', availability],
        );
      } catch (failure) {
        // The switch says what the back-end does, or calls come to somebody who is away.
        yield* reloadUser();
        throw failure;
      }
      yield* showSaved(({ translator_data: data }) => ({
        translator_data: data && { ...data, available, available_until },
      }));
    };
    yield* withSpinner('USER_SET_LOADING', change());
    onFinished?.();
    yield put({ type: 'USER_GET_USER_DETAILS' });
    // Immediate ones are offered only to who is available.
    yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
  },
});

const interpreterId = async () => (await storedAccount()).translator_data.id as number;

const ownCheckins = async () => `${ApiEndpoints.checkins}/${pathSegment(await interpreterId())}`;

type Checkin = { id: number; [field: string]: any };

/** Where an interpreter was at a booking. */
export const checkins = {
  currentCoordinates: () =>
    currentPosition({ highAccuracy: true, timeout: 15_000, maximumAge: 10_000 }),

  /** `coordinates` is the latitude, a comma and the longitude. */
  saveCoordinates: parsed(async (checkin: { booking_id: Id; coordinates: string }) =>
    authorised.post(
      ApiEndpoints.saveCoordinates(checkin.booking_id, await interpreterId()),
      checkin,
    ),
  ),

  previousCheckins: parsed(async () =>
    recordsIn<Checkin>((await authorised.get(await ownCheckins())).data.data?.locations),
  ),

  deleteCheckin: parsed(async ({ location_id }: { location_id: Id }) =>
    authorised.delete(`${await ownCheckins()}/${pathSegment(location_id)}`),
  ),
};

/** What devices say about a position that they don't give is for developers. */
function* findPosition(): Generator<any, Position, any> {
  try {
    return yield call(checkins.currentCoordinates);
  } catch (cause) {
    throw new Error(get('POSITION_NOT_FOUND'), { cause });
  }
}

const checkinWorkers = [
  ...ignoreErrors({
    *USER_GET_PREVIOUS_CHECKINS() {
      const payload = yield* fetchWithSpinner('USER_SET_IS_FETCHING', checkins.previousCheckins);
      yield put({ type: 'USER_SET_PREVIOUS_CHECKINS', payload });
    },
  }),
  ...alertErrors({
    *USER_GET_AND_SAVE_CURRENT_COORDINATES({ payload: { booking_id, manualSave } }) {
      const checkIn = function* () {
        const { coords } = yield* findPosition();
        const coordinates = `${coords.latitude},${coords.longitude}`;
        yield* reconcile({
          // From elsewhere it is another one.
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
      };
      try {
        yield* withSpinner('USER_SET_LOADING', checkIn());
      } catch (failure) {
        // Nobody waits for the one that the app makes by itself.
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
      // It is gone, whether the list comes again or not.
      const { previousCheckins } = yield select(({ user }) => user);
      const payload = previousCheckins.filter(({ id }: { id: Id }) => id !== checkin.location_id);
      yield put({ type: 'USER_SET_PREVIOUS_CHECKINS', payload });
      yield put({ type: 'USER_GET_PREVIOUS_CHECKINS' });
      showSuccess();
    },
  }),
];

export const interpretingWorkers = [...figureWorkers, ...availabilityWorkers, ...checkinWorkers];

import { dayjs } from '@/core/dates';
import { ApiEndpoints } from '@/core/http/endpoints';
import { alertErrors, authorised, parsed, put, sendOrVerify, withSpinner } from '../kit';
import { showSaved } from '../session/account';
import { profiles } from '../session/profiles';

type Availability = Record<string, unknown>;

export const availabilityRequests = {
  getAvailabilityMaxHours: parsed(
    async (): Promise<number> =>
      (await authorised.get(ApiEndpoints.maxAvailableHours)).data.maximum_available_hours,
  ),
  updateTranslatorAvailability: parsed((availability: Availability) =>
    authorised.put(ApiEndpoints.translatorsAvailability, availability),
  ),
};

const MINUTE_MS = 60_000;

/**
 * When the availability ends, in the agency's local time. Null if the interpreter isn't available,
 * or is available without a limit.
 */
const endOf = ({ available, available_for_hours: duration }: Availability) => {
  if (!available || !duration) return null;
  const [hours, minutes = 0] = String(duration).split(':').map(Number);
  const end = new Date(Date.now() + (60 * hours + minutes) * MINUTE_MS);
  return dayjs(end).format('YYYY-MM-DD HH:mm:ss');
};

const isStored = async (available: boolean, availableUntil: string | null) => {
  const stored = (await profiles.user()).user.translator_data;
  if (!available || !stored?.available) return available === !!stored?.available;
  // Compare the end of the availability as well: another device may have set a different one.
  const difference = dayjs(stored.available_until ?? null).diff(availableUntil);
  return Math.abs(difference) < 2 * MINUTE_MS;
};

function* saveAvailability(availability: Availability) {
  const available = !!availability.available;
  const available_until = endOf(availability);
  try {
    yield* sendOrVerify<unknown>(
      () => availabilityRequests.updateTranslatorAvailability(availability),
      () => isStored(available, available_until),
      ['availability', availability],
    );
  } catch (failure) {
    // Reload the stored availability after a failure: the interpreter must know whether they can
    // get calls.
    yield put({ type: 'USER_GET_USER_DETAILS' });
    throw failure;
  }
  yield* showSaved(({ translator_data }) => ({
    translator_data: translator_data && { ...translator_data, available, available_until },
  }));
}

declare module '@/core/appStore' {
  interface ActionFields {
    USER_SET_AVAILABILITY: { payload: { availability: Availability; onFinished?: () => void } };
  }
}

export const availabilitySagas = alertErrors({
  *USER_SET_AVAILABILITY({ payload: { availability, onFinished } }) {
    yield* withSpinner('USER_SET_LOADING', saveAvailability(availability));
    onFinished?.();
    yield put({ type: 'USER_GET_USER_DETAILS' });
    // Reload the offers: only available interpreters get immediate bookings.
    yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
  },
});

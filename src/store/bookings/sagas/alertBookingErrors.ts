import { alertErrors, type FailureMessage, type Sagas } from '../../kit';

type About = { payload: { id: number; booking?: { id: number } } };

/**
 * Like `alertErrors`, for actions whose payload is a booking, or has it in the field `booking`. The
 * message names this booking: the user may have opened another one meanwhile.
 */
export const alertBookingErrors = <Key extends keyof Sagas>(
  table: Pick<Sagas, Key>,
  describe?: (
    ...failed: Parameters<NonNullable<Parameters<typeof alertErrors<Key>>[1]>>
  ) => FailureMessage,
) =>
  alertErrors(table, (action, failure) => {
    const { payload } = action as unknown as About;
    const { id } = payload.booking ?? payload;
    return { bookingIds: [id], ...describe?.(action, failure) };
  });

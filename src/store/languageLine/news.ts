import { buffers, eventChannel, type EventChannel } from 'redux-saga';
import { call } from 'redux-saga/effects';
import { cancelledStatuses } from '@/core/constants';
import { EventBus } from '@/core/eventBus';
import { onReturn } from '@/platform/returns';
import type { Booking } from '../bookings/records';
import { BookingApi } from '../bookings/services';
import { take } from '../kit';
import { settled } from '../kit/settled';

type Interpreter = Booking['assigned_translator'];

const read = settled(BookingApi.getBookingById);

/** Nothing when it can't be read: the wait goes on, and looks again at its end. */
const look = async (id: Booking['id']) => {
  const found = await read(id);
  return found.ok ? found.answer : undefined;
};

/** Hands events on until one of them brings a result. */
export function* listen<Event extends object, Result>(
  open: (emit: (event: Event) => void) => () => void,
  onEvent: (event: Event) => Generator<any, Result, any>,
): Generator<any, Result, any> {
  const events: EventChannel<Event> = eventChannel(open, buffers.expanding());
  try {
    for (;;) {
      const result = yield* onEvent(yield take(events));
      if (result) return result;
    }
  } finally {
    events.close();
  }
}

/** One of the agency's own interpreters takes the booking. */
export const acceptance = ({ id }: Booking) =>
  listen<{ booking?: Booking }, Interpreter | false>(
    (emit) => {
      const hear = (event: object) => emit(event ?? {});
      EventBus.on('notify-channel:BOOKINGS_ACCEPTED', hear);
      const stopLooking = onReturn(() => emit({}));
      return () => {
        stopLooking();
        EventBus.removeListener('notify-channel:BOOKINGS_ACCEPTED', hear);
      };
    },
    function* ({ booking: told }) {
      // Without a booking, somebody may have accepted unheard.
      const booking: Partial<Booking> | undefined = told ?? (yield call(look, id));
      const interpreter = booking?.id === id && booking.assigned_translator;
      return interpreter && interpreter.accepted_via !== 'language-partner' && interpreter;
    },
  );

/** Somebody cancels the order. Who does so here is told of it already. */
export function* cancellation({ id }: Booking): Generator<any, 'here' | 'elsewhere', any> {
  let place: 'here' | 'elsewhere' = 'elsewhere';
  for (;;) {
    const { type, payload } = yield take(['BOOKING_CANCEL_BOOKING', 'UPDATE_CALENDER_EVENTS']);
    if (payload?.id !== id) continue;
    if (type === 'BOOKING_CANCEL_BOOKING') {
      place = 'here';
      continue;
    }
    const booking: Booking | undefined = yield call(look, id);
    if (booking && cancelledStatuses.includes(booking.status_id)) return place;
  }
}

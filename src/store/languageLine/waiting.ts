import { buffers, eventChannel, type EventChannel } from 'redux-saga';
import { call, race } from 'redux-saga/effects';
import type { Action } from '@/core/appStore';
import { cancelledStatuses } from '@/core/constants';
import { EventBus } from '@/core/eventBus';
import { onReturn } from '@/platform/returns';
import { startTimer } from '@/platform/timer';
import type { Booking } from '../bookings/records';
import { BookingApi } from '../bookings/services';
import { put, take } from '../kit';
import { settled } from '../kit/settled';
import { actions } from './actions';
import { closing, line, show, untilPast } from './overlay';
import { STEPS } from './state';

const SECOND = 1000;
const WAIT = 180 * SECOND;

const { FINDING_INTERPRETER, INITIATE_LL_CALL, INTERNAL_INTERPRETER } = STEPS;

const read = settled(BookingApi.getBookingById);

/** Nothing when it can't be read: the wait goes on, and looks again at its end. */
const look = async (id: Booking['id']) => {
  const found = await read(id);
  return found.ok ? found.answer : undefined;
};

type Interpreter = Booking['assigned_translator'];

/** Hands events on until one of them brings a result. */
function* listen<Event extends object, Result>(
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

/** Counts the time down, also in the background, and shows it when the overlay has room for it. */
function countDown(booking: Booking) {
  let left = WAIT;
  return listen(
    (emit) => startTimer(SECOND, () => emit({})),
    function* () {
      const isOver = left < 0;
      left -= SECOND;
      const { isOpenModal, bookingInfo } = line();
      if (bookingInfo?.id === booking.id) yield put(actions.updateWaitingTime(left));
      else if (!isOpenModal) {
        yield put(actions.setMinimized(true));
        yield* show(booking, FINDING_INTERPRETER, left);
      }
      return isOver;
    },
  );
}

/** One of the agency's own interpreters takes the booking. */
const acceptance = ({ id }: Booking) =>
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

/** Somebody cancels the order: on this phone, or elsewhere. */
function* cancellation({ id }: Booking): Generator<any, true, any> {
  for (;;) {
    const { payload } = yield take('UPDATE_CALENDER_EVENTS');
    if (payload?.id !== id) continue;
    const booking: Booking | undefined = yield call(look, id);
    if (booking && cancelledStatuses.includes(booking.status_id)) return true;
  }
}

/** Not in place of a call, or of an interpreter whom the customer has not seen yet. */
export function* showInterpreter(booking: Booking) {
  yield* untilPast(INITIATE_LL_CALL, INTERNAL_INTERPRETER);
  yield* show(booking, INTERNAL_INTERPRETER);
}

/** Each order waits for itself, whichever of them is to be seen. */
export function* waitForInterpreter({
  payload,
}: Action<'LANGUAGE_LINE_START_WAITING_INTERPRETER'>): Generator<any, void, any> {
  const { waitingTime, bookingInfo, step } = line();
  const booking = payload ?? bookingInfo;
  // The one in the overlay may be waited for already.
  if (!booking || (!payload && waitingTime !== null)) return;
  if (step !== INITIATE_LL_CALL && step !== INTERNAL_INTERPRETER)
    yield* show(booking, FINDING_INTERPRETER, WAIT);
  const { interpreter, isOver, isCancelled } = yield race({
    interpreter: call(acceptance, booking),
    isOver: call(countDown, booking),
    isCancelled: call(cancellation, booking),
    isClosed: call(closing, booking.id),
  });
  if (interpreter) yield* showInterpreter({ ...booking, assigned_translator: interpreter });
  if (isOver || isCancelled) yield put(actions.lockBookingToLanguageLine(booking));
}

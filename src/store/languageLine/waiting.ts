import { buffers, eventChannel, type EventChannel } from 'redux-saga';
import { call, race, select } from 'redux-saga/effects';
import { EventBus } from '@/core/eventBus';
import { startTimer } from '@/platform/timer';
import type { Booking } from '../bookings/records';
import { actions } from './actions';
import { STEPS } from './state';
import { put, take } from '../kit';

const SECOND = 1000;
const WAIT = 180 * SECOND;

function* listen<Event extends object>(
  open: (emit: (event: Event) => void) => () => void,
  onEvent: (event: Event) => Generator<any, boolean, any>,
): Generator<any, void, any> {
  const events: EventChannel<Event> = eventChannel(open, buffers.expanding());
  try {
    while (!(yield* onEvent(yield take(events))));
  } finally {
    events.close();
  }
}

/** Counts the time down for the overlay, also in the background, and ends the wait after it. */
const countDown = () =>
  listen(
    (emit) => startTimer(SECOND, () => emit({})),
    function* () {
      const { waitingTime } = yield select(({ languageLine }) => languageLine);
      yield put(actions.updateWaitingTime(waitingTime - SECOND));
      if (waitingTime < 0) yield put(actions.endWaitingInterpreter());
      return false;
    },
  );

/** Ends when one of the agency's own interpreters takes the booking. */
const acceptance = (held: Booking) =>
  listen<{ booking?: Booking }>(
    (emit) => {
      const hear = (event: object) => emit(event ?? {});
      EventBus.on('notify-channel:BOOKINGS_ACCEPTED', hear);
      return () => EventBus.removeListener('notify-channel:BOOKINGS_ACCEPTED', hear);
    },
    function* ({ booking }) {
      const interpreter = booking?.id === held.id && booking.assigned_translator;
      if (!interpreter || interpreter.accepted_via === 'language-partner') return false;
      yield* showInterpreter({ ...held, assigned_translator: interpreter });
      return true;
    },
  );

export function* showInterpreter(booking: Booking) {
  yield put(actions.setBookingInfo(booking));
  yield put(actions.setStep(STEPS.INTERNAL_INTERPRETER));
  yield put(actions.updateWaitingTime(null));
}

export function* waitForInterpreter() {
  const { waitingTime, bookingInfo } = yield select(({ languageLine }) => languageLine);
  if (waitingTime !== null) return;
  yield put(actions.updateWaitingTime(WAIT));
  yield race([
    call(acceptance, bookingInfo),
    call(countDown),
    take(['LANGUAGE_LINE_END_WAITING_INTERPRETER', 'LANGUAGE_LINE_RESET_STATES']),
  ]);
}

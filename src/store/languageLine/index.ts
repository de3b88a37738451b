import { call } from '@redux-saga/core/effects';
import type { OrderRequest } from '../bookings/forms';
import { createImmediateBooking, finishImmediateOrder } from '../bookings/sagas/duplicateOrders';
import { createBooking } from '../bookings/sagas/orderRequests';
import { uploadMessageFiles } from '../bookings/services/uploads';
import {
  alertErrors,
  defineModule,
  ignoreErrors,
  inParallel,
  put,
  resetState,
  set,
  surviveSignOut,
  type Reducers,
  type Saga,
} from '../kit';
import { languageLineState, runWhileOpen, showOrder } from './overlay';
import { callPartner } from './partnerCall';
import { actions, state, STEPS, type LanguageLineState } from './state';
import { waitForInterpreter } from './waiting';

export { STEPS } from './state';

const reducers: Reducers<LanguageLineState> = {
  LANGUAGE_LINE_SET_OPEN: set('isOpenModal'),
  LANGUAGE_LINE_SET_MINIMIZED: set('isMinimizedModal'),
  LANGUAGE_LINE_SET_BOOKING_INFO: set('bookingInfo'),
  LANGUAGE_LINE_SET_STEP: set('step'),
  LANGUAGE_LINE_UPDATE_WAITING_TIME: set('waitingTime'),
  LANGUAGE_LINE_SET_SIP_RECORD: set('sipRecord'),
  LANGUAGE_LINE_SET_SIP_ACCOUNT: set('sipAccount'),
  LANGUAGE_LINE_SET_CALL_INSTANCE: set('sipCall'),
  LANGUAGE_LINE_SET_CALL_PERMISSION: set('callPermission'),
  LANGUAGE_LINE_SET_VOIP: (line, { payload }) => {
    line.voip = payload.voip;
  },
  LANGUAGE_LINE_RESET_STATES: resetState(state, ['callPermission']),
};

function* placeOrder(form: OrderRequest): Saga {
  const message_files = yield call(uploadMessageFiles, form);
  const send = () => createBooking({ ...form, message_files });
  const placed = yield* createImmediateBooking(form, send);
  yield* finishImmediateOrder(form, placed);
  yield put(actions.startWaitingInterpreter(placed.booking));
}

function* endCall() {
  languageLineState().voip?.stop();
  yield put(actions.reset());
}

const orderSagas = alertErrors(
  {
    LANGUAGE_LINE_CONFIRM_BOOKING: inParallel(function* ({ payload: { onFinish, ...form } }) {
      let isPlaced = false;
      try {
        if (languageLineState().step !== STEPS.INITIATE_LL_CALL) {
          yield* showOrder(null, STEPS.CONFIRMING_BOOKING);
          yield put(actions.setMinimized(false));
        }
        yield* runWhileOpen(undefined, function* () {
          yield* placeOrder(form);
          isPlaced = true;
        });
        // Reload the bookings even after a failure: if only the response was lost, the booking
        // exists.
        yield put({ type: 'BOOKING_GET_MY_BOOKING' });
      } finally {
        onFinish?.(isPlaced);
      }
    }),
  },
  // `runWhileOpen` has already shown a message about the error.
  () => null,
);

const callSagas = ignoreErrors({
  LANGUAGE_LINE_START_WAITING_INTERPRETER: inParallel(waitForInterpreter),

  *LANGUAGE_LINE_END_WAITING_INTERPRETER() {
    const { bookingInfo } = languageLineState();
    if (bookingInfo) yield put(actions.lockBookingToLanguageLine(bookingInfo));
  },

  LANGUAGE_LINE_LOCK_BOOKING_TO_LL: inParallel(function* ({ payload: booking, isAgain }) {
    yield* runWhileOpen(booking, () => callPartner(booking, isAgain));
  }),
});

const sagas = [...orderSagas, ...callSagas, ...surviveSignOut({ ACCOUNT_LEFT: endCall })];

export const languageLine = defineModule({
  name: 'languageLine',
  state,
  actions,
  reducers,
  sagas,
  // Keep the state when the tenant changes: a running call continues.
  keepOnTenantChange: 'all',
});

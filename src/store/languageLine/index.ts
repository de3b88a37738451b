import { defineModule, type Mutations } from '../kit';
import { set } from '../kit/shapes';
import { actions } from './actions';
import { state, type LanguageLineState } from './state';
import { sagas } from './workers';

export { STEPS } from './state';

const mutations: Mutations<LanguageLineState> = {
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
  LANGUAGE_LINE_RESET_STATES: (line) => {
    Object.assign(line, state, { callPermission: line.callPermission });
  },
};

export const languageLine = defineModule({
  name: 'languageLine',
  state,
  actions,
  mutations,
  sagas,
});

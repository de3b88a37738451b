/*
 * Holds the initial state of the call overlay, the types of its actions and the functions that
 * create them. The state describes one order at a time: `bookingInfo`, `step` and `waitingTime`
 * belong to the order that the overlay shows, and the SIP fields to the call with the partner
 * agency. Other orders can be waiting too, but their countdowns live in the running sagas and not
 * here.
 */
import type { SipAccount, SipCall, SipEndpoint } from '@/platform/sip';
import type { OrderRequest } from '../bookings/forms';
import type { Booking, SipRecord } from '../bookings/records';
import { payloadAction, plainAction } from '../kit/store';

/**
 * The numbers give no order in time: an interpreter who withdraws takes the overlay from 9 back to
 * 3. Compare steps for equality, not with < or >.
 */
export const STEPS = {
  CONFIRMING_BOOKING: 1,
  FINDING_INTERPRETER: 2,
  INITIATE_LL_CALL: 3,
  /** One of the agency's own interpreters has accepted. */
  INTERNAL_INTERPRETER: 9,
} as const;

/**
 * The union 1 | 2 | 3 | 9, which follows `STEPS`. Without `as const` there it would widen to
 * `number`.
 */
export type Step = (typeof STEPS)[keyof typeof STEPS];

export type LanguageLineState = {
  isOpenModal: boolean;
  /** Whether the overlay is reduced to a bar. */
  isMinimizedModal: boolean;
  /**
   * The order in the overlay. A countdown writes `waitingTime` only while this has the id of its
   * own booking.
   */
  bookingInfo: Booking | null;
  step: Step;
  /** Milliseconds until the partner agency is called. Null if the shown order isn't waiting. */
  waitingTime: number | null;
  sipRecord: (SipRecord['sip'] & Pick<SipRecord, 'extension'>) | null;
  voip: SipEndpoint | null;
  sipAccount: SipAccount | null;
  sipCall: SipCall | null;
  callPermission: boolean;
};

/**
 * Signing out brings back these values, except that `callPermission` keeps its answer.
 */
export const state: LanguageLineState = {
  isOpenModal: false,
  isMinimizedModal: false,
  bookingInfo: null,
  step: STEPS.CONFIRMING_BOOKING,
  waitingTime: null,
  sipRecord: null,
  voip: null,
  sipAccount: null,
  sipCall: null,
  callPermission: false,
};

declare module '@/core/appStore' {
  interface RootState {
    languageLine: LanguageLineState;
  }
  // Actions that carry no data, such as the reset, have no entry here and are made with
  // `plainAction`.
  interface ActionFields {
    LANGUAGE_LINE_CONFIRM_BOOKING: { payload: OrderRequest };
    /**
     * Waits until an interpreter accepts the booking in `payload`, or the one in `bookingInfo` if
     * there is no payload.
     */
    LANGUAGE_LINE_START_WAITING_INTERPRETER: { payload?: Booking };
    /** `isAgain`: the customer has tapped "Call again". */
    LANGUAGE_LINE_LOCK_BOOKING_TO_LL: { payload: Booking; isAgain?: boolean };
    LANGUAGE_LINE_UPDATE_WAITING_TIME: { payload: number | null };
    LANGUAGE_LINE_SET_BOOKING_INFO: { payload: Booking | null };
    LANGUAGE_LINE_SET_OPEN: { payload: boolean };
    LANGUAGE_LINE_SET_MINIMIZED: { payload: boolean };
    LANGUAGE_LINE_SET_STEP: { payload: Step };
    LANGUAGE_LINE_SET_SIP_ACCOUNT: { payload: SipAccount };
    LANGUAGE_LINE_SET_CALL_INSTANCE: { payload: SipCall };
    LANGUAGE_LINE_SET_CALL_PERMISSION: { payload: boolean };
    LANGUAGE_LINE_SET_VOIP: { payload: { voip: SipEndpoint } };
    LANGUAGE_LINE_SET_SIP_RECORD: { payload: LanguageLineState['sipRecord'] };
  }
}

export const actions = {
  startConfirmBooking: payloadAction('LANGUAGE_LINE_CONFIRM_BOOKING'),
  startWaitingInterpreter: payloadAction('LANGUAGE_LINE_START_WAITING_INTERPRETER'),
  endWaitingInterpreter: plainAction('LANGUAGE_LINE_END_WAITING_INTERPRETER'),
  lockBookingToLanguageLine: payloadAction('LANGUAGE_LINE_LOCK_BOOKING_TO_LL'),
  updateWaitingTime: payloadAction('LANGUAGE_LINE_UPDATE_WAITING_TIME'),
  setBookingInfo: payloadAction('LANGUAGE_LINE_SET_BOOKING_INFO'),
  setOpen: payloadAction('LANGUAGE_LINE_SET_OPEN'),
  setMinimized: payloadAction('LANGUAGE_LINE_SET_MINIMIZED'),
  setStep: payloadAction('LANGUAGE_LINE_SET_STEP'),
  setSIPAccount: payloadAction('LANGUAGE_LINE_SET_SIP_ACCOUNT'),
  setSIPCall: payloadAction('LANGUAGE_LINE_SET_CALL_INSTANCE'),
  setCallPermission: payloadAction('LANGUAGE_LINE_SET_CALL_PERMISSION'),
  reset: plainAction('LANGUAGE_LINE_RESET_STATES'),
};

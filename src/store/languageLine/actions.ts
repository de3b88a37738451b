import type { LocalFile } from '@/core/http/httpClient';
import type { SipAccount, SipCall } from '@/platform/sip';
import type { Booking } from '../bookings/records';
import { carrying, plain } from '../kit/shapes';
import type { Step } from './state';

/** The order as the booking confirmation finished it. */
export type OrderForm = {
  message_files?: LocalFile[];
  /** Called when the order is through, however that went. */
  onFinish?: () => void;
  [field: string]: any;
};

export const actions = {
  startConfirmBooking: carrying<OrderForm>('LANGUAGE_LINE_CONFIRM_BOOKING'),
  startWaitingInterpreter: plain('LANGUAGE_LINE_START_WAITING_INTERPRETER'),
  endWaitingInterpreter: plain('LANGUAGE_LINE_END_WAITING_INTERPRETER'),
  lockBookingToLanguageLine: carrying<Booking>('LANGUAGE_LINE_LOCK_BOOKING_TO_LL'),
  updateWaitingTime: carrying<number | null>('LANGUAGE_LINE_UPDATE_WAITING_TIME'),
  setBookingInfo: carrying<Booking>('LANGUAGE_LINE_SET_BOOKING_INFO'),
  setOpen: carrying<boolean>('LANGUAGE_LINE_SET_OPEN'),
  setMinimized: carrying<boolean>('LANGUAGE_LINE_SET_MINIMIZED'),
  setStep: carrying<Step>('LANGUAGE_LINE_SET_STEP'),
  setSIPAccount: carrying<SipAccount>('LANGUAGE_LINE_SET_SIP_ACCOUNT'),
  setSIPCall: carrying<SipCall>('LANGUAGE_LINE_SET_CALL_INSTANCE'),
  setCallPermission: carrying<boolean>('LANGUAGE_LINE_SET_CALL_PERMISSION'),
  reset: plain('LANGUAGE_LINE_RESET_STATES'),
};

import type { SipAccount, SipCall, SipEndpoint } from '@/platform/sip';
import type { Booking, SipRecord } from '../bookings/records';

/** How far an immediate phone booking has come. */
export const STEPS = {
  CONFIRMING_BOOKING: 1,
  FINDING_INTERPRETER: 2,
  INITIATE_LL_CALL: 3,
  /** One of the agency's own interpreters has accepted. */
  INTERNAL_INTERPRETER: 9,
} as const;

export type Step = (typeof STEPS)[keyof typeof STEPS];

export type LanguageLineState = {
  /** The overlay is shown; minimised, it is a bar. */
  isOpenModal: boolean;
  isMinimizedModal: boolean;
  bookingInfo: Booking | null;
  step: Step;
  /** Milliseconds that are left to the agency's own interpreters; null while nobody waits. */
  waitingTime: number | null;
  sipRecord: (SipRecord['sip'] & Pick<SipRecord, 'extension'>) | null;
  voip: SipEndpoint | null;
  sipAccount: SipAccount | null;
  sipCall: SipCall | null;
  callPermission: boolean;
};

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

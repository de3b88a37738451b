/*
 * Reduces the SIP states of a call to three phases with a text key for each, so that panel and bar
 * agree.
 */
import type { SipCall, SipCallState } from '@/platform/sip';

type CallPhase = 'calling' | 'connected' | 'ended';

/**
 * `Record` makes the compiler demand a phase for each SIP state.
 */
const phases: Record<SipCallState, CallPhase> = {
  PJSIP_INV_STATE_CALLING: 'calling',
  PJSIP_INV_STATE_EARLY: 'calling',
  PJSIP_INV_STATE_CONNECTING: 'calling',
  PJSIP_INV_STATE_CONFIRMED: 'connected',
  PJSIP_INV_STATE_DISCONNECTED: 'ended',
};

export const phaseTexts: Record<CallPhase, string> = {
  calling: 'CALLING',
  connected: 'CONNECTED',
  ended: 'CALL_ENDED',
};

export const callPhase = (call: SipCall | null) => (call ? phases[call.state] : undefined);

export const isBusy = (call: SipCall) =>
  callPhase(call) === 'ended' && call.lastStatusCode === 'PJSIP_SC_BUSY_HERE';

import { AppStore } from '@/core/appStore';
import { get } from '@/i18n';
import type { SipCall, SipEndpoint, SipEvents } from '@/platform/sip';
import type { Booking } from '../bookings/records';
import { BookingApi } from '../bookings/services';
import { actions } from './actions';
import { showFailure } from './failure';
import { line } from './overlay';

/** How long the end of the call is to be seen. */
const FAREWELL = 1000;

/** What a telephone itself says of its failures is for developers. */
export const orSay = <Result>(step: Promise<Result>, text: string): Promise<Result> =>
  step.catch(() => {
    throw new Error(get(text));
  });

const assign = async (booking: Booking) => {
  const assigned = await BookingApi.assignToLanguageLine(booking);
  // A failure leaves the call as it is: the customer is talking.
  if (assigned.ok && assigned.answer?.id === line().bookingInfo?.id)
    AppStore.dispatch(actions.setBookingInfo(assigned.answer));
};

/** What the telephone line reports of the one call that is made for a booking. */
export const eventsOf = (booking: Booking): SipEvents => {
  let endpoint: SipEndpoint | null = null;
  let wasAnswered = false;
  /** A call that was left behind, by a sign-out for example, has nothing more to say. */
  const isCurrent = () => (endpoint ??= line().voip) !== null && endpoint === line().voip;

  /** Whoever was left without an interpreter hears it: the overlay closes by itself. */
  const leave = ({ lastStatusCode }: SipCall) => {
    if (!isCurrent()) return;
    AppStore.dispatch(actions.reset());
    if (!wasAnswered) showFailure(new Error(get('NOBODY_REACHED')), booking);
    else if (lastStatusCode) showFailure(new Error(get('CALL_CUT_OFF')), booking);
  };

  return {
    onRegistration(account) {
      const { sipAccount, sipRecord, voip } = line();
      if (!isCurrent() || sipAccount || !sipRecord || !account.registered) return;
      AppStore.dispatch(actions.setSIPAccount(account));
      orSay(voip!.call(account, sipRecord.extension), 'ACCESS_READ_PHONE_STATE').catch(
        (failure) => isCurrent() && showFailure(failure, booking),
      );
    },
    onCallChanged(sipCall) {
      if (!isCurrent()) return;
      AppStore.dispatch(actions.setSIPCall(sipCall));
      if (sipCall.state !== 'PJSIP_INV_STATE_CONFIRMED') return;
      wasAnswered = true;
      void assign(booking);
    },
    onCallEnded(sipCall) {
      if (!isCurrent()) return;
      AppStore.dispatch(actions.setSIPCall(sipCall));
      setTimeout(leave, FAREWELL, sipCall);
    },
  };
};

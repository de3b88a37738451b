import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { errorText } from '../bookings/errorText';
import type { Booking } from '../bookings/records';
import { actions } from './actions';
import { askCallPermission } from './permission';

const callAgain = async (booking: Booking) => {
  if (AppStore.getState().languageLine.callPermission !== true) await askCallPermission();
  AppStore.dispatch({ type: 'LANGUAGE_LINE_LOCK_BOOKING_TO_LL', payload: booking, isAgain: true });
};

/**
 * Says why there is nobody on the phone, and takes the overlay away with that, unless another order
 * is in it. The partner may have the booking by then, and nobody else would take it: who is left
 * without an interpreter can call again. An order that was refused has no booking.
 */
export const showFailure = (failure: unknown, booking?: Booking) => {
  const label = errorText(failure);
  // Without a text the session has ended, which closes the overlay as well.
  if (!label) return;
  let isClosed = false;
  // Once: the message fades after its answer, and the next order may have begun by then.
  const closeOverlay = () => {
    const { bookingInfo } = AppStore.getState().languageLine;
    if (!isClosed && bookingInfo?.id === booking?.id) AppStore.dispatch(actions.reset());
    isClosed = true;
  };
  const leave = () => {
    Router.pop();
    closeOverlay();
  };
  const again = {
    title: get('CALL_AGAIN'),
    onPress: () => {
      leave();
      void callAgain(booking!);
    },
  };
  const canCall = booking && Config.SIP_SOCKET_PATH;
  Router.open('notificationModal', {
    notificationType: 'warning',
    label,
    booking,
    renderButtons: modalButtons(...(canCall ? [again] : []), {
      title: get('OK'),
      onPress: leave,
      outline: !!canCall,
    }),
    // The booking that is accepted after all, or a notification, closes the message as well.
    onClosed: closeOverlay,
  });
};

import { AppStore } from '@/core/appStore';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { errorText } from '../bookings/errorText';
import type { Booking } from '../bookings/records';
import { actions } from './actions';

/** Says why there will be no call, and takes the overlay away with that, unless another order is in it. */
export const showFailure = (failure: unknown, id: Booking['id'] | undefined) => {
  const label = errorText(failure);
  // Without a text the session has ended, which closes the overlay as well.
  if (!label) return;
  let isClosed = false;
  // Once: the message fades after its OK, and the next order may have begun by then.
  const closeOverlay = () => {
    const { bookingInfo } = AppStore.getState().languageLine;
    if (!isClosed && bookingInfo?.id === id) AppStore.dispatch(actions.reset());
    isClosed = true;
  };
  Router.open('notificationModal', {
    notificationType: 'warning',
    label,
    renderButtons: modalButtons({
      title: get('OK'),
      onPress: () => {
        Router.pop();
        closeOverlay();
      },
    }),
    // The booking that is accepted after all, or a notification, closes the message as well.
    onClosed: closeOverlay,
  });
};

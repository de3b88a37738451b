import { AppStore } from '@/core/appStore';
import { logAction } from '@/core/logAction';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { closeDetails } from '@/store/bookings/workers/detailsScene';
import type { Details } from '../details';

const { endConvey, startConvey } = bookings.actions;

/** Passing a message on: the interpreter phones the recipient. */
export const conveying = ({ booking }: Details, askReason: () => void) => ({
  onClickStartConvey() {
    logAction('Start Convey', booking);
    AppStore.dispatch(startConvey({ ...booking, action: () => closeDetails(booking) }));
  },
  onClickDoneConvey() {
    logAction('Done Convey', booking);
    const action = () => closeDetails(booking);
    AppStore.dispatch(endConvey({ id: booking.id, type: 'convey', job_done: 1, action }));
  },
  onClickNotDoneConvey() {
    logAction('Not Done Convey', booking);
    giveUpConveying(askReason);
  },
});

/** Only who has called often enough may give up. */
export const giveUpConveying = (askReason: () => void) =>
  showAlert(get('APP_NAME'), get('HAVE_YOU_MADE_5_ATTEMPTS_CALLS'), [
    {
      text: get('NO'),
      onPress: () =>
        showAlert(get('APP_NAME'), get('YOU_MUST_TRY_CALLING_5_TIMES'), [{ text: get('OK') }]),
    },
    { text: get('YES'), onPress: askReason },
  ]);

/** Reports that the message could not be passed on, and says when the report has arrived. */
export function submitNotDoneConvey(
  booking: Booking,
  comment: string | undefined,
  onArrived: () => void,
) {
  logAction('Submit not done convey', booking);
  const action = () => {
    onArrived();
    closeDetails(booking);
  };
  AppStore.dispatch(endConvey({ id: booking.id, type: 'convey', job_done: 0, comment, action }));
}

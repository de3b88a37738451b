import { AppStore } from '@/core/appStore';
import { BookingActions, BookingType } from '@/core/constants';
import type { SceneKey } from '@/core/sceneKeys';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { askToCancel } from '../cancel/askToCancel';
import type { CallbackAction } from '../card';
import { giveUpConveying } from '../details/actions/conveying';
import { submitTranslation } from '../submitTranslation';
import { answering, open } from './cardActions';

const { cancelBooking, customerEscaped, endConvey, getSessionTime, startConvey } = bookings.actions;

const forms: Partial<Record<string, SceneKey>> = {
  [BookingType.convey]: 'editConveyingService',
  [BookingType.textTranslations]: 'editTextTranslation',
};

const refuseEmployed = () =>
  showAlert(
    get('EMPLOYED_INTERPRETER_CANCEL_ALERT_TITLE'),
    get('EMPLOYED_INTERPRETER_CANCEL_ALERT_MESSAGE'),
    [{ text: get('OK') }],
  );

type Sheets = {
  /** Offers a customer to have a message conveyed instead, and asks who is to be told. */
  cancelInSteps: (booking: Booking) => void;
  /** Asks why a message couldn't be passed on. */
  askReason: (booking: Booking) => void;
};

/** For bookings that are still to come, or under way. */
export const answerMine = (isEmergency: boolean, sheets: Sheets): CallbackAction =>
  answering({
    [BookingActions.view]: open('bookingDetails'),
    [BookingActions.clone]: open('bookingClone'),
    [BookingActions.edit]: (booking) => open(forms[booking.type] ?? 'editBooking')(booking),
    [BookingActions.submitFile]: submitTranslation,
    [BookingActions.end]: (booking) => AppStore.dispatch(getSessionTime(booking)),
    [BookingActions.customerDidNotCall]: (booking) => AppStore.dispatch(customerEscaped(booking)),
    [BookingActions.startConvey]: (booking) => AppStore.dispatch(startConvey(booking)),
    [BookingActions.doneConvey]: ({ id }) =>
      AppStore.dispatch(endConvey({ id, type: 'convey', job_done: 1 })),
    [BookingActions.notDoneConvey]: (booking) => giveUpConveying(() => sheets.askReason(booking)),

    [BookingActions.cancel](booking) {
      const { userEmploymentStatus, isTranslator } = AppStore.getState().user;
      if (userEmploymentStatus) refuseEmployed();
      else if (isTranslator || isEmergency || booking.type === BookingType.textTranslations)
        askToCancel(() => AppStore.dispatch(cancelBooking(booking)));
      else sheets.cancelInSteps(booking);
    },
  });

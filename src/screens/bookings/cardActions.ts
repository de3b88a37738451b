import { AppStore } from '@/core/appStore';
import { askFirst } from '@/core/askFirst';
import { BookingActions, BookingType, type BookingAction } from '@/core/constants';
import { ApiEndpoints } from '@/core/http/endpoints';
import { logAction } from '@/core/logAction';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { deviceLocale } from '@/platform/locale';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { BookingRules, isThisMonth } from '@/store/bookings/rules';
import { showMessage } from '@/store/kit';
import { isEmployed } from '@/store/user/interpreting';
import type { CallbackAction } from './card/menuEntries';

/** What a list does for each action of its cards. */
export type ActionHandlers = Partial<Record<BookingAction, (booking: Booking) => void>>;

export const createActionHandler =
  (handlers: ActionHandlers): CallbackAction =>
  ({ data, actionType }) =>
    handlers[actionType]?.(data);

export const open = (scene: SceneKey) => (booking: Booking) => Router.open(scene, { booking });

/** For bookings that are over. */
export const pastBookingActions: ActionHandlers = {
  [BookingActions.view]: open('bookingDetails'),
  [BookingActions.clone]: open('bookingClone'),
  [BookingActions.submitFile]: open('submitTextTranslation'),
  [BookingActions.costing]: showCosting,
  [BookingActions.customerDidNotCall]: (booking) => reportNoShow(booking),
  [BookingActions.feedback](booking) {
    logAction('Open Feedback', booking);
    Router.open('feedback', { booking });
  },
  [BookingActions.sessionAndTravelTime]: (booking) =>
    Router.open('sessionAndTravelTime', {
      booking,
      isSessionTime: BookingRules.showSessionTime(booking),
      isTravelTime:
        BookingRules.showTravelTime(booking) || BookingRules.showEditTravelTime(booking),
    }),
  [BookingActions.requestReSubmitFile]({ text_translation: text }) {
    if (text) AppStore.dispatch(bookings.actions.requestResubmitFiles(text.id));
  },
};

export const handlePastBooking = createActionHandler(pastBookingActions);

const { cancelBooking, endConvey, getSessionTime, startConvey } = bookings.actions;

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
export const createActiveBookingHandler = (isEmergency: boolean, sheets: Sheets): CallbackAction =>
  createActionHandler({
    [BookingActions.view]: open('bookingDetails'),
    [BookingActions.clone]: open('bookingClone'),
    [BookingActions.edit]: (booking) => open(forms[booking.type] ?? 'editBooking')(booking),
    [BookingActions.submitFile]: submitTranslation,
    [BookingActions.end]: (booking) => AppStore.dispatch(getSessionTime(booking)),
    [BookingActions.customerDidNotCall]: (booking) => reportNoShow(booking),
    [BookingActions.startConvey]: (booking) => AppStore.dispatch(startConvey(booking)),
    [BookingActions.doneConvey]: ({ id }) =>
      AppStore.dispatch(endConvey({ id, type: 'convey', job_done: 1 })),
    [BookingActions.notDoneConvey]: (booking) =>
      confirmConveyingFailed(() => sheets.askReason(booking)),

    [BookingActions.cancel](booking) {
      const { user } = AppStore.getState();
      if (isEmployed(user)) refuseEmployed();
      else if (user.isTranslator || isEmergency || booking.type === BookingType.textTranslations)
        confirmCancellation(() => AppStore.dispatch(cancelBooking(booking)));
      else sheets.cancelInSteps(booking);
    },
  });

export const confirmRejection = (reject: () => void) =>
  askFirst(get('CONFIRM_REJECT_BOOKING'), reject, { title: get('CONFIRM') });

/** Asks back first: the customer pays, and it can't be undone. */
export const reportNoShow = (booking: Booking) =>
  showMessage('warning', get('CUSTOMER_DID_NOT_CALL_CONFIRMATION_MESSAGE'), {
    booking,
    renderButtons: modalButtons(
      { title: get('CANCEL'), color: 'gray', onPress: Router.pop },
      {
        title: get('YES'),
        color: 'primary',
        onPress: () => {
          Router.pop();
          AppStore.dispatch(bookings.actions.customerEscaped(booking));
        },
      },
    ),
  });

/** An invoice can still change in its own month: the session's time, if there was one, is looked at first. */
export function showCosting(booking: Booking) {
  if (isThisMonth(booking) && BookingRules.showSessionTime(booking))
    Router.open('editSessionTimeModal', { booking });
  else AppStore.dispatch(bookings.actions.getCosting({ booking }));
}

/** Only who has called often enough may give up. */
export const confirmConveyingFailed = (askReason: () => void) =>
  showAlert(get('APP_NAME'), get('HAVE_YOU_MADE_5_ATTEMPTS_CALLS'), [
    {
      text: get('NO'),
      onPress: () =>
        showAlert(get('APP_NAME'), get('YOU_MUST_TRY_CALLING_5_TIMES'), [{ text: get('OK') }]),
    },
    { text: get('YES'), onPress: askReason },
  ]);

/** Some texts are translated in a web product, which gives them back itself. */
export function submitTranslation(booking: Booking) {
  if (!booking.text_translation?.is_scribonyx) {
    logAction('Open Submit File', booking);
    return Router.open('submitTextTranslation', { booking });
  }
  logAction('Navigating To Scribonyx', booking);
  // The phone's language: the product doesn't know the app's own codes for Norwegian and German.
  const [language] = deviceLocale().split('-');
  const url = `${ApiEndpoints.SCRIBONYX_URL}/go-to-booking?booking_id=${booking.id}&locale=${language}`;
  Router.open('scribonyx', { url });
}

/** For whom no message is offered in place of the booking. */
export const confirmCancellation = (onYes: () => void) =>
  askFirst(get('CANCEL_BOOKING_CONFIRMATION'), onYes, {
    yes: get('WANT_TO_CANCEL_BOOKING'),
    no: get('DONOT_WANT_TO_CANCEL_BOOKING'),
    isDestructive: true,
  });

import { AppStore } from '@/core/appStore';
import { askFirst } from '@/core/askFirst';
import { BookingActions, BookingType, type BookingAction } from '@/core/constants';
import { ApiEndpoints } from '@/core/http/endpoints';
import { logAction } from '@/core/logAction';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { get, type TextKey } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { deviceLocale } from '@/platform/locale';
import { bookings } from '@/store/bookings';
import { bookingText } from '@/store/bookings/bookingTexts';
import type { Booking } from '@/store/bookings/records';
import { BookingRules, isThisMonth } from '@/store/bookings/rules';
import { showMessage } from '@/store/kit';
import { isEmployed } from '@/store/user/employment';
import type { CallbackAction } from './card/menuEntries';

export type ActionHandlers = Partial<Record<BookingAction, (booking: Booking) => void>>;

export const createActionHandler =
  (handlers: ActionHandlers): CallbackAction =>
  ({ data, actionType }) =>
    handlers[actionType]?.(data);

export const openScene = (scene: SceneKey) => (booking: Booking) => Router.open(scene, { booking });

export const pastBookingActions: ActionHandlers = {
  [BookingActions.view]: openScene('bookingDetails'),
  [BookingActions.clone]: openScene('bookingClone'),
  [BookingActions.submitFile]: openScene('submitTextTranslation'),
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
  [BookingActions.requestReSubmitFile]({ id, text_translation: text }) {
    if (text) AppStore.dispatch(bookings.actions.requestResubmitFiles(text.id, id));
  },
};

export const handlePastBooking = createActionHandler(pastBookingActions);

const { cancelBooking, endConvey, getSessionTime, startConvey } = bookings.actions;

const editForms: Partial<Record<string, SceneKey>> = {
  [BookingType.convey]: 'editConveyingService',
  [BookingType.textTranslations]: 'editTextTranslation',
};

const showEmployedNotice = () =>
  showAlert(
    get('EMPLOYED_INTERPRETER_CANCEL_ALERT_TITLE'),
    get('EMPLOYED_INTERPRETER_CANCEL_ALERT_MESSAGE'),
    [{ text: get('OK') }],
  );

type Sheets = {
  /**
   * Opens the cancellation sheet. It also offers to have a message conveyed instead of the meeting.
   */
  cancelInSteps: (booking: Booking) => void;
  askWhyNotConveyed: (booking: Booking) => void;
};

/** Handles the actions on the card of a booking that is still to come or in progress. */
export const createActiveBookingHandler = (isEmergency: boolean, sheets: Sheets): CallbackAction =>
  createActionHandler({
    [BookingActions.view]: openScene('bookingDetails'),
    [BookingActions.clone]: openScene('bookingClone'),
    [BookingActions.edit]: (booking) =>
      openScene(editForms[booking.type] ?? 'editBooking')(booking),
    [BookingActions.submitFile]: submitTranslation,
    [BookingActions.end]: (booking) => AppStore.dispatch(getSessionTime(booking)),
    [BookingActions.customerDidNotCall]: (booking) => reportNoShow(booking),
    [BookingActions.startConvey]: (booking) => AppStore.dispatch(startConvey(booking)),
    [BookingActions.doneConvey]: ({ id }) =>
      AppStore.dispatch(endConvey({ id, type: 'convey', job_done: 1 })),
    [BookingActions.notDoneConvey]: (booking) =>
      confirmConveyingFailed(() => sheets.askWhyNotConveyed(booking)),

    [BookingActions.cancel](booking) {
      const { user } = AppStore.getState();
      if (isEmployed(user)) showEmployedNotice();
      else if (user.isTranslator || isEmergency || booking.type === BookingType.textTranslations)
        confirmCancellation(booking, () => AppStore.dispatch(cancelBooking(booking)));
      else sheets.cancelInSteps(booking);
    },
  });

/**
 * The question names the booking: if the list has just moved, the user may have pressed the wrong
 * card.
 */
const questionAbout = (booking: Booking, question: TextKey) =>
  `${bookingText(booking)}\n\n${get(question)}`;

export const confirmRejection = (booking: Booking, reject: () => void) =>
  askFirst(questionAbout(booking, 'CONFIRM_REJECT_BOOKING'), reject, { title: get('CONFIRM') });

/**
 * Reports that the customer never called or came. Asks for confirmation first, because the customer
 * then has to pay.
 */
export const reportNoShow = (booking: Booking) =>
  showMessage('warning', get('CUSTOMER_DID_NOT_CALL_CONFIRMATION_MESSAGE'), {
    bookingIds: [booking.id],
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

/**
 * Shows the costs of a booking, which depend on the length of the session. The interpreter can
 * correct the length until the end of the month: until then, ask for it first.
 */
export function showCosting(booking: Booking) {
  if (isThisMonth(booking) && BookingRules.showSessionTime(booking))
    Router.open('editSessionTimeModal', { booking });
  else AppStore.dispatch(bookings.actions.getCosting({ booking }));
}

/** The interpreter must have tried to call often enough to report a message as not conveyed. */
export const confirmConveyingFailed = (askWhyNotConveyed: () => void) =>
  showAlert(get('APP_NAME'), get('HAVE_YOU_MADE_5_ATTEMPTS_CALLS'), [
    {
      text: get('NO'),
      onPress: () =>
        showAlert(get('APP_NAME'), get('YOU_MUST_TRY_CALLING_5_TIMES'), [{ text: get('OK') }]),
    },
    { text: get('YES'), onPress: askWhyNotConveyed },
  ]);

/**
 * Opens the form to submit a translation, or the web app Scribonyx if the text is translated there.
 */
export function submitTranslation(booking: Booking) {
  if (!booking.text_translation?.is_scribonyx) {
    logAction('Open Submit File', booking);
    return Router.open('submitTextTranslation', { booking });
  }
  logAction('Navigating To Scribonyx', booking);
  // Send the device's language, not the app's: Scribonyx doesn't know the app's codes for Norwegian
  // and German.
  const [language] = deviceLocale().split('-');
  const url = `${ApiEndpoints.SCRIBONYX_URL}/go-to-booking?booking_id=${booking.id}&locale=${language}`;
  Router.open('scribonyx', { url });
}

export const confirmCancellation = (booking: Booking, onYes: () => void) =>
  askFirst(questionAbout(booking, 'CANCEL_BOOKING_CONFIRMATION'), onYes, {
    yes: get('WANT_TO_CANCEL_BOOKING'),
    no: get('DONOT_WANT_TO_CANCEL_BOOKING'),
    isDestructive: true,
  });

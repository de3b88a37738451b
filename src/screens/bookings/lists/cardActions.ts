import { AppStore } from '@/core/appStore';
import { BookingActions, type BookingAction } from '@/core/constants';
import { logAction } from '@/core/logAction';
import { Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import type { CallbackAction } from '../card/actions';
import { reportEscapedCustomer, showCosting } from '../details/actions/reporting';

/** What a list does with each wish of its cards; others it doesn't know. */
export type Answers = Partial<Record<BookingAction, (booking: Booking) => void>>;

export const answering =
  (answers: Answers): CallbackAction =>
  ({ data, actionType }) =>
    answers[actionType]?.(data);

export const open = (scene: SceneKey) => (booking: Booking) => Router.open(scene, { booking });

/** For bookings that are over. */
export const answersOver: Answers = {
  [BookingActions.view]: open('bookingDetails'),
  [BookingActions.clone]: open('bookingClone'),
  [BookingActions.submitFile]: open('submitTextTranslation'),
  [BookingActions.costing]: showCosting,
  [BookingActions.customerDidNotCall]: reportEscapedCustomer,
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

export const answerOver = answering(answersOver);

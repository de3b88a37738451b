/*
 * Draws the bars of buttons for what the user can do next with a booking: answer an offer, reserve
 * a missed job, carry out a message, handle a translation or end the booking. Each section tests
 * the conditions it depends on and renders nothing unless they are met; presses go to the handlers
 * in `actions`. `AnswerButtons` and `MissedButtons` exclude each other through `isMissedBooking`.
 */
import { StyleSheet, View } from 'react-native';
import { Config } from '@/core/config';
import { BookingActions, BookingStatus, BookingType } from '@/core/constants';
import { BookingRules, isOffer, isPending } from '@/store/bookings/rules';
import { NextStep } from '../../card/CardActions';
import { nextStep } from '../../card/menuEntries';
import { priceOf } from '../details';
import { isRoomOpen } from './MeetingRows';
import { ActionButton, NextStepBar, type Section } from './parts';

/**
 * `NextStepBar` wraps each direct child in a growing box. The buttons to deny and to ignore share
 * one `View`, so they count as one child and stay together.
 */
export const AnswerButtons: Section = ({ details, actions }) => {
  const { booking, isTranslator, isMissedBooking, isFlexibleBooking } = details;
  if (!isTranslator || isMissedBooking || !isOffer(booking)) return null;
  return (
    <NextStepBar>
      <View style={styles.row}>
        <ActionButton block title="DENY" kind="against" onPress={actions.onClickRejectBooking} />
        <ActionButton block title="IGNORE" onPress={actions.onClickIgnoreBooking} />
      </View>
      {isFlexibleBooking ? (
        <ActionButton title="SHOW_TIME_SLOT" kind="next" onPress={actions.onClickTimeSlots} />
      ) : (
        <ActionButton title="ACCEPT_BOOKING" kind="next" onPress={actions.onClickAcceptBooking} />
      )}
    </NextStepBar>
  );
};

export const MissedButtons: Section = ({ details, actions }) => {
  const { booking, isTranslator, isMissedBooking } = details;
  if (!isTranslator || !isMissedBooking || !isPending(booking)) return null;
  // True offers to undo the reservation, false or null offers to make one, and undefined shows
  // neither, leaving only the button to deny.
  const { reserved } = booking;
  return (
    <NextStepBar>
      <ActionButton title="DENY" kind="against" onPress={actions.onClickRejectBooking} />
      {reserved === true && <ActionButton title="UNRESERVE" onPress={actions.onClickUnReserve} />}
      {(reserved === false || reserved === null) && (
        <ActionButton title="I_WANT_THIS_JOB" kind="next" onPress={actions.onClickReserve} />
      )}
    </NextStepBar>
  );
};

const { assigned, started } = BookingStatus;

export const ConveyButtons: Section = ({ details, actions }) => {
  const { booking, isTranslator, isMissedBooking } = details;
  const isConveying = isTranslator && !isMissedBooking && booking.type === 'convey';
  // The setting is compared as a string: if it is unset or has another value than 'false', the
  // buttons stay hidden.
  if (!isConveying || Config.CONVEYING_RESTRICTIONS !== 'false') return null;
  if (booking.status_id === assigned)
    return (
      <NextStepBar>
        <ActionButton title="START_JOB" kind="next" onPress={actions.onClickStartConvey} />
      </NextStepBar>
    );
  // Only an assigned job can be started, and only a started one can be reported as done or not
  // done.
  if (booking.status_id !== started) return null;
  return (
    <NextStepBar>
      <ActionButton title="JOB_NOT_DONE" onPress={actions.onClickNotDoneConvey} />
      <ActionButton title="JOB_DONE" kind="next" onPress={actions.onClickDoneConvey} />
    </NextStepBar>
  );
};

export const TranslationButtons: Section = ({ details, actions }) => {
  const { booking } = details;
  // The price comes first: as long as there is one to answer, the submit button below isn't
  // reached. An empty string counts as no price.
  if (priceOf(details))
    return (
      <NextStepBar>
        <ActionButton title="REJECT_PRICE" kind="against" onPress={actions.onClickRejectPrice} />
        <ActionButton title="ACCEPT_PRICE" kind="next" onPress={actions.onClickAcceptPrice} />
      </NextStepBar>
    );
  const isInProgress = !isOffer(booking) && booking.status_id !== BookingStatus.completed;
  return (
    isInProgress &&
    booking.type === BookingType.textTranslations &&
    BookingRules.showSubmitFile(booking) && (
      <NextStepBar>
        <ActionButton
          title="SUBMIT_TRANSLATION"
          kind="next"
          onPress={actions.onClickSubmitTranslation}
        />
      </NextStepBar>
    )
  );
};

export const EndButton: Section = ({ details, actions }) => {
  const { booking, isMissedBooking } = details;
  // The step is only used as a test: if there is none, or it isn't `end`, the bar is left out.
  const step = nextStep(booking, { isMissedBooking });
  if (step?.actionType !== BookingActions.end) return null;
  return (
    <NextStepBar style={styles.end}>
      <NextStep
        booking={booking}
        isQuiet={isRoomOpen(details)}
        callbackAction={({ actionType }) => actions.runCardAction(actionType)}
      />
    </NextStepBar>
  );
};

/**
 * `NextStepBar` applies `end` after its own style, so these values win: the top padding becomes 6
 * instead of 10, the others 0 instead of 12.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  // This bar needs less padding: its only button, `NextStep`, has padding of its own.
  end: { paddingTop: 6, paddingHorizontal: 0, paddingBottom: 0 },
});

/*
 * Holds the sections with which a user acts on a booking: answering an offer, reserving,
 * conveying, translating, ending a session, reporting, and the remaining menu actions. They all
 * take the same `details` and `actions`, and each checks for itself whether it applies and
 * otherwise draws nothing. No state is kept here: `details` decides what is shown, and a press
 * calls a handler that was passed in. Conditions in different sections depend on each other, so
 * that a step such as submitting a translation isn't offered twice.
 */
import { StyleSheet, View } from 'react-native';
import { Icon, PartFailure, PressArea, Text } from '@/components';
import { Config } from '@/core/config';
import { BookingActions, BookingStatus, BookingType, type BookingAction } from '@/core/constants';
import { logAction } from '@/core/logAction';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import {
  BookingRules,
  isOffer,
  isPending,
  isThisMonth,
  mayHaveReports,
} from '@/store/bookings/rules';
import { NextStep } from '../../card/CardActions';
import { menuEntries, nextStep, noShowKey } from '../../card/menuEntries';
import type { Details } from '../details';
import { ActionButton, Box, buttonPadding, NextBar, type Section } from './parts';
import { isRoomOpen } from './TypeCard';

/** The interpreter's answers to an offer. */
export const AnswerButtons: Section = ({ details, actions }) => {
  const { booking, isTranslator, isMissedBooking, isFlexibleBooking } = details;
  // The opposite test on `isMissedBooking` stands in `MissedButtons`, so the two sections never
  // show together.
  if (!isTranslator || isMissedBooking || !isOffer(booking)) return null;
  // A flexible booking has several times to choose from, so it leads to the slots instead of being
  // accepted at once.
  return (
    <NextBar>
      <View style={styles.row}>
        <ActionButton block title="DENY" kind="against" onPress={actions.onClickRejectBooking} />
        <ActionButton block title="IGNORE" onPress={actions.onClickIgnoreBooking} />
      </View>
      {isFlexibleBooking ? (
        <ActionButton title="SHOW_TIME_SLOT" kind="next" onPress={actions.onClickTimeSlots} />
      ) : (
        <ActionButton title="ACCEPT_BOOKING" kind="next" onPress={actions.onClickAcceptBooking} />
      )}
    </NextBar>
  );
};

/**
 * Reserves a missed booking that is still open, withdraws the reservation, or rejects the booking.
 */
export const MissedButtons: Section = ({ details, actions }) => {
  const { booking, isTranslator, isMissedBooking } = details;
  if (!isTranslator || !isMissedBooking || !isPending(booking)) return null;
  // `true` offers to withdraw the reservation, `false` and `null` offer to make one. With
  // `undefined` neither button appears and only DENY is left.
  const { reserved } = booking;
  return (
    <NextBar>
      <ActionButton title="DENY" kind="against" onPress={actions.onClickRejectBooking} />
      {reserved === true && <ActionButton title="UNRESERVE" onPress={actions.onClickUnReserve} />}
      {(reserved === false || reserved === null) && (
        <ActionButton title="I_WANT_THIS_JOB" kind="next" onPress={actions.onClickReserve} />
      )}
    </NextBar>
  );
};

/**
 * Shared by the sections below and by `priceOf`, which reads `pending` and `assigned`.
 */
const { assigned, started, pending, completed } = BookingStatus;

/** Starts conveying a message, and reports whether it was conveyed. */
export const ConveyButtons: Section = ({ details, actions }) => {
  const { booking, isTranslator, isMissedBooking } = details;
  const isMine = isTranslator && !isMissedBooking && booking.type === 'convey';
  // The setting is a string and must be exactly "false". If it is unset or has another value, the
  // buttons stay hidden.
  if (!isMine || Config.CONVEYING_RESTRICTIONS !== 'false') return null;
  // The status alone picks the step: assigned shows START_JOB, started shows the two outcomes, and
  // any other status shows nothing.
  if (booking.status_id === assigned)
    return (
      <NextBar>
        <ActionButton title="START_JOB" kind="next" onPress={actions.onClickStartConvey} />
      </NextBar>
    );
  if (booking.status_id !== started) return null;
  return (
    <NextBar>
      <ActionButton title="JOB_NOT_DONE" onPress={actions.onClickNotDoneConvey} />
      <ActionButton title="JOB_DONE" kind="next" onPress={actions.onClickDoneConvey} />
    </NextBar>
  );
};

/**
 * The next step of a translation: the customer accepts or rejects its price, or the interpreter
 * submits it.
 */
export const TranslationButtons: Section = ({ details, actions }) => {
  const { booking } = details;
  // `priceOf` gives an empty string while the price is still open, and that is falsy: the customer
  // gets the buttons for "450.00", but not before there is a price.
  if (priceOf(details))
    return (
      <NextBar>
        <ActionButton title="REJECT_PRICE" kind="against" onPress={actions.onClickRejectPrice} />
        <ActionButton title="ACCEPT_PRICE" kind="next" onPress={actions.onClickAcceptPrice} />
      </NextBar>
    );
  // `availableReports` takes over the submit button once the booking is completed. Without this
  // check it would appear in both places.
  const isInProgress = !isOffer(booking) && booking.status_id !== BookingStatus.completed;
  return (
    isInProgress &&
    booking.type === BookingType.textTranslations &&
    BookingRules.showSubmitFile(booking) && (
      <NextBar>
        <ActionButton
          title="SUBMIT_TRANSLATION"
          kind="next"
          onPress={actions.onClickSubmitTranslation}
        />
      </NextBar>
    )
  );
};

/**
 * The price of a translation. Empty until the agency has set it, `undefined` if the customer hasn't
 * asked for one.
 */
export function priceOf({ booking, isCustomer }: Details): string | undefined {
  // Callers must keep the two empty results apart: `undefined` means that there is no price to
  // speak of, an empty string that one was asked for and isn't there yet.
  const { text_translation: text, status_id } = booking;
  const isOpen = status_id === pending || status_id === assigned;
  // Holds for interpreters as well: they get `undefined`, so their `TranslationButtons` go
  // straight on to submitting.
  if (!isCustomer || !isOpen || !text?.is_asking_price) return undefined;
  // The cost "0.00" stands for a price that isn't set. It becomes an empty string, as do `null`
  // and `undefined`, while "450.00" is returned unchanged.
  return text.cost === '0.00' ? '' : (text.cost ?? '');
}

/** Ends a session that is in progress. */
export const EndButton: Section = ({ details, actions }) => {
  const { booking, isMissedBooking } = details;
  const step = nextStep(booking, { isMissedBooking });
  // `nextStep` may give another step or none. Both end here, as the optional chaining turns a
  // missing step into `undefined`.
  if (step?.actionType !== BookingActions.end) return null;
  return (
    <NextBar style={styles.end}>
      <NextStep
        booking={booking}
        isQuiet={isRoomOpen(details)}
        callbackAction={({ actionType }) => actions.runCardAction(actionType)}
      />
    </NextBar>
  );
};

/**
 * The title of the button that reports session and travel time, if either can still be reported.
 */
function timesKey({ booking, salarySettings }: Details): TextKey | undefined {
  // Either condition rules out both times, so no title is worked out and the button is dropped.
  if (Config.ENV === 'ZEBAPP' || !isThisMonth(booking)) return undefined;
  const isTravelPaid = BookingRules.showEditTravelTime2(booking, salarySettings);
  // With session time open, the title is SESSION_AND_TRAVEL_TIME if travel is paid and
  // EDIT_SESSION if not. Otherwise travel time is the only one that can be left.
  if (BookingRules.showSessionTime(booking))
    return isTravelPaid ? 'SESSION_AND_TRAVEL_TIME' : 'EDIT_SESSION';
  // Travel time by itself needs a reported session time of exactly 0. With 45, or with `null`,
  // there is no button.
  return isTravelPaid && booking.translator_reported_session_time === 0 ? 'TRAVEL_TIME' : undefined;
}

/**
 * One possible button and whether it applies. A report without a `kind` leaves the look to the
 * default of `ActionButton`.
 */
type Report = {
  title: TextKey;
  isShown: boolean;
  kind?: 'next' | 'against';
  onPress: () => void;
};

/**
 * Every report is listed with its condition and the list is filtered last. To move a button, move
 * its entry: nothing else sets the order.
 */
function availableReports({ details, actions }: Parameters<Section>[0]): Report[] {
  const { booking, exepenseSettings, isMissedBooking } = details;
  // Checked before the rest, so a missed booking gets no reports whatever the single rules would
  // say.
  if (isMissedBooking || !mayHaveReports(booking)) return [];
  const timesTitle = timesKey(details);
  // One rule covers both expense buttons, so making a report and looking at the reported ones
  // appear together or not at all.
  const hasExpenses = BookingRules.showExpense(booking, exepenseSettings);
  // The counterpart of the check in `TranslationButtons`, which offers the submit button only
  // before completion.
  const isCompletedText =
    booking.type === BookingType.textTranslations && booking.status_id === completed;
  // Building the list calls nothing but the rules; the handlers are only stored. The `!` on
  // `timesTitle` hides a possible `undefined` from the type checker, and such an entry has
  // `isShown` false, so the filter removes it.
  const reports: Report[] = [
    {
      title: noShowKey(booking),
      isShown: BookingRules.showCustomerDidNotCall(booking),
      kind: 'against',
      onPress: actions.onClickCustomerEscaped,
    },
    {
      title: 'FEEDBACK',
      isShown: BookingRules.showFeedback(booking),
      kind: 'next',
      onPress: actions.onClickFeedback,
    },
    { title: timesTitle!, isShown: !!timesTitle, onPress: actions.onClickSessionAndTravelTime },
    {
      title: 'COST',
      isShown: BookingRules.showCosting(booking, exepenseSettings),
      onPress: actions.onClickInvoice,
    },
    { title: 'REPORT_EXPENSES', isShown: hasExpenses, onPress: actions.onClickReportExpense },
    { title: 'REPORTED_EXPENSES', isShown: hasExpenses, onPress: actions.onClickBookingExpenses },
    {
      title: 'SUBMIT_TRANSLATION',
      isShown: isCompletedText && BookingRules.showSubmitFile(booking),
      onPress: actions.onClickSubmitTranslation,
    },
  ];
  return reports.filter(({ isShown }) => isShown);
}

/** Reports on a job that is over, and shows its costs. */
export const ReportingButtons: Section = ({ details, actions }) => {
  const reports = availableReports({ details, actions });
  const { retry } = details;
  // A `retry` alone is enough to keep the section, so that a failed part can be loaded again even
  // when there is nothing to report.
  if (!reports.length && !retry) return null;
  return (
    <View style={buttonPadding.inside}>
      {reports.map(({ title, kind, onPress }) => (
        <ActionButton key={title} title={title} kind={kind} onPress={onPress} />
      ))}
      {retry && <PartFailure onRetry={retry} />}
    </View>
  );
};

const { edit, clone, cancel, costing, requestReSubmitFile } = BookingActions;

/** Actions from the card's menu that `MoreActions` lists. The others are separate buttons. */
const moreActions: BookingAction[] = [edit, clone, requestReSubmitFile, costing, cancel];

/**
 * The names are those that menu entries carry in `color`. An entry with a name that isn't listed
 * here would be drawn without a colour of its own.
 */
const colors = {
  dark: theme.colors.dusky,
  primary: theme.colors.primary,
  danger: theme.textColor.danger,
};

/**
 * The actions that are neither the next step nor a report, such as editing or cancelling the
 * booking.
 */
export const MoreActions: Section = ({ details, actions }) => {
  const { booking, isMissedBooking, exepenseSettings } = details;
  const cardEntries = menuEntries(booking, { isMissedBooking });
  // If true, the reporting buttons already include one for the costs: don't show a second one.
  const isCostShown = BookingRules.showCosting(booking, exepenseSettings);
  // Goes through `moreActions` rather than the menu, so the order stays the same whatever order
  // the menu has. An action that isn't in the menu yields an empty list, which `flatMap` leaves
  // out: if the menu has only cancel and clone, the rows are clone, then cancel.
  const entries = moreActions
    .filter((each) => !(isCostShown && each === costing))
    .flatMap((each) => cardEntries.find(({ actionType }) => actionType === each) ?? []);
  if (!entries.length) return null;
  return (
    <Box>
      {entries.map(({ actionType, icon, title, color }) => (
        <PressArea
          key={actionType}
          onPress={() => {
            // Logged before it runs, so the entry is made with the booking as it was when the row
            // was pressed.
            logAction(actionType, booking);
            actions.runCardAction(actionType);
          }}
          style={styles.entry}
        >
          <Icon name={icon} size={moderateScale(20)} color={colors[color]} />
          <Text style={[styles.title, { color: colors[color] }]}>{get(title)}</Text>
        </PressArea>
      ))}
    </Box>
  );
};

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  // This bar needs less padding than others: its button, `NextStep`, has padding of its own.
  end: { paddingTop: 6, paddingHorizontal: 0, paddingBottom: 0 },
  entry: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 48,
    paddingVertical: 8,
    paddingHorizontal: 12,
    gap: 16,
  },
  title: { flex: 1, fontFamily: theme.fonts.medium },
});

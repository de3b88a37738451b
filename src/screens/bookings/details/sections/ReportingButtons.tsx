/*
 * Offers the reports that can be made on a booking, as a column of buttons. `timesKey` picks the
 * wording for the time report, `availableReports` sets up the whole list and keeps what applies,
 * and the section draws it. If `retry` is set, a failure note that calls it stands below the
 * buttons.
 */
import { PartFailure } from '@/components';
import { Config } from '@/core/config';
import { BookingStatus, BookingType } from '@/core/constants';
import type { TextKey } from '@/i18n';
import { BookingRules, isThisMonth, mayHaveReports } from '@/store/bookings/rules';
import { noShowKey } from '../../card/menuEntries';
import type { Details } from '../details';
import { ActionButton, ButtonArea, type Section } from './parts';

/** The text key for reporting session and travel time, if either can still be reported. */
function timesKey({ booking, salarySettings }: Details): TextKey | undefined {
  // Times can't be reported in this environment at all, and elsewhere only for a booking that
  // `isThisMonth` accepts.
  if (Config.ENV === 'ZEBAPP' || !isThisMonth(booking)) return undefined;
  const isTravelPaid = BookingRules.showEditTravelTime2(booking, salarySettings);
  // Session time decides first: with it the title names both times or the session alone. Without
  // it, only travel time can be left.
  if (BookingRules.showSessionTime(booking))
    return isTravelPaid ? 'SESSION_AND_TRAVEL_TIME' : 'EDIT_SESSION';
  // The comparison is strict, so a reported session time of `null` or `undefined` gives no button,
  // only the number 0 does.
  return isTravelPaid && booking.translator_reported_session_time === 0 ? 'TRAVEL_TIME' : undefined;
}

/**
 * One possible button. The title doubles as its React key, so two shown reports must not share
 * one.
 */
type Report = {
  title: TextKey;
  isShown: boolean;
  kind?: 'next' | 'against';
  onPress: () => void;
};

/**
 * Sets up every report with its own condition and filters at the end, so the order of the list is
 * the order on the screen.
 */
function availableReports({ details, actions }: Parameters<Section>[0]): Report[] {
  const { booking, exepenseSettings, isMissedBooking } = details;
  if (isMissedBooking || !mayHaveReports(booking)) return [];
  const timesTitle = timesKey(details);
  const hasExpenses = BookingRules.showExpense(booking, exepenseSettings);
  // Submitting is a report only once the translation is completed; before that,
  // `TranslationButtons` offers it as the next step.
  const isCompletedText =
    booking.type === BookingType.textTranslations && booking.status_id === BookingStatus.completed;
  // `timesTitle!` can be `undefined` in this list, but `isShown` is then false and the filter
  // below removes the entry before its title is used.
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

export const ReportingButtons: Section = ({ details, actions }) => {
  const reports = availableReports({ details, actions });
  const { retry } = details;
  // A `retry` keeps the area on the screen even without any report, or there would be no way to
  // try again from here.
  if (!reports.length && !retry) return null;
  return (
    <ButtonArea>
      {reports.map(({ title, kind, onPress }) => (
        <ActionButton key={title} title={title} kind={kind} onPress={onPress} />
      ))}
      {retry && <PartFailure onRetry={retry} />}
    </ButtonArea>
  );
};

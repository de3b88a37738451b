import { View } from 'react-native';
import { BookingStatus, BookingType } from '@/core/constants';
import { isListedEdition } from '@/core/isListedEdition';
import { BookingRules, isThisMonth } from '@/store/bookings/rules';
import { notUsedKey } from '../../card/menuEntries';
import type { DetailsActions } from '../actions';
import type { Details } from '../details';
import { ActionButton } from './ActionButton';
import { buttonRoom } from './buttonRoom';
import type { Section } from './props';

const { pending, started, assigned, completed } = BookingStatus;

/** What can be said of the times: how long it took, and the way there. */
function timesKey({ booking, salarySettings }: Details): string | undefined {
  if (!isListedEdition() || !isThisMonth(booking)) return undefined;
  const isTravelPaid = BookingRules.showEditTravelTime2(booking, salarySettings);
  if (BookingRules.showSessionTime(booking))
    return isTravelPaid ? 'SESSION_AND_TRAVEL_TIME' : 'EDIT_SESSION';
  return isTravelPaid && booking.translator_reported_session_time === 0 ? 'TRAVEL_TIME' : undefined;
}

type Report = [
  title: string | undefined | false,
  action: keyof DetailsActions & `onClick${string}`,
  kind?: 'next' | 'against',
];

function reportsOn(details: Details): Report[] {
  const { booking, exepenseSettings, isMissedBooking } = details;
  if (isMissedBooking || [pending, started, assigned].some((each) => each === booking.status_id))
    return [];
  const isText = booking.type === BookingType.textTranslations;
  const hasExpenses = BookingRules.showExpense(booking, exepenseSettings);
  return [
    [
      BookingRules.showCustomerDidNotCall(booking) && notUsedKey(booking),
      'onClickCustomerEscaped',
      'against',
    ],
    [BookingRules.showFeedback(booking) && 'FEEDBACK', 'onClickFeedback', 'next'],
    [timesKey(details), 'onClickSessionAndTravelTime'],
    [BookingRules.showCosting(booking, exepenseSettings) && 'COST', 'onClickInvoice'],
    [hasExpenses && 'REPORT_EXPENSES', 'onClickReportExpense'],
    [hasExpenses && 'REPORTED_EXPENSES', 'onClickBookingExpenses'],
    [
      isText &&
        booking.status_id === completed &&
        BookingRules.showSubmitFile(booking) &&
        'SUBMIT_TRANSLATION',
      'onClickSubmitTranslation',
    ],
  ];
}

/** What there is to say, and to see, when the job is over. */
export const ReportingButtons: Section = ({ details, actions }) => {
  const reports = reportsOn(details).filter(([title]) => title);
  if (!reports.length) return null;
  return (
    <View style={buttonRoom.inside}>
      {reports.map(([title, action, kind]) => (
        <ActionButton key={action} title={title || ''} kind={kind} onPress={actions[action]} />
      ))}
    </View>
  );
};

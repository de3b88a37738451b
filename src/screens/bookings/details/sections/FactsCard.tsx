import { View } from 'react-native';
import { BookingRules } from '@/store/bookings/rules';
import { ActionButton } from './ActionButton';
import { Box } from './Box';
import { buttonRoom } from './buttonRoom';
import { CustomerRows } from './CustomerRows';
import { InterpreterRows } from './InterpreterRows';
import { LanguageRows } from './LanguageRows';
import { MoneyRows } from './MoneyRows';
import { Parts } from './Parts';
import { PriceRow } from './PriceRow';
import type { Section } from './props';
import { ReferenceRows } from './ReferenceRows';
import { ReportingButtons } from './ReportingButtons';
import { TimeRows } from './TimeRows';
import { WishRows } from './WishRows';

/** The agency planned it for this interpreter, who can say no. */
const PlannedButton: Section = ({ details: { booking }, actions }) =>
  BookingRules.showRejectPlannedBooking(booking) && (
    <View style={buttonRoom.inside}>
      <ActionButton title="REJECT" kind="against" onPress={actions.onClickRejectPlannedBooking} />
    </View>
  );

const rows: Section[] = [
  MoneyRows,
  LanguageRows,
  TimeRows,
  ReferenceRows,
  WishRows,
  PriceRow,
  CustomerRows,
  InterpreterRows,
  ReportingButtons,
  PlannedButton,
];

/** Language, times, references, customer and interpreter; what is reported stands under them. */
export const FactsCard: Section = (both) => (
  <Box>
    <Parts of={rows} {...both} />
  </Box>
);

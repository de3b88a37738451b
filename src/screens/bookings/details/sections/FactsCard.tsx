import { View } from 'react-native';
import { BookingRules } from '@/store/bookings/rules';
import { ActionButton } from './ActionButton';
import { Box } from './Box';
import { buttonRoom } from './buttonRoom';
import { CustomerRows } from './CustomerRows';
import { InterpreterRows } from './InterpreterRows';
import { LanguageRows } from './LanguageRows';
import { MoneyRows } from './MoneyRows';
import { PriceRow } from './PriceRow';
import type { Section } from './props';
import { ReferenceRows } from './ReferenceRows';
import { ReportingButtons } from './ReportingButtons';
import { TimeRows } from './TimeRows';
import { WishRows } from './WishRows';

/** Language, times, references, customer and interpreter; what is reported stands under them. */
export const FactsCard: Section = (both) => (
  <Box>
    <MoneyRows {...both} />
    <LanguageRows {...both} />
    <TimeRows {...both} />
    <ReferenceRows {...both} />
    <WishRows {...both} />
    <PriceRow {...both} />
    <CustomerRows {...both} />
    <InterpreterRows {...both} />
    <ReportingButtons {...both} />
    <PlannedButton {...both} />
  </Box>
);

/** The agency planned it for this interpreter, who can say no. */
const PlannedButton: Section = ({ details: { booking }, actions }) =>
  BookingRules.showRejectPlannedBooking(booking) && (
    <View style={buttonRoom.inside}>
      <ActionButton title="REJECT" kind="against" onPress={actions.onClickRejectPlannedBooking} />
    </View>
  );

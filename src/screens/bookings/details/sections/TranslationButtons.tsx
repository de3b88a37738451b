/*
 * Shows the buttons that take a translation one step further. A price to be answered comes first
 * and hides the rest; otherwise the submit button may follow. Nothing is drawn when neither
 * applies.
 */
import { View } from 'react-native';
import { BookingStatus, BookingType } from '@/core/constants';
import { BookingRules } from '@/store/bookings/rules';
import { isOffer } from '../../card/texts';
import { ActionButton } from './ActionButton';
import { buttonRoom } from './buttonRoom';
import { priceOf } from './priceOf';
import type { Section } from './props';

/** What a translation waits for: the customer's word on its price, or the text itself. */
export const TranslationButtons: Section = ({ details, actions }) => {
  const { booking } = details;
  // Tests for a price with content: an empty string, like `undefined`, gives nothing to accept or
  // reject and goes on to the checks below.
  if (priceOf(details))
    return (
      <View style={buttonRoom.under}>
        <ActionButton title="REJECT_PRICE" kind="against" onPress={actions.onClickRejectPrice} />
        <ActionButton title="ACCEPT_PRICE" kind="next" onPress={actions.onClickAcceptPrice} />
      </View>
    );
  // An offer hasn't been taken on yet, and a completed translation gets its submit button from the
  // reporting buttons instead.
  const isMine = !isOffer(booking) && booking.status_id !== BookingStatus.completed;
  return (
    isMine &&
    booking.type === BookingType.textTranslations &&
    BookingRules.showSubmitFile(booking) && (
      <View style={buttonRoom.under}>
        <ActionButton
          title="SUBMIT_TRANSLATION"
          kind="next"
          onPress={actions.onClickSubmitTranslation}
        />
      </View>
    )
  );
};

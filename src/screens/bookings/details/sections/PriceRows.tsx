/*
 * Shows a customer the price of a translation and, once there is one, the buttons to accept or
 * reject it. Until then a text stands in place of the price and there is nothing to answer.
 */
import { View } from 'react-native';
import { BookingStatus } from '@/core/constants';
import { get } from '@/i18n';
import { ActionButton } from './ActionButton';
import { buttonRoom } from './buttonRoom';
import type { Section } from './props';
import { Row } from './Row';

const { pending, assigned } = BookingStatus;

/** The price that a customer asked for a translation, and their answer to it. */
export const PriceRows: Section = ({ details, actions }) => {
  const { booking, isCustomer } = details;
  const { text_translation: text, status_id } = booking;
  const isOpen = status_id === pending || status_id === assigned;
  // The price matters only to a customer who asked for one, and only while the booking is pending
  // or assigned.
  if (!isCustomer || !isOpen || !text?.is_asking_price) return null;
  // The cost is a string, so "0.00" would be truthy and has to be ruled out by itself: "250.00"
  // brings the buttons, while "0.00", an empty string or `null` doesn't.
  const isPriced = !!text.cost && text.cost !== '0.00';
  return (
    <>
      <Row
        icon="cash-outline"
        title={isPriced ? text.cost : get('PRICE_TEXT_TRANSLATION')}
        subTitle={get('COST_FOR_THIS_JOB')}
      />
      {isPriced && (
        <View style={buttonRoom.inside}>
          <ActionButton title="ACCEPT_PRICE" kind="next" onPress={actions.onClickAcceptPrice} />
          <ActionButton title="REJECT_PRICE" kind="against" onPress={actions.onClickRejectPrice} />
        </View>
      )}
    </>
  );
};

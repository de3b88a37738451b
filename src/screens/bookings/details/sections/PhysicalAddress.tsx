/*
 * Draws the rows for a meeting on site: the kind of meeting, the address, and how to find the
 * place. The last two appear only if they are known, and the line under the address only if a
 * further row follows.
 */
import { BookingType } from '@/core/constants';
import { get } from '@/i18n';
import type { Section } from './props';
import { Row } from './Row';

/** Where to go for a meeting on site. */
export const PhysicalAddress: Section = ({ details, actions }) => {
  const { booking, address, customerDetails } = details;
  if (booking.type !== BookingType.physical) return null;
  const customer = customerDetails?.customer_data;
  // The booking's own instructions win over the customer's second address line. An empty string
  // counts as missing here, so it falls through as well.
  const howToFind = booking.instructions || customer?.address_2;
  return (
    <>
      <Row
        icon="people-outline"
        title={get('PHYSICAL_MODE')}
        subTitle={get('TYPE_OF_MISSION')}
        hasLine
      />
      {!!address && (
        <Row
          icon="location-outline"
          title={address}
          subTitle={get('ADDRESS')}
          onPress={actions.onClickAddress}
          hasLine={!!howToFind}
        />
      )}
      {!!howToFind && (
        <Row
          icon="information-circle-outline"
          title={howToFind}
          subTitle={get('ADDRESS_DETAILS')}
        />
      )}
    </>
  );
};

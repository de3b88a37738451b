/*
 * Draws the box that tells how and where a booking takes place. `rowsByType` maps the booking's
 * type to the section that fills the box, and `TypeCard` passes its own props on to it. Types that
 * need only one fixed row get their section from `typeRow`.
 */
import { Config } from '@/core/config';
import { BookingType } from '@/core/constants';
import { entranceInstructions } from '@/core/entranceInstructions';
import { get, type TextKey } from '@/i18n';
import { MeetingRows } from './MeetingRows';
import { Box, Detail, type Section } from './parts';

const { phone, physical, videoJitsi, videoSkype, videoPhysical, convey, textTranslations } =
  BookingType;

/** How and where the booking takes place: by phone, on site or in a video meeting. */
export const TypeCard: Section = (sectionProps) => {
  const { booking, isBookingSpecificToTranslator } = sectionProps.details;
  const Rows = rowsByType[booking.type];
  // A type without an entry in the table gets no card, not even the notice that the booking is
  // meant for one interpreter.
  if (!Rows) return null;
  return (
    <Box>
      {isBookingSpecificToTranslator && (
        <Detail
          icon="information-circle-outline"
          title={get('SPECIFIC_BOOKING_SHORT_MESSAGE')}
          hasLine
        />
      )}
      <Rows {...sectionProps} />
    </Box>
  );
};

const OnSiteRows: Section = ({ details, actions }) => {
  const { booking, address } = details;
  // The booking's own instructions come first; only without them are directions put together from
  // the customer's data and the address.
  const directions =
    booking.instructions || entranceInstructions(details.customerDetails?.customer_data, address);
  // Each row asks for a line only if another one follows, so the last row ends without one.
  return (
    <>
      <Detail
        icon="people-outline"
        title={get('PHYSICAL_MODE')}
        subTitle={get('TYPE_OF_MISSION')}
        hasLine={!!address || !!directions}
      />
      {!!address && (
        <Detail
          isMain
          icon="location-outline"
          title={address}
          subTitle={get('ADDRESS')}
          onPress={actions.onClickAddress}
          hasLine={!!directions}
        />
      )}
      {!!directions && (
        <Detail
          icon="information-circle-outline"
          title={directions}
          subTitle={get('ADDRESS_DETAILS')}
        />
      )}
    </>
  );
};

/** A meeting at the customer's address, in which the interpreter takes part by video. */
const VideoOnSiteRows: Section = ({ details, actions }) => {
  // A missing address doesn't remove the row: it then shows the ADD_ADRESS text and can't be
  // pressed, as there is no place to open.
  const { address, isCustomer, isTranslator } = details;
  // Interpreters see the address everywhere. Others see it too, except in this one environment.
  const isAddressShown = isTranslator || Config.ENV !== 'ZEBAPP';
  return (
    <>
      <Detail
        icon="videocam-outline"
        title={get(isCustomer ? 'VIDEO_PHYSICAL_CUSTOMER' : 'VIDEO_PHYSICAL_INTERPRETER')}
        subTitle={get('TYPE_OF_MISSION')}
        hasLine={isAddressShown}
      />
      {isAddressShown && (
        <Detail
          isMain
          icon="location-outline"
          title={address ?? get('ADD_ADRESS')}
          subTitle={get('ADDRESS')}
          onPress={address ? actions.onClickAddress : undefined}
        />
      )}
    </>
  );
};

/**
 * Makes a section that ignores its props and draws one row. `get` is called when the row is drawn,
 * not when the table is set up, so the text is looked up afresh at each render.
 */
const typeRow =
  (icon: string, title: TextKey): Section =>
  () => <Detail icon={icon} title={get(title)} subTitle={get('TYPE_OF_MISSION')} />;

/**
 * Has to stand below the sections it names, because they are constants that can't be read before
 * their own lines have run. `TypeCard` may stand above it, since it reads the table only when it
 * is drawn. A new booking type needs an entry here to be shown.
 */
const rowsByType: Record<string, Section> = {
  [videoJitsi]: MeetingRows,
  [videoSkype]: MeetingRows,
  [videoPhysical]: VideoOnSiteRows,
  [phone]: typeRow('call-outline', 'TELEPHONE_MODE'),
  [textTranslations]: typeRow('document-text-outline', 'TEXT_TRANSLATION'),
  [physical]: OnSiteRows,
  [convey]: typeRow('chatbox-outline', 'CONVEYING_SERVICE'),
};

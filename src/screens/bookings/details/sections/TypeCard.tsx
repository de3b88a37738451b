import { BookingType } from '@/core/constants';
import { isListedEdition } from '@/core/isListedEdition';
import { get } from '@/i18n';
import { Box } from './Box';
import { MeetingRows } from './MeetingRows';
import { PhysicalAddress } from './PhysicalAddress';
import type { Section } from './props';
import { Row } from './Row';

const { phone, physical, videoJitsi, videoSkype, videoPhysical, convey, textTranslations } =
  BookingType;

/** An interpreter on a screen, in the customer's rooms. */
const VideoOnSite: Section = ({ details, actions }) => {
  const { address, isCustomer, isTranslator } = details;
  return (
    <>
      <Row
        icon="videocam-outline"
        title={get(isCustomer ? 'VIDEO_PHYSICAL_CUSTOMER' : 'VIDEO_PHYSICAL_INTERPRETER')}
        subTitle={get('TYPE_OF_MISSION')}
        hasLine
      />
      {(isTranslator || isListedEdition()) && (
        <Row
          icon="location-outline"
          title={address ?? get('ADD_ADRESS')}
          subTitle={get('ADDRESS')}
          onPress={address ? actions.onClickAddress : undefined}
        />
      )}
    </>
  );
};

const named =
  (icon: string, title: string): Section =>
  () => <Row icon={icon} title={get(title)} subTitle={get('TYPE_OF_MISSION')} />;

const rows: Record<string, Section> = {
  [videoJitsi]: MeetingRows,
  [videoSkype]: MeetingRows,
  [videoPhysical]: VideoOnSite,
  [phone]: named('call-outline', 'TELEPHONE_MODE'),
  [textTranslations]: named('document-text-outline', 'TEXT_TRANSLATION'),
  [physical]: PhysicalAddress,
  [convey]: named('chatbox-outline', 'CONVEYING_SERVICE'),
};

/** How and where it takes place: by phone, on site, in which meeting. */
export const TypeCard: Section = (both) => {
  const { booking, isBookingSpecificToTranslator } = both.details;
  const Rows = rows[booking.type];
  if (!Rows) return null;
  return (
    <Box>
      {isBookingSpecificToTranslator && (
        <Row
          icon="information-circle-outline"
          title={get('SPECIFIC_BOOKING_SHORT_MESSAGE')}
          hasLine
        />
      )}
      <Rows {...both} />
    </Box>
  );
};

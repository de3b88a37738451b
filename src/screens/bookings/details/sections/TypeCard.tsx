import { StyleSheet, View } from 'react-native';
import { Text } from '@/components';
import { BookingStatus, BookingType, VideoProvider } from '@/core/constants';
import { Config } from '@/core/config';
import { entranceInstructions } from '@/core/entranceInstructions';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import type { Details } from '../details';
import { Box, Detail, rowStyles, type Section } from './parts';

const { phone, physical, videoJitsi, videoSkype, videoPhysical, convey, textTranslations } =
  BookingType;

/** A meeting at the customer's address, with the interpreter on a screen. */
const VideoOnSite: Section = ({ details, actions }) => {
  const { address, isCustomer, isTranslator } = details;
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

/** How and where the booking takes place: by phone, on site or in a video meeting. */
export const TypeCard: Section = (both) => {
  const { booking, isBookingSpecificToTranslator } = both.details;
  const Rows = rows[booking.type];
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
      <Rows {...both} />
    </Box>
  );
};

/** The address of a meeting on site, and how to find the way in. */
const PhysicalAddress: Section = ({ details, actions }) => {
  const { booking, address } = details;
  if (booking.type !== BookingType.physical) return null;
  const directions =
    booking.instructions || entranceInstructions(details.customerDetails?.customer_data, address);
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

const { pending, temporaryPending, offered, toBePlanned, planned, assigned, started } =
  BookingStatus;

const isOneOf = (statuses: number[], { status_id }: Booking) => statuses.includes(status_id);

const isUpcoming = (booking: Booking) =>
  isOneOf([pending, temporaryPending, offered, toBePlanned, planned, assigned, started], booking);

/**
 * Customers can join the meeting before an interpreter is found, interpreters once they have the
 * job.
 */
export const isRoomOpen = ({ booking, videoBooking, isCustomer, isTranslator }: Details) =>
  (booking.type === videoJitsi || booking.type === videoSkype) &&
  !!videoBooking?.url &&
  (isCustomer
    ? isOneOf([pending, toBePlanned, planned, assigned, started], booking)
    : isTranslator && isOneOf([assigned, started], booking));

/** The platform of a video meeting, and the link to it. */
const MeetingRows: Section = (both) => {
  const roomRow = renderRoomRow(both);
  return (
    <>
      <Detail
        icon="tv-outline"
        title={get('VIDEO_APPLICATION')}
        subTitle={both.details.handleVideoTitle}
        isMain
        hasLine={!!roomRow}
      />
      {roomRow}
    </>
  );
};

const renderRoomRow: Section = ({ details, actions }) => {
  const { booking, isCustomer, videoBooking } = details;
  const isOpen = isRoomOpen(details);
  const canEnter = isOpen || (isCustomer && !!videoBooking?.url);
  const enter = canEnter ? actions.onClickVideoBooking : undefined;
  const icon = 'videocam-outline';
  if (videoBooking?.provider === VideoProvider.clinic24)
    return <Detail icon={icon} title={get('CLINIC_24_URL_INSTRUCTIONS')} onPress={enter} />;
  if (isOpen)
    return (
      <Detail icon={icon} onPress={enter}>
        <View style={styles.room}>
          <Text style={rowStyles.title}>{get('VIDEO_URL')}</Text>
          <Text style={styles.enter}>{get('OPEN_VIDEO_ROOM')}</Text>
        </View>
      </Detail>
    );
  const willOpen = isUpcoming(booking);
  return (
    (enter || willOpen) && (
      <Detail
        icon={icon}
        title={get('VIDEO_URL')}
        subTitle={willOpen ? get('VIDEO_ROOM_ASSIGNED_MESSAGE') : undefined}
        onPress={enter}
      />
    )
  );
};

/** How the interpreter travelled to the booking. */
export const TravelCard: Section = ({ details }) => {
  const { isTranslator, getTravelTime: travel, showTraveledBy: mode } = details;
  const { salarySettings, inconvenienceTime } = details;
  if (!isTranslator || !travel) return null;
  const isInconveniencePaid = !!salarySettings?.travel_setting?.pay_inconvenience_travel_time;
  return (
    <Box>
      <Detail icon={mode.icon} title={mode.title} subTitle={get('MODE')} />
      <Detail
        icon="time-outline"
        title={`${travel.travel_time ?? 0} min`}
        subTitle={get('TRAVEL_TIME')}
      />
      <Detail
        icon="compass-outline"
        title={`${travel.travel_distance ?? 0} km`}
        subTitle={get('NUM_KM')}
      />
      {isInconveniencePaid && !!inconvenienceTime && (
        <Detail
          icon="time-outline"
          title={`${Math.round(Number(inconvenienceTime) * 100) / 100} ${get('HOUR')}`}
          subTitle={get('INCONVENIENCE_TRAVEL_TIME')}
        />
      )}
    </Box>
  );
};

const typeRow =
  (icon: string, title: TextKey): Section =>
  () => <Detail icon={icon} title={get(title)} subTitle={get('TYPE_OF_MISSION')} />;

const rows: Record<string, Section> = {
  [videoJitsi]: MeetingRows,
  [videoSkype]: MeetingRows,
  [videoPhysical]: VideoOnSite,
  [phone]: typeRow('call-outline', 'TELEPHONE_MODE'),
  [textTranslations]: typeRow('document-text-outline', 'TEXT_TRANSLATION'),
  [physical]: PhysicalAddress,
  [convey]: typeRow('chatbox-outline', 'CONVEYING_SERVICE'),
};

const styles = StyleSheet.create({
  room: { gap: 8, alignItems: 'flex-start' },
  enter: {
    paddingVertical: 10,
    paddingHorizontal: 18,
    overflow: 'hidden',
    borderRadius: 20,
    backgroundColor: theme.colors.primary,
    color: theme.colors.white,
    fontFamily: theme.fonts.bold,
  },
});

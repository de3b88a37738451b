import { StyleSheet, View } from 'react-native';
import { Text } from '@/components';
import { BookingStatus, BookingType, VideoProvider } from '@/core/constants';
import { Config } from '@/core/config';
import { entranceInstructions } from '@/core/sharedHelpers';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import type { Details } from '../details';
import { Box, Detail, rowStyles, type Section } from './parts';

const { phone, physical, videoJitsi, videoSkype, videoPhysical, convey, textTranslations } =
  BookingType;

/** An interpreter on a screen, in the customer's rooms. */
const VideoOnSite: Section = ({ details, actions }) => {
  const { address, isCustomer, isTranslator } = details;
  return (
    <>
      <Detail
        icon="videocam-outline"
        title={get(isCustomer ? 'VIDEO_PHYSICAL_CUSTOMER' : 'VIDEO_PHYSICAL_INTERPRETER')}
        subTitle={get('TYPE_OF_MISSION')}
        hasLine
      />
      {(isTranslator || Config.ENV !== 'ZEBAPP') && (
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

/** How and where it takes place: by phone, on site, in which meeting. */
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

/** Where to go for a meeting on site. */
const PhysicalAddress: Section = ({ details, actions }) => {
  const { booking, address } = details;
  if (booking.type !== BookingType.physical) return null;
  const howToFind =
    booking.instructions || entranceInstructions(details.customerDetails?.customer_data, address);
  return (
    <>
      <Detail
        icon="people-outline"
        title={get('PHYSICAL_MODE')}
        subTitle={get('TYPE_OF_MISSION')}
        hasLine
      />
      {!!address && (
        <Detail
          isMain
          icon="location-outline"
          title={address}
          subTitle={get('ADDRESS')}
          onPress={actions.onClickAddress}
          hasLine={!!howToFind}
        />
      )}
      {!!howToFind && (
        <Detail
          icon="information-circle-outline"
          title={howToFind}
          subTitle={get('ADDRESS_DETAILS')}
        />
      )}
    </>
  );
};

const { pending, temporaryPending, offered, toBePlanned, planned, assigned, started } =
  BookingStatus;

const isOneOf = (statuses: number[], { status_id }: Booking) => statuses.includes(status_id);

const isAhead = (booking: Booking) =>
  isOneOf([pending, temporaryPending, offered, toBePlanned, planned, assigned, started], booking);

/** A customer may look into the room before anybody is found; an interpreter once it is theirs. */
export const isRoomOpen = ({ booking, videoBooking, isCustomer, isTranslator }: Details) =>
  (booking.type === videoJitsi || booking.type === videoSkype) &&
  !!videoBooking?.url &&
  (isCustomer
    ? isOneOf([pending, toBePlanned, planned, assigned, started], booking)
    : isTranslator && isOneOf([assigned, started], booking));

/** On which platform a meeting is held, and the way in. */
const MeetingRows: Section = (both) => (
  <>
    <Detail
      icon="tv-outline"
      title={get('VIDEO_APPLICATION')}
      subTitle={both.details.handleVideoTitle}
      isMain
      hasLine
    />
    <RoomRow {...both} />
  </>
);

const RoomRow: Section = ({ details, actions }) => {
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
  const isPromised = isAhead(booking);
  return (
    (enter || isPromised) && (
      <Detail
        icon={icon}
        title={get('VIDEO_URL')}
        subTitle={isPromised ? get('VIDEO_ROOM_ASSIGNED_MESSAGE') : undefined}
        onPress={enter}
      />
    )
  );
};

/** How the interpreter came. */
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
          title={`${inconvenienceTime} ${get('HOUR')}`}
          subTitle={get('INCONVENIENCE_TRAVEL_TIME')}
        />
      )}
    </Box>
  );
};

const named =
  (icon: string, title: TextKey): Section =>
  () => <Detail icon={icon} title={get(title)} subTitle={get('TYPE_OF_MISSION')} />;

const rows: Record<string, Section> = {
  [videoJitsi]: MeetingRows,
  [videoSkype]: MeetingRows,
  [videoPhysical]: VideoOnSite,
  [phone]: named('call-outline', 'TELEPHONE_MODE'),
  [textTranslations]: named('document-text-outline', 'TEXT_TRANSLATION'),
  [physical]: PhysicalAddress,
  [convey]: named('chatbox-outline', 'CONVEYING_SERVICE'),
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

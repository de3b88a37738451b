import { StyleSheet, View } from 'react-native';
import { Text } from '@/components';
import { BookingStatus, BookingType, VideoProvider } from '@/core/constants';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import type { Details } from '../details';
import type { Section } from './props';
import { Row, rowStyles } from './Row';

const { pending, temporaryPending, offered, toBePlanned, planned, assigned, started } =
  BookingStatus;

const { videoJitsi, videoSkype } = BookingType;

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
export const MeetingRows: Section = (both) => (
  <>
    <Row
      icon="tv-outline"
      title={get('VIDEO_APPLICATION')}
      subTitle={both.details.handleVideoTitle}
      isBold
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
    return <Row icon={icon} title={get('CLINIC_24_URL_INSTRUCTIONS')} onPress={enter} />;
  if (isOpen)
    return (
      <Row icon={icon} onPress={enter}>
        <View style={styles.room}>
          <Text style={rowStyles.title}>{get('VIDEO_URL')}</Text>
          <Text style={styles.enter}>{get('OPEN_VIDEO_ROOM')}</Text>
        </View>
      </Row>
    );
  const isPromised = isAhead(booking);
  return (
    (enter || isPromised) && (
      <Row
        icon={icon}
        title={get('VIDEO_URL')}
        subTitle={isPromised ? get('VIDEO_ROOM_ASSIGNED_MESSAGE') : undefined}
        onPress={enter}
      />
    )
  );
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

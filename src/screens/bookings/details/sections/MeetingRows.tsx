import { StyleSheet, View } from 'react-native';
import { Text } from '@/components';
import { BookingStatus, BookingType, VideoProvider } from '@/core/constants';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Details } from '../details';
import { Detail, rowStyles, type Section } from './parts';

const { videoJitsi, videoSkype } = BookingType;
const { pending, temporaryPending, offered, toBePlanned, planned, assigned, started } =
  BookingStatus;

const upcoming: number[] = [
  pending,
  temporaryPending,
  offered,
  toBePlanned,
  planned,
  assigned,
  started,
];
/** Customers can join the meeting before an interpreter is found. */
const openForCustomers: number[] = [pending, toBePlanned, planned, assigned, started];
const openForInterpreters: number[] = [assigned, started];

export function isRoomOpen({ booking, videoBooking, isCustomer, isTranslator }: Details) {
  const { type, status_id } = booking;
  const hasRoom = (type === videoJitsi || type === videoSkype) && !!videoBooking?.url;
  if (!hasRoom) return false;
  if (isCustomer) return openForCustomers.includes(status_id);
  return isTranslator && openForInterpreters.includes(status_id);
}

export const MeetingRows: Section = (sectionProps) => {
  const roomRow = renderRoomRow(sectionProps);
  return (
    <>
      <Detail
        icon="tv-outline"
        title={get('VIDEO_APPLICATION')}
        subTitle={sectionProps.details.handleVideoTitle}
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
  const willOpen = upcoming.includes(booking.status_id);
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

import { StyleSheet, View } from 'react-native';
import { Text } from '@/components';
import { BookingStatus, VideoProvider } from '@/core/constants';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Details } from '../details';
import type { Section } from './props';
import { Row } from './Row';

const { pending, toBePlanned, planned, assigned, started } = BookingStatus;

/** A customer may look into the room before anybody is found; an interpreter once it is theirs. */
function isRoomOpen({ booking, videoBooking, isCustomer, isTranslator }: Details) {
  const open: number[] = isCustomer
    ? [pending, toBePlanned, planned, assigned, started]
    : isTranslator
      ? [assigned, started]
      : [];
  return !!videoBooking?.url && open.includes(booking.status_id);
}

/** On which platform a meeting is held, and the way in. */
export const MeetingRows: Section = ({ details, actions }) => {
  const { booking, isCustomer, videoBooking, handleVideoTitle } = details;
  const isOpen = isRoomOpen(details);
  const isAtClinic = booking.video_booking?.provider === VideoProvider.clinic24;
  const canEnter = isOpen || (isCustomer && !!videoBooking?.url);
  return (
    <>
      <Row
        icon="tv-outline"
        title={get('VIDEO_APPLICATION')}
        subTitle={handleVideoTitle}
        isBold
        hasLine
      />
      <Row icon="videocam-outline" onPress={canEnter ? actions.onClickVideoBooking : undefined}>
        {isAtClinic ? (
          <Text style={styles.title}>{get('CLINIC_24_URL_INSTRUCTIONS')}</Text>
        ) : (
          <View style={styles.room}>
            <Text style={styles.title}>{get('VIDEO_URL')}</Text>
            {isOpen ? (
              <Text style={styles.enter}>{get('OPEN_VIDEO_ROOM')}</Text>
            ) : (
              <Text tag="h5" style={styles.later}>
                {get('VIDEO_ROOM_ASSIGNED_MESSAGE')}
              </Text>
            )}
          </View>
        )}
      </Row>
    </>
  );
};

const styles = StyleSheet.create({
  room: { gap: 8, alignItems: 'flex-start' },
  title: { color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  enter: {
    paddingVertical: 10,
    paddingHorizontal: 18,
    overflow: 'hidden',
    borderRadius: 20,
    backgroundColor: theme.colors.primary,
    color: theme.colors.white,
    fontFamily: theme.fonts.bold,
  },
  later: { color: theme.textColor.dark },
});

import { StyleSheet, View } from 'react-native';
import { Config } from '@/core/config';
import { get } from '@/i18n';
import { Box } from './Box';
import { GroupBookingRow } from './GroupBookingRow';
import type { Section } from './props';
import { Row } from './Row';

/** The bookings that have to be accepted with this one. */
export const GroupCard: Section = ({ details }) => {
  const { booking, isGroupBooking, isTranslator } = details;
  if (!isTranslator || !isGroupBooking || Config.MULTIPLE_BOOKINGS !== 'true') return null;
  return (
    <Box>
      <Row icon="information-circle-outline" title={get('GROUP_BOOKING_MESSAGE')} hasLine />
      <View style={styles.rows}>
        {booking.booking_group?.bookings?.map((member) => (
          <GroupBookingRow key={member.id} booking={member} />
        ))}
      </View>
    </Box>
  );
};

const styles = StyleSheet.create({ rows: { paddingHorizontal: 8 } });

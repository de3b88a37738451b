import { StyleSheet } from 'react-native';
import { Icon, PressArea, Text } from '@/components';
import { getInfo } from '@/core/appHelpers';
import { BookingStatus, BookingType } from '@/core/constants';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { checkIn } from './actions/checkIn';
import type { Details } from './details';

/** For the interpreter who stands at the customer's door. */
export function CheckInButton({ details }: { details: Details }) {
  const { booking, isTranslator, isOfAnother } = details;
  const isUnderWay =
    booking.status_id === BookingStatus.started && booking.type === BookingType.physical;
  if (!isTranslator || isOfAnother || !isUnderWay || !getInfo('CHECKIN')) return null;
  return (
    <PressArea onPress={() => checkIn(booking)} style={styles.button}>
      <Icon name="location-sharp" size={moderateScale(18)} color={theme.colors.white} />
      <Text style={styles.title}>Check-in</Text>
    </PressArea>
  );
}

const styles = StyleSheet.create({
  button: { flexDirection: 'row', alignItems: 'center', minHeight: 44, paddingRight: 12, gap: 4 },
  title: { color: theme.colors.white, fontFamily: theme.fonts.bold },
});

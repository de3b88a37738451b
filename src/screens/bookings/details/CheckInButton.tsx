import { StyleSheet } from 'react-native';
import { Icon, PressArea, Text } from '@/components';
import { AppStore } from '@/core/appStore';
import { askFirst } from '@/core/askFirst';
import { getInfo } from '@/core/config';
import { BookingStatus, BookingType } from '@/core/constants';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { platform } from '@/platform/device';
import { openSettings } from '@/platform/links';
import { askLocationPermission, checkLocationPermission } from '@/platform/location';
import type { Booking } from '@/store/bookings/records';
import { user } from '@/store/user';
import type { Details } from './details';

/** With this button, interpreters report that they have arrived at a session on site. */
export function CheckInButton({ details }: { details: Details }) {
  const { booking, isTranslator, isOfAnother } = details;
  const isInProgress =
    booking.status_id === BookingStatus.started && booking.type === BookingType.physical;
  if (!isTranslator || isOfAnother || !isInProgress || !getInfo('CHECKIN')) return null;
  return (
    <PressArea onPress={() => checkIn(booking)} style={styles.button}>
      <Icon name="location-sharp" size={moderateScale(18)} color={theme.colors.white} />
      <Text style={styles.title}>Check-in</Text>
    </PressArea>
  );
}

const checkIn = (booking: Booking) =>
  askFirst(
    'Are you sure you want to check-in?',
    () => void proceedWithCheckIn(booking).catch(offerSettings),
  );

async function proceedWithCheckIn({ id }: Booking) {
  if (await hasLocationPermission())
    AppStore.dispatch(user.actions.saveCurrentCoordinates({ booking_id: id, manualSave: true }));
  else offerSettings();
}

/** iOS asks for the permission by itself when the position is read. */
const hasLocationPermission = async () =>
  platform === 'ios' ||
  (await checkLocationPermission('whenInUse')) === 'authorized' ||
  (await askLocationPermission('whenInUse')) === 'authorized';

const offerSettings = () =>
  askFirst(
    'We need access to use your current location so that the travel times between different jobs can be calculated.',
    // Browsers can't open their settings.
    () => void openSettings().catch(() => showAlert(get('APP_NAME'), get('POSITION_NOT_FOUND'))),
    { yes: 'Open Settings' },
  );

const styles = StyleSheet.create({
  button: { flexDirection: 'row', alignItems: 'center', minHeight: 44, paddingRight: 12, gap: 4 },
  title: { color: theme.colors.white, fontFamily: theme.fonts.bold },
});

import { AppStore } from '@/core/appStore';
import { getInfo } from '@/core/appHelpers';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { platform } from '@/platform/device';
import { openSettings } from '@/platform/links';
import { askLocationPermission, checkLocationPermission } from '@/platform/location';
import type { Booking } from '@/store/bookings/records';
import { module as user } from '@/store/user';

const askForSettings = () =>
  showAlert(
    get('APP_NAME'),
    'We need access to use your current location so that the travel times between different jobs can be calculated.',
    [
      { text: get('NO'), style: 'cancel' },
      { text: 'Open Settings', onPress: () => void openSettings().catch(() => {}) },
    ],
  );

/** An iPhone asks by itself when the position is read. */
const mayLocate = async () =>
  platform === 'ios' ||
  (await checkLocationPermission('whenInUse')) === 'authorized' ||
  (await askLocationPermission('whenInUse')) === 'authorized';

async function proceedWithCheckIn({ id }: Booking) {
  if (await mayLocate())
    AppStore.dispatch(user.actions.saveCurrentCoordinates({ booking_id: id, manualSave: true }));
  else askForSettings();
}

/** Tells the agency that the interpreter has come to the place. */
export function checkIn(booking: Booking) {
  if (!getInfo('CHECKIN')) return;
  showAlert(get('APP_NAME'), 'Are you sure you want to check-in?', [
    { text: get('NO'), style: 'cancel' },
    { text: get('YES'), onPress: () => void proceedWithCheckIn(booking).catch(askForSettings) },
  ]);
}

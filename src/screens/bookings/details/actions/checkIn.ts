import { AppStore } from '@/core/appStore';
import { getInfo } from '@/core/appHelpers';
import { askFirst } from '@/core/askFirst';
import { platform } from '@/platform/device';
import { openSettings } from '@/platform/links';
import { askLocationPermission, checkLocationPermission } from '@/platform/location';
import type { Booking } from '@/store/bookings/records';
import { user } from '@/store/user';

const askForSettings = () =>
  askFirst(
    'We need access to use your current location so that the travel times between different jobs can be calculated.',
    () => void openSettings().catch(() => {}),
    { yes: 'Open Settings' },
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
  askFirst(
    'Are you sure you want to check-in?',
    () => void proceedWithCheckIn(booking).catch(askForSettings),
  );
}

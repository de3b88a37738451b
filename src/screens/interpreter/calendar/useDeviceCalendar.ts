import { useEffect, useEffectEvent, useState } from 'react';
import { askFirst } from '@/core/askFirst';
import { Config } from '@/core/config';
import { BookingCache } from '@/core/storage';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { askCalendarAccess } from '@/platform/calendar';
import { calendar } from '@/store/calendar';
import { DeviceCalendarService } from '@/store/calendar/device';
import { useActions } from '@/store/kit/useStore';

const cache = new BookingCache();

const mayUse = async () =>
  Config.NATIVE_CALENDAR !== 'false' &&
  (await DeviceCalendarService.checkAuthStatus().catch(() => false));

/** Whether bookings are copied into the device's calendar, and the switch for it. */
export function useDeviceCalendar() {
  const { setNativeAuthStatus, syncWithNativeCalendar, removeAllBookingsInNativeCalendar } =
    useActions(calendar);
  const [sync, setSync] = useState(false);

  /** Who refuses at first is asked once more; a yes to that question switches the copying on. */
  const askForAccess = async () => {
    if (Config.NATIVE_CALENDAR === 'false' || (await mayUse())) return;
    const isGranted = await askCalendarAccess().catch(() => false);
    setNativeAuthStatus(isGranted);
    if (!isGranted) return;
    cache.setCalenderSync(true);
    syncWithNativeCalendar();
  };
  const start = useEffectEvent(() => {
    void askForAccess();
    void cache.getCalenderSync().then((stored) => setSync(stored === true));
  });
  useEffect(() => start(), []);

  const switchOn = async () => {
    if (!(await mayUse())) return showAlert(get('APP_NAME'), get('CALENDAR_NOT_REACHED'));
    cache.setCalenderSync(true);
    syncWithNativeCalendar(() => setSync(true));
  };
  const switchOff = () => removeAllBookingsInNativeCalendar(() => setSync(false));

  const toggle = () =>
    askFirst(
      get(sync ? 'UNSYNC_CALENDER_WARNING' : 'SYNC_CALENDER_WARNING'),
      () => void (sync ? switchOff() : switchOn()),
      { yes: get('CONFIRM'), no: get('CANCEL') },
    );

  return { sync, toggle };
}

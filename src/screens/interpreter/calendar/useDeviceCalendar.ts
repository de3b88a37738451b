import { useEffect, useEffectEvent, useState } from 'react';
import { askFirst } from '@/core/askFirst';
import { Config } from '@/core/config';
import { BookingCache } from '@/core/storage';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { askCalendarAccess } from '@/platform/calendar';
import { calendar } from '@/store/calendar';
import { DeviceCalendarService } from '@/store/calendar/deviceCalendar';
import { useActions } from '@/store/kit/useStore';

const cache = new BookingCache();

const hasCalendarAccess = async () =>
  Config.NATIVE_CALENDAR !== 'false' &&
  (await DeviceCalendarService.checkAuthStatus().catch(() => false));

/** The switch that copies bookings to the device's calendar. */
export function useDeviceCalendar() {
  const { setNativeAuthStatus, syncWithNativeCalendar, removeAllBookingsInNativeCalendar } =
    useActions(calendar);
  const [sync, setSync] = useState(false);

  const switchOn = () => {
    cache.setCalenderSync(true);
    syncWithNativeCalendar((isDone) => {
      setSync(true);
      if (!isDone) showAlert(get('APP_NAME'), get('CALENDAR_COPY_FAILED'));
    });
  };
  const switchOff = () => removeAllBookingsInNativeCalendar(() => setSync(false));

  const requestAccess = async () => {
    if (Config.NATIVE_CALENDAR === 'false' || (await hasCalendarAccess())) return;
    const isGranted = await askCalendarAccess().catch(() => false);
    setNativeAuthStatus(isGranted);
    if (isGranted) switchOn();
  };
  const start = useEffectEvent(() => {
    void requestAccess();
    void cache.getCalenderSync().then((stored) => setSync(stored === true));
  });
  useEffect(() => start(), []);

  const toggle = () => {
    const change = async () => {
      if (sync) switchOff();
      else if (await hasCalendarAccess()) switchOn();
      else showAlert(get('APP_NAME'), get('CALENDAR_NOT_REACHED'));
    };
    askFirst(get(sync ? 'UNSYNC_CALENDER_WARNING' : 'SYNC_CALENDER_WARNING'), () => void change(), {
      yes: get('CONFIRM'),
      no: get('CANCEL'),
    });
  };

  return { sync, toggle };
}

import { openApp } from '@/core/appHelpers';
import { AppStore } from '@/core/appStore';
import { dayjs } from '@/core/dates';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { AppVersionService } from '@/store/app/versionService';
import { module as bookings } from '@/store/bookings';
import type { Acceptance } from '@/store/bookings/forms';
import type { TimeSlot } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { settled } from '@/store/kit/settled';

/** How far the store may be ahead of an app that still accepts what lies far ahead. */
const TOLERATED = 2;

/** Accepts what lies more than three days ahead, unless the app is too old for it. */
export async function acceptIfUpToDate(acceptance: Acceptance) {
  const found = await settled(AppVersionService.updateApp)();
  if (!found.ok) return;
  if (found.answer.difference <= TOLERATED)
    AppStore.dispatch(bookings.actions.acceptBooking(acceptance));
  else
    showAlert(get('APP_NAME'), get('NEW_APP_VERSION'), [
      { text: get('UPDATE'), onPress: () => void openApp() },
    ]);
}

/** Takes a booking at one of the other times that its customer offers. */
export function acceptSlot(id: number, slot: TimeSlot, onConfirmed: () => void) {
  const { date, start_time, end_time } = slot;
  const start = dayjs(`${date} ${start_time}`, 'YYYY-MM-DD HH:mm:ss');
  const accept = () => {
    onConfirmed();
    const { userDetails } = AppStore.getState().user;
    const acceptance: Acceptance = {
      is_flexible_booking: true,
      id,
      time_slot: start.format('YYYY-MM-DD HH:mm'),
      translator_id: userDetails?.translator_data?.translator_availability?.translator_id,
    };
    if (BookingRules.isBookingMoreThan72hours(start.toDate())) void acceptIfUpToDate(acceptance);
    else AppStore.dispatch(bookings.actions.getBookingsConflictWithBooking(acceptance));
  };
  showAlert(get('APP_NAME'), get('SUGGESTED_BOOKING_ALERT', { date, start_time, end_time }), [
    { text: get('NO'), style: 'cancel' },
    { text: get('YES'), onPress: accept },
  ]);
}

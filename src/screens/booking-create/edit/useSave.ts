import { AppStore } from '@/core/appStore';
import { askFirst } from '@/core/askFirst';
import { CrashReporter } from '@/core/crashReporter';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions } from '@/store/kit/useStore';
import { refusesNumber } from '../details/form';
import { changeOf } from './change';
import type { EditForm } from './fields';

/** Saves the change when the customer has agreed to it. */
export const useSave = (booking: Booking, form: EditForm) => {
  const { validateEditBooking } = useActions(bookings);

  const save = () => {
    const fields = form.get();
    if (refusesNumber(fields)) return;
    CrashReporter.logScreenWithAction(
      `Edit Booking - type: ${fields.type}; Booking#: ${booking.id}`,
    );
    const { user, translators } = AppStore.getState();
    const change = changeOf(booking, fields, {
      id: user.userDetails?.id,
      tenant: user.tenant,
      levels: translators.translatorLevels,
    });
    validateEditBooking(change, booking.status_id);
  };

  return () => askFirst(get('EDIT_BOOKING_CONFIRMATION'), save);
};

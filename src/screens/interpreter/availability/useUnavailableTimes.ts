import { askFirst } from '@/core/askFirst';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import { unavailableTime, type UnavailablePeriod } from '@/store/unavailableTime';
import type { Period } from './AddressSelector';
import { toTypeIds } from './periodTypes';

export function useUnavailableTimes() {
  const { newUnavailableTime, updateUnavailableTime, deleteUnavailableTime } =
    useActions(unavailableTime);
  const userId = useStore(({ user }) => user.userDetails?.id);

  const toRequest = (period: Period) => ({
    translator_id: userId!,
    address: period.address ?? '',
    unavailable_from: period.from,
    unavailable_until: period.to,
    description: period.description ?? '',
    booking_types: toTypeIds(period.selectedBookingTypes),
  });

  const add = () => {
    CrashReporter.logScreenWithAction('Add Unavailable Time');
    Router.open('addressSelector', {
      title: get('SET_TIMES'),
      instruction: get('ADDRESS_TIME_SELECTOR_HEADER'),
      subject: 'unavailable time',
      onFinished: (period: Period, formId: string) => newUnavailableTime(toRequest(period), formId),
    });
  };

  const remove = (id: number, onDeleted?: () => void) => {
    CrashReporter.logScreenWithAction('Delete Unavailable Time');
    const confirm = () => {
      deleteUnavailableTime(id);
      onDeleted?.();
    };
    askFirst(get('CONFIRM_DELETE'), confirm, { isDestructive: true });
  };

  const edit = (saved: UnavailablePeriod, onDeleted?: () => void) => {
    CrashReporter.logScreenWithAction('Edit Unavailable Time');
    Router.open('addressSelector', {
      title: get('SET_TIMES'),
      instruction: get('ADDRESS_TIME_SELECTOR_HEADER'),
      subject: `unavailable time ${saved.id}`,
      item: {
        address: saved.address,
        from: saved.unavailable_from,
        to: saved.unavailable_until,
        description: saved.description,
        bookingTypes: saved.translator_unavailable_booking_types,
      },
      onFinished: (period: Period, formId: string) =>
        updateUnavailableTime({ shown: saved, data: toRequest(period) }, formId),
      onDelete: () => remove(saved.id, onDeleted),
    });
  };

  return { add, edit, remove };
}

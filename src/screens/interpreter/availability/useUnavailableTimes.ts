import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import { unavailableTime } from '@/store/unavailableTime';
import type { UnavailablePeriod } from '@/store/unavailableTime';
import type { Period } from './AddressSelector';
import { askToDelete } from './askToDelete';
import { typesToSend } from './periodTypes';

type Held = Pick<
  UnavailablePeriod,
  'id' | 'unavailable_from' | 'unavailable_until' | 'translator_unavailable_booking_types'
> &
  Partial<UnavailablePeriod>;

const texts = () => ({
  title: get('SET_TIMES'),
  instruction: get('ADDRESS_TIME_SELECTOR_HEADER'),
});

/** Adds, changes and deletes the times in which an interpreter takes no bookings. */
export function useUnavailableTimes() {
  const { newUnavailableTime, updateUnavailableTime, deleteUnavailableTime } =
    useActions(unavailableTime);
  const userId = useStore(({ user }) => user.userDetails?.id);

  const bodyOf = (period: Period, before?: string[]) => ({
    translator_id: userId!,
    address: period.address ?? '',
    unavailable_from: period.from,
    unavailable_until: period.to,
    description: period.description ?? '',
    booking_types: typesToSend(period.selectedBookingTypes, before),
  });

  const add = () => {
    CrashReporter.logScreenWithAction('Add Unavailable Time');
    Router.open('addressSelector', {
      ...texts(),
      onFinished: (period: Period) => newUnavailableTime(bodyOf(period)),
    });
  };

  const remove = (id: number, onDeleted?: () => void) => {
    CrashReporter.logScreenWithAction('Delete Unavailable Time');
    askToDelete(() => {
      deleteUnavailableTime(id);
      onDeleted?.();
    });
  };

  const edit = (held: Held, onDeleted?: () => void) => {
    CrashReporter.logScreenWithAction('Edit Unavailable Time');
    const bookingTypes = held.translator_unavailable_booking_types ?? [];
    const before = bookingTypes.map(({ booking_type }) => booking_type);
    Router.open('addressSelector', {
      ...texts(),
      item: {
        address: held.address,
        from: held.unavailable_from,
        to: held.unavailable_until,
        description: held.description,
        bookingTypes,
      },
      onFinished: (period: Period) =>
        updateUnavailableTime({ ...bodyOf(period, before), id: held.id }),
      onDelete: () => remove(held.id, onDeleted),
    });
  };

  return { add, edit, remove };
}

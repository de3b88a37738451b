import { AppStore } from '@/core/appStore';
import type { BookingOrder } from '@/store/bookings/forms';
import type { BookingsState } from '@/store/bookings/state';

type Listed = BookingOrder & { rawData?: unknown };

/** Of several bookings in one order: those that were added, as they are sent. */
export const waitingOrders = (): BookingOrder[] => {
  const { localBookings } = AppStore.getState().bookings as BookingsState;
  return localBookings.map(({ rawData: _shown, ...order }: Listed) => order);
};

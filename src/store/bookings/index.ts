import type { Action } from '@/core/appStore';
import { defineModule } from '../kit';

export const module = defineModule({
  name: 'bookings',
  state: {},
  actions: {
    getMyBooking: (payload?: unknown): Action => ({ type: 'BOOKING_GET_MY_BOOKING', payload }),
  },
  mutations: {},
  sagas: [],
});

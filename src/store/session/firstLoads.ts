import type { ActionType } from '@/core/actionTypes';
import { put } from '../kit';

const lists: ActionType[] = [
  'UNAVAILABLETIME_GET_UNAVAILABLE_TIME',
  'AVAILABLETIME_GET_AVAILABLE_TIME',
  'GET_NOTIFICATIONS',
  'BOOKING_GET_PLANNED_BOOKINGS',
  'BOOKING_GET_MY_BOOKING',
  'BOOKING_GET_POTENTIAL_BOOKING',
  'BOOKING_GET_BOOKING_HISTORY',
  'BOOKING_GET_BOOKINGS_TO_REPORT',
  'BOOKING_GET_NEED_FEEDBACK',
  'BLOG_GET_BLOGS',
  'USER_GET_MY_ISSUES',
];

/** Loads every list of the account that has just become the current one. */
export function* firstLoads({ notifications = true } = {}) {
  for (const type of lists) if (notifications || type !== 'GET_NOTIFICATIONS') yield put({ type });
}

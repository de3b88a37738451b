import { BookingStatus } from '@/core/constants';
import type { Details } from '../details';

const { assigned, started, completed } = BookingStatus;
const inHand: number[] = [assigned, started, completed];

/** The message to be passed on, for its customer and for the interpreter who does it. */
export const conveyedOf = ({ booking, convey, isCustomer }: Details) =>
  isCustomer || inHand.includes(booking.status_id) ? convey : null;

import type { ComponentType } from 'react';
import type { Booking, Expense } from '@/store/bookings/records';

/** A scene that is opened for another record while it is there starts anew: no entry goes with it. */
export const perRecord =
  <Props extends { booking: Booking; expense?: Expense }>(Form: ComponentType<Props>) =>
  (props: Props) => <Form key={`${props.booking.id} ${props.expense?.id}`} {...props} />;

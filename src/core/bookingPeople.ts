import { firstRecord } from './serverValues';

export const bookingCustomer = <Customer extends object>(booking: {
  customer?: Customer | Customer[] | null;
}) => firstRecord(booking.customer);

/** The interpreter who has accepted the booking. */
export const bookingInterpreter = <Interpreter extends object>(booking: {
  assigned_translator?: Interpreter | Interpreter[] | null;
}) => firstRecord(booking.assigned_translator);

import { Config } from '@/core/config';
import type { OrderValidation } from './forms';

type Field =
  | 'booker_name'
  | 'reference'
  | 'staff_name'
  | 'lma'
  | 'additional_field'
  | 'instructions'
  | 'client_phone';

/** Which fields the customer's contract allows and requires in an order. */
export const readContract = (contract: OrderValidation['booking_field']) => {
  const has = (field: Field) =>
    !!contract?.[`${field}_enabled`] && !(field === 'lma' && Config.LMA === 'false');
  return {
    has,
    needs: (field: Field) => has(field) && !!contract?.[`${field}_required`],
    label: String(contract?.additional_field_label ?? ''),
    placeholder: String(contract?.additional_field_placeholder ?? ''),
    /** By contract, the booking takes place by phone if no interpreter can come. */
    isPhoneAgreed: !!contract?.force_phone_enabled,
    isPhoneEncouraged: !!contract?.encourage_phone_enabled,
    canTravelFurther: !!contract?.exceed_travel_time_enabled,
  };
};

export type ReadContract = ReturnType<typeof readContract>;

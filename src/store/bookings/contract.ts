import { Config } from '@/core/config';
import type { OrderValidation } from './forms';

type Asked =
  | 'booker_name'
  | 'reference'
  | 'staff_name'
  | 'lma'
  | 'additional_field'
  | 'instructions'
  | 'client_phone';

/** What the customer's contract lets an order say, and what it must say. */
export const readContract = (contract: OrderValidation['booking_field']) => {
  const has = (field: Asked) =>
    !!contract?.[`${field}_enabled`] && !(field === 'lma' && Config.LMA === 'false');
  return {
    has,
    needs: (field: Asked) => has(field) && !!contract?.[`${field}_required`],
    label: String(contract?.additional_field_label ?? ''),
    placeholder: String(contract?.additional_field_placeholder ?? ''),
    /** Where nobody can come, somebody phones. */
    isPhoneAgreed: !!contract?.force_phone_enabled,
    isPhoneEncouraged: !!contract?.encourage_phone_enabled,
    canTravelFurther: !!contract?.exceed_travel_time_enabled,
  };
};

export type ReadContract = ReturnType<typeof readContract>;

import { minutesFromNow, parse, plusMinutes, stamp } from '../clock.ts';
import { languageName } from './reference.ts';

/**
 * A booking as the agency keeps it: people stand in it by their ids.
 * What the app gets to see of it is made by `showBooking`.
 */
export interface Booking {
  id: number;
  type: string;
  status_id: number;
  due: string;
  duration: number;
  from_language_id: number;
  is_immediate: boolean;
  customer_id: number;
  translator_id: number | null;
  planned_translator_id: number | null;
  specific_translator_ids: number[];
  /** Interpreters whose chance has passed, who asked for it all the same, and who said no. */
  missed_by: number[];
  reserved_by: number[];
  rejected_by: number[];
  /** Reported by the interpreter, "HH:mm:ss". */
  session_time: string | null;
  /** Starts that the customer offers instead of a fixed time. */
  slot_starts: string[];
  /** The many further fields that the app only shows. */
  [field: string]: any;
}

export const statuses: Record<number, string> = {
  1: 'pending',
  2: 'assigned',
  3: 'started',
  4: 'completed',
  5: 'cancelled',
  6: 'late_cancelled',
  7: 'compensation',
  8: 'expired',
  9: 'not_carried_out_interpreter',
  10: 'not_carried_out_customer',
  11: 'temporary_pending',
  12: 'late_cancelled_customer',
  13: 'late_cancelled_customer_interpreter',
  14: 'to_be_planned',
  15: 'planned',
  16: 'offered',
  23: 'in_review',
  24: 'declined',
};

/** What a seed or a test says of a booking; everything else has a plain default. */
export type BookingStart = Partial<Booking> &
  Pick<
    Booking,
    'id' | 'type' | 'status_id' | 'due' | 'duration' | 'from_language_id' | 'customer_id'
  >;

export function makeBooking(start: BookingStart): Booking {
  const created = stamp(plusMinutes(parse(start.due), -3 * 24 * 60));
  return {
    is_immediate: false,
    translator_id: null,
    planned_translator_id: null,
    specific_translator_ids: [],
    missed_by: [],
    reserved_by: [],
    rejected_by: [],
    created_at: created < stamp(new Date()) ? created : stamp(minutesFromNow(-60)),
    updated_at: created < stamp(new Date()) ? created : stamp(minutesFromNow(-60)),
    to_language_id: 72,
    language_name: languageName(start.from_language_id),
    alternative_languages: [],
    presumptive_translator: null,
    address: null,
    city: null,
    coordinates: null,
    instructions: null,
    gender: null,
    countries_required: false,
    reference: `VC-${start.id}`,
    booker_name: null,
    staff_name: null,
    lma: null,
    additional_field: null,
    additional_field_label: null,
    parent_booking_id: null,
    probable_cancel_status: null,
    is_compensation: false,
    booking_group: null,
    booking_group_id: null,
    session_time: null,
    break_minutes: 0,
    translator_reported_session_time: 0,
    session_time_report_counter: 0,
    video_booking: null,
    convey: null,
    text_translation: null,
    messages: null,
    travel_time: null,
    pays_travel: false,
    slot_starts: [],
    notification_types: [{ id: start.id, type: 'email', recipient: 'bokning@example.com' }],
    is_exclusive: false,
    exclusive_until: null,
    ...start,
  };
}

import type { Booking as AppBooking } from '../../src/store/bookings/records.ts';
import {
  daysFromToday,
  minutesFromNow,
  parseDateTime,
  addMinutes,
  formatDateTime,
} from '../clock.ts';
import { ARABIC } from './languages.ts';
import { KARIN } from './people.ts';

/** Types with a fixed time, at which people meet or call. */
export const MEETING_TYPES = ['phone', 'physical', 'video', 'video_skype', 'video_physical'];
export const BOOKING_TYPES = [...MEETING_TYPES, 'convey', 'text_translation'];

export const Status = {
  pending: 1,
  assigned: 2,
  started: 3,
  completed: 4,
  cancelled: 5,
  late_cancelled: 6,
  compensation: 7,
  expired: 8,
  not_carried_out_interpreter: 9,
  not_carried_out_customer: 10,
  temporary_pending: 11,
  late_cancelled_customer: 12,
  late_cancelled_customer_interpreter: 13,
  to_be_planned: 14,
  planned: 15,
  offered: 16,
  in_review: 23,
  declined: 24,
} as const;

export type StatusCode = keyof typeof Status;

export const findStatusCode = (id: number) =>
  (Object.keys(Status) as StatusCode[]).find((code) => Status[code] === id)!;

/** A file of a booking, with all fields that the app sent. */
export interface Attachment {
  id: number;
  name: string;
  path: string;
  /** The file extension, such as "pdf". */
  type: string;
  [field: string]: unknown;
}

export interface TimeSlot {
  date: string;
  start_time: string;
  end_time: string;
}

export interface TextTranslation {
  id: number;
  /** The state of the translation itself. Interpreters can submit it at status 1, 2 and 9. */
  status: number;
  status_code: string;
  can_resubmit_file: boolean;
  translator_resubmit_attempt: number;
  is_asking_price: boolean;
  is_express: boolean;
  is_stamped: boolean;
  is_confidential: boolean;
  is_scribonyx: boolean;
  /** The price, with two decimals. "0.00" until it is set. */
  cost: string;
  deliver_with: string;
  descriptions: string;
  additional_text: string | null;
  translated_text: string | null;
  words_amount: number;
  phone: string;
  files: (Attachment & { pivot: { submission_type: string; words_count: number } })[];
}

export interface TravelTime {
  id: number;
  traveled_by: 'transit' | 'driving' | 'bicycling' | 'walking';
  /** The travel time in minutes. */
  travel_time: number;
  travel_distance: number;
  comment: string;
  travel_time_update_counter: number;
}

export type Provider = NonNullable<NonNullable<AppBooking['video_booking']>['provider']>;

/**
 * A booking as the server stores it, with the ids of people, levels and languages.
 * `serializeBooking` creates the version for the app.
 */
export interface Booking {
  id: number;
  type: AppBooking['type'];
  status_id: number;
  due: string;
  /** The booked duration in minutes. */
  duration: number;
  from_language_id: number;
  to_language_id: number;
  alternative_language_ids: number[];
  is_immediate: boolean;
  created_at: string;
  updated_at: string;

  customer_id: number;
  translator_id: number | null;
  planned_translator_id: number | null;
  /** The interpreter who had to leave the booking because the customer changed it. */
  presumptive_translator_id: number | null;
  partner_interpreter: { name: string; accepted_via: string } | null;
  is_locked_to_partner: boolean;

  /** Interpreters that the customer has requested by name. */
  specific_translator_ids: number[];
  /** "male", "female", or null for any. */
  gender: string | null;
  translator_level_ids: number[];
  language_pair_levels: string[];
  training_ids: number[];
  countries: string[];
  countries_required: boolean;

  /** Interpreters who are the only ones to see the offer until `exclusive_until`. */
  exclusive_to: number[];
  exclusive_until: string | null;
  /** Interpreters who didn't accept the offer while only they could see it. */
  missed_by: number[];
  /** Interpreters who want the booking if no other interpreter can take it. */
  reserved_by: number[];
  rejected_by: number[];

  /** Alternative start times of a flexible booking, in addition to `due`. */
  time_slots: TimeSlot[];
  booking_group_id: number | null;
  same_translator: boolean;
  parent_booking_id: number | null;
  probable_cancel_status: number | null;
  is_compensation: boolean;
  direct_salary: boolean;

  address: string | null;
  city: string | null;
  coordinates: string | null;
  instructions: string | null;
  booker_name: string | null;
  staff_name: string | null;
  staff_phone: string | null;
  client_phone: string | null;
  reference: string | null;
  lma: string | null;
  additional_field: string | null;
  additional_field_label: string | null;
  notification_types: { type: 'email' | 'fax' | 'sms'; recipient: string }[];
  message_to_translator: string | null;
  messages: { id: number; message: string; files: Attachment[] } | null;
  video_booking: { id: number; provider: Provider; url: string } | null;
  convey: {
    id: number;
    message: string;
    phone: string;
    email: string;
    additional_info: string | null;
    files: Attachment[];
  } | null;
  text_translation: TextTranslation | null;

  /**
   * The length of the session as "HH:mm:ss". `translator_reported_session_time` is 1 after the
   * interpreter has corrected it, `session_time_report_counter` counts corrections and
   * confirmations.
   */
  session_time: string | null;
  break_minutes: number;
  session_comment: string | null;
  translator_reported_session_time: number;
  session_time_report_counter: number;
  pays_travel: boolean;
  travel_time: TravelTime | null;
  salary_items: Record<string, unknown>[];
}

export const listStarts = ({ due, time_slots }: Booking) => [
  due,
  ...time_slots.map(({ date, start_time }) => `${date} ${start_time}`),
];

export const endOf = ({ due, duration }: Booking, start = due) =>
  formatDateTime(addMinutes(parseDateTime(start), duration));

export const minutesUntilStart = ({ due }: Booking) =>
  (parseDateTime(due).getTime() - Date.now()) / 60_000;

/** From this many hours before the start, a booking can only be cancelled by phone. */
export const lateCancellationHours = ({ type }: Booking) =>
  ['physical', 'video_physical'].includes(type) ? 48 : 24;

export const isLateToCancel = (booking: Booking) =>
  minutesUntilStart(booking) < lateCancellationHours(booking) * 60;

/** The fields that a new booking must have. All others have defaults. */
type BookingStart = Partial<Booking> &
  Pick<
    Booking,
    'id' | 'type' | 'status_id' | 'due' | 'duration' | 'from_language_id' | 'customer_id'
  >;

export const pendingPhoneBooking = (changes: Partial<Booking> & Pick<Booking, 'id'>) =>
  buildBooking({
    type: 'phone',
    status_id: Status.pending,
    due: formatDateTime(daysFromToday(1, '10:00')),
    duration: 60,
    from_language_id: ARABIC,
    customer_id: KARIN,
    ...changes,
  });

export function buildBooking(start: BookingStart): Booking {
  const early = formatDateTime(addMinutes(parseDateTime(start.due), -3 * 24 * 60));
  const created = early < formatDateTime(new Date()) ? early : formatDateTime(minutesFromNow(-60));
  return {
    to_language_id: 72,
    alternative_language_ids: [],
    is_immediate: false,
    created_at: created,
    updated_at: created,
    translator_id: null,
    planned_translator_id: null,
    presumptive_translator_id: null,
    partner_interpreter: null,
    is_locked_to_partner: false,
    specific_translator_ids: [],
    gender: null,
    translator_level_ids: [],
    language_pair_levels: ['non-certified'],
    training_ids: [],
    countries: [],
    countries_required: false,
    exclusive_to: [],
    exclusive_until: null,
    missed_by: [],
    reserved_by: [],
    rejected_by: [],
    time_slots: [],
    booking_group_id: null,
    same_translator: false,
    parent_booking_id: null,
    probable_cancel_status: null,
    is_compensation: false,
    direct_salary: false,
    address: null,
    city: null,
    coordinates: null,
    instructions: null,
    booker_name: null,
    staff_name: null,
    staff_phone: null,
    client_phone: null,
    reference: null,
    lma: null,
    additional_field: null,
    additional_field_label: null,
    notification_types: [],
    message_to_translator: null,
    messages: null,
    video_booking: null,
    convey: null,
    text_translation: null,
    session_time: null,
    break_minutes: 0,
    session_comment: null,
    translator_reported_session_time: 0,
    session_time_report_counter: 0,
    pays_travel: false,
    travel_time: null,
    salary_items: [],
    ...start,
  };
}

import { withoutSeconds } from '@/core/clockTimes';
import { BookingType } from '@/core/constants';
import { dayjs } from '@/core/dates';
import type { Booking } from '@/store/bookings/records';
import type { ConveyOrder } from '@/store/bookings/forms';

export type Message = {
  /** Until when it has to have arrived: "YYYY-MM-DD" and "HH:mm:ss". */
  date: string;
  time: string;
  message: string;
  instructions: string;
  phone: string;
};

/** Whole minutes that are left. */
export const leadOf = ({ date, time }: Message) =>
  dayjs(`${date} ${withoutSeconds(time)}`).diff(dayjs().startOf('minute'), 'minutes');

const named = ['booker_name', 'staff_name', 'staff_phone', 'reference'] as const;

/** The order of a message that takes the place of a booking, for the same people. */
export function messageInstead(booking: Booking, form: Message): ConveyOrder {
  const { from_language_id, language_name, notification_types, convey } = booking;
  const files = convey?.files ?? [];
  return {
    date: form.date,
    time: form.time,
    from_language_id: from_language_id!,
    lanuage: { id: from_language_id!, name: language_name ?? '' },
    type: BookingType.convey,
    duration: 30,
    is_immediate: 0,
    ...Object.fromEntries(named.flatMap((name) => (booking[name] ? [[name, booking[name]]] : []))),
    convey_files: files,
    message_files: files,
    ...(notification_types?.length && { notification_types }),
    gender: '',
    translator_levels: [],
    convey: {
      message: form.message,
      phone: form.phone,
      ...(form.instructions && { additional_info: form.instructions }),
      ...(convey?.email && { email: convey.email }),
    },
  };
}

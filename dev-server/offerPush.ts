import type { Booking } from './seed/booking.ts';
import type { Data } from './data.ts';
import type { Notice } from './notify.ts';
import { findConflicts } from './schedule.ts';
import type { Person } from './seed/people.ts';

const isOff = (setting: unknown) => setting === false || setting === '0';

const isNight = () => {
  const hour = new Date().getHours();
  return hour >= 22 || hour < 6;
};

/**
 * Whether the interpreter's settings allow a notification of an offer that overlaps their bookings.
 */
function acceptsOverlap(interpreter: Person, booking: Booking, overlapping: Booking[]) {
  const accepts = (kind: 'group' | 'single' | 'longer' | 'physical' | 'remote') =>
    interpreter.translator_data![`accept_${kind}_booking_on_conflicted_times`];
  if (booking.booking_group_id) return accepts('group');
  const isLonger = overlapping.every((each) => each.duration < booking.duration);
  return (
    accepts('single') &&
    accepts(booking.type.includes('physical') ? 'physical' : 'remote') &&
    // With "longer", the interpreter only wants offers that last longer than their own bookings.
    (isLonger || !accepts('longer'))
  );
}

function chooseType(interpreter: Person, booking: Booking) {
  if (booking.specific_translator_ids.includes(interpreter.id)) {
    return 'specific-translator-potential-booking';
  }
  if (booking.is_immediate) return 'emergency-potential-booking';
  return booking.time_slots.length ? 'potential-time-slots-booking' : 'potential-booking';
}

/**
 * The type and sound of the push notification for an offer. Empty if the interpreter's settings
 * exclude it.
 */
export function createOfferPush(
  data: Data,
  interpreter: Person,
  booking: Booking,
): Pick<Notice, 'push' | 'sound'> {
  const { notify, notify_emergency, notify_nighttime } =
    interpreter.translator_notification_setting;
  if (!notify) return {};
  if (booking.is_immediate && !notify_emergency) return {};
  if (isNight() && !notify_nighttime) return {};

  const type = chooseType(interpreter, booking);
  const findPreference = (name: string) =>
    interpreter.user_notification_preference.find(
      ({ template }) => template.template_name === name,
    );
  // If there are no settings for this type of offer, use those for `potential_booking`.
  const preference =
    findPreference(type.replaceAll('-', '_')) ?? findPreference('potential_booking');
  if (isOff(preference?.send_push) || isOff(interpreter.preferences.sendPush)) return {};

  const overlapping = findConflicts(data, interpreter, booking);
  if (overlapping.length && !acceptsOverlap(interpreter, booking, overlapping)) return {};
  return { push: type, sound: preference?.ios_sound_file };
}

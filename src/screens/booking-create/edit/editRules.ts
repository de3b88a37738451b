import { BookingStatus, VideoProvider, type BookingTypeCode } from '@/core/constants';
import { dayjs, timeUntil } from '@/core/dates';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { showMessage } from '@/store/kit';
import { needsAddress } from '../parts/bookingTypes';
import type { OrderFields, OrderForm } from '../parts/order';

const { pending, assigned, planned, toBePlanned } = BookingStatus;

const hasStatus = ({ status_id }: Booking, ...statuses: number[]) => statuses.includes(status_id);

/** Whether language, time, booking type and interpreter levels can still be changed. */
export const canChangeRequirements = (booking: Booking) =>
  hasStatus(booking, pending, assigned, planned, toBePlanned);

/**
 * Once an interpreter has accepted, the address is only shown for `video_physical`, or if the
 * customer changes a phone or video booking to a meeting on site.
 */
export const showsPlace = (booking: Booking, type: BookingTypeCode) => {
  if (hasStatus(booking, assigned))
    return type === 'video_physical' || (type === 'physical' && !needsAddress(booking.type));
  return hasStatus(booking, pending, planned, toBePlanned) && needsAddress(type);
};

export const showsCity = (booking: Booking, type: BookingTypeCode) =>
  type === 'physical' && showsPlace(booking, type);

export const showsLink = (booking: Booking, type: BookingTypeCode) =>
  type === 'video_skype' &&
  (canChangeRequirements(booking) || booking.video_booking?.provider === VideoProvider.clinic24);

export const hasAdditionalField = ({ additional_field, additional_field_label }: Booking) =>
  additional_field !== undefined && additional_field_label !== null;

const HOUR_MS = 3_600_000;

/**
 * Whether an accepted booking is in its late-cancellation period, which locks most of its fields.
 */
export const isTooLateToChange = ({ status_id, due, late_cancellation_rule: rule }: Booking) => {
  if (!rule || status_id !== assigned) return false;
  const hours = Number.parseInt(String(rule.hours), 10);
  return timeUntil(due) < hours * HOUR_MS;
};

export const fieldsLockedLate = (booking: Booking): (keyof OrderFields)[] =>
  isTooLateToChange(booking)
    ? [
        'languageId',
        'selectedCountries',
        'countries_required',
        'dueDate',
        'startTime',
        'type',
        'address',
        'city',
        'skypeBookingVideoApp',
        'videoUrl',
        'preferences',
        'emails',
      ]
    : [];

export const lockRules = (booking: Booking): Pick<OrderForm, 'isLocked' | 'warnIfLocked'> => ({
  isLocked: () => isTooLateToChange(booking),
  warnIfLocked(field) {
    if (!isTooLateToChange(booking)) return false;
    const time = dayjs(booking.due).format('YYYY-MM-DD HH:mm:ss');
    const label = get('DISABLED_DUETO_LATE_CANCEL', { time, fieldName: get(field).trim() });
    showMessage('warning', label);
    return true;
  },
});

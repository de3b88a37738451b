import { hasFields } from '@/core/hasFields';
import { get } from '@/i18n';
import type { OrderValidation } from '../forms';

/** Whether to order what looks the same as a booking that there is already; nothing to ask without one. */
export const questionAbout = ({ booking_exists: similar }: OrderValidation) =>
  hasFields(similar) &&
  get('BOOKING_EXIST_MESSAGE', {
    language: similar.language_name,
    date: similar.due_date,
    time: similar.due_time,
    bookingId: similar.id,
  });

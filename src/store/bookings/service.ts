import { authHeaders } from '@/core/authHeaders';
import { Config } from '@/core/config';
import { ApiEndpoints } from '@/core/endpoints';
import { HttpClient } from '@/core/httpClient';
import { parsedError } from '@/core/serviceError';
import type { Booking } from './records';

const appended = () =>
  ['acceptable_booking_dates']
    .concat(Config.TWENTY_FOUR_HOUR_SETTING === 'true' ? '24_hour_email_setting' : [])
    .join(',');

const included = () =>
  [
    Config.MULTIPLE_BOOKINGS === 'true' ? 'booking_group' : '',
    'countries',
    'travel_time',
    'feedback',
    'alternativeLanguages',
    'customer',
    'assigned_translator',
    'specific_translators',
    'video_booking',
    'convey.files',
    'text_translation.files',
    'messages.files',
    'issues.type',
    'translator_trainings',
    'notificationTypes',
    'translator_levels',
    'planned_translator.translator.translator_data',
    'language_pair_levels',
  ].join(',');

/** The requests on bookings. */
export const BookingApi = {
  async getBookingById(id: number | string): Promise<Booking> {
    try {
      const { data } = await HttpClient.get(
        `${ApiEndpoints.bookings}/${encodeURIComponent(id)}?&append=${appended()}&include=${included()}`,
        { headers: await authHeaders() },
      );
      return data.data.booking;
    } catch (failure) {
      throw parsedError(failure);
    }
  },
};

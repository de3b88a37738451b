import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { ApiEndpoints, pathSegment } from '@/core/endpoints';
import { authorised } from '../authorised';
import { locale } from '../locale';
import { parsed } from '../parsed';
import type { Booking, SipRecord } from './records';

type Id = number | string;

const pathOf = (id: Id) => `${ApiEndpoints.bookings}/${pathSegment(id)}`;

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

const inLists = 'video_booking,municipality_name,customer_type,booking_time_slots';

/** Requests that answer with their failure: an immediate call goes on without some of them. */
const orFailure =
  <Answer>(operation: (booking: Pick<Booking, 'id'>) => Promise<Answer>) =>
  async (booking: Pick<Booking, 'id'>): Promise<Answer | Error> => {
    try {
      return await operation(booking);
    } catch (failure) {
      return failure as Error;
    }
  };

/** The requests on bookings. */
export const BookingApi = {
  getBookingById: parsed(async (id: number | string): Promise<Booking> => {
    const { data } = await authorised.get(
      `${ApiEndpoints.bookings}/${pathSegment(id)}?&append=${appended()}&include=${included()}`,
    );
    return data.data.booking;
  }),
};

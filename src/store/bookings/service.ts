import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { ApiEndpoints, pathSegment, type Id } from '@/core/http/endpoints';
import { hasFields } from '@/core/hasFields';
import { authorised } from '../kit/authorised';
import { locale } from '../kit/locale';
import { parsed } from '../kit/parsed';
import type { Booking, SipRecord } from './records';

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
  getBookingById: parsed(async (id: Id): Promise<Booking> => {
    const query = `&append=${appended()}&include=${included()}`;
    return (await authorised.get(`${pathOf(id)}?${query}`)).data.data.booking;
  }),

  /** What was over within the last month. */
  historyForCalendar: parsed(async (): Promise<{ data: { bookings: Booking[] } }> => {
    const [from, to] = [dayjs().subtract(1, 'month'), dayjs()].map((day) =>
      day.format('YYYY-MM-DD'),
    );
    const query = `all=true&sort=-due&include=${inLists}&filter[date_range]=due,${from},${to}`;
    const { data: answer } = await authorised.get(`${ApiEndpoints.bookings}/historic?${query}`);
    return answer.data?.bookings ? answer : { data: { bookings: [] } };
  }),

  /** Fails with what the back-end says, whose `data` has a message for each wrong field. */
  async createBooking(booking: object): Promise<{ booking: Booking }> {
    try {
      return (await authorised.post(ApiEndpoints.bookings, booking)).data.data;
    } catch (failure: any) {
      const answer = failure?.response?.data;
      // A gateway's page says nothing about the order.
      throw hasFields(answer) ? answer : failure;
    }
  },

  /** The customer did not need the interpreter. */
  customerEscaped: parsed(
    async ({ id }: Pick<Booking, 'id'>) =>
      (await authorised.post(`${pathOf(id)}/invalidate?locale=${locale()}`)).data.data,
  ),

  /** Leaves the booking to the partner's interpreters. */
  lockBookingToLanguageLine: orFailure(
    async ({ id }) => (await authorised.post(`${pathOf(id)}/lock-to-language-partner`)).data.data,
  ),
  /** The partner's interpreter has taken the call. */
  assignToLanguageLine: orFailure(
    async ({ id }): Promise<Booking> =>
      (await authorised.post(`${pathOf(id)}/assign-to-language-partner`)).data.data.booking,
  ),
  /** How to call the partner's interpreters. */
  generateSipRecord: orFailure(
    async ({ id }): Promise<SipRecord> =>
      (await authorised.get(`${pathOf(id)}/sip-record`)).data.data,
  ),
};

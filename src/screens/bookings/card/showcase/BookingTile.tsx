/*
 * Showcase examples of `BookingTile`, from ordinary bookings of each type to long texts and
 * damaged records. `cards` turns a list of partial bookings into a render function, filling the
 * gaps through `makeBooking`; the examples state only what sets them apart. Spreading helpers such
 * as `pending` keeps a status id and its code in step.
 */
import { View } from 'react-native';
import type { Example } from '@/components/showcase';
import { dayjs } from '@/core/dates';
import type { Booking } from '@/store/bookings/records';
import { BookingTile, type BookingTileProps } from '..';
import { makeBooking } from '../testing/bookings';

/**
 * One function for all tiles, so its identity stays the same between renders, as `CallbackAction`
 * asks.
 */
const nothing = () => {};
/**
 * Returns both fields that describe a status, for spreading into a booking. The code doubles as
 * the name, so the showcase displays codes rather than translated names.
 */
const status = (status_id: number, code: string) => ({ status_id, status: { code, name: code } });
const pending = status(1, 'pending');

/**
 * `more` applies to each tile of an example and is spread last, so it can also replace the
 * callback. `changes` likewise wins over the default id, as in the example with long names.
 */
const cards =
  (bookings: Partial<Booking>[], more: Partial<BookingTileProps> = {}) =>
  () => (
    <View>
      {bookings.map((changes, index) => (
        <BookingTile
          key={index}
          booking={makeBooking({ id: 5001 + index, ...changes })}
          callbackAction={nothing}
          {...more}
        />
      ))}
    </View>
  );

/**
 * Named after the field so that the shorthand property works in the example of types.
 */
const text_translation = { id: 1, from_language: 'Somaliska', to_language: 'Svenska' };
/**
 * Computed once at import, two hours ahead, so that the countdown has time left when the showcase
 * opens. A fixed date would sooner or later show only the ended state.
 */
const hour = dayjs().add(2, 'hours').format('YYYY-MM-DD HH:mm:ss');
const slot = { date: '2027-01-04', start_time: '10:00:00', end_time: '11:00:00' };

/**
 * Several values are picked for their edge cases. The convey booking starts at 23:30 and lasts 60
 * minutes, so it ends at 00:30 in the next year. The group has an empty `bookings` array, which is
 * truthy and so still brings up the group note. The long example sets a parent booking,
 * compensation and direct payment together, the three conditions that `noticesOf` checks.
 */
export default [
  {
    title: 'All types',
    render: cards([
      { type: 'phone', duration: 30, language_name: 'Dari' },
      { type: 'physical' },
      { type: 'video', duration: 60 },
      { type: 'video_skype', video_booking: { provider: 'ms_teams' } },
      { type: 'video_physical', duration: 45 },
      { type: 'convey', due: '2026-12-31 23:30:00', duration: 60 },
      { type: 'text_translation', duration: 0, text_translation },
    ]),
  },
  {
    title: 'Offered to this interpreter alone; with several times; asked for by the customer',
    render: cards([
      { ...pending, is_exclusive: true, exclusive_until: hour },
      { ...pending, is_exclusive: true, exclusive_until: '2026-01-01 10:00:00' },
      { ...pending, booking_time_slots: [slot] },
      {
        ...pending,
        booking_group_id: 77,
        booking_group: { same_translator: true, bookings: [] },
      },
      { ...pending, specific_translators: [{ translator_id: undefined }] },
    ]),
  },
  {
    title: 'Missed, and asked for',
    render: cards([pending, { ...pending, reserved: true }], { isMissedBooking: true }),
  },
  {
    title: 'All statuses',
    render: cards([
      status(3, 'started'),
      {
        ...status(4, 'completed'),
        feedback: [],
        customer: { id: 1 },
        assigned_translator: { id: 1 },
      },
      status(5, 'cancelled'),
      status(6, 'late_cancelled'),
      status(8, 'expired'),
      status(9, 'not_carried_out_interpreter'),
      status(10, 'not_carried_out_customer'),
      status(11, 'temporary_pending'),
      status(12, 'late_cancelled_customer'),
      status(13, 'late_cancelled_customer_interpreter'),
      status(14, 'to_be_planned'),
      status(15, 'planned'),
      status(23, 'in_review'),
      status(24, 'declined'),
    ]),
  },
  {
    title: 'Long names, and everything that can be noted',
    render: cards([
      {
        id: 1048576,
        due: '2027-11-30 08:15:00',
        language_name: 'Kurdiska (nordkurdiska, kurmanji)',
        alternative_languages: [{ language_id: 1 }, { language_id: 2 }],
        municipality_name: 'Stockholms stads utbildningsförvaltning',
        customer_type: { id: 1, name: 'Barn- och ungdomspsykiatrin' },
        parent_booking_id: 4711,
        is_compensation: true,
        direct_salary: true,
      },
    ]),
  },
  {
    title: 'Damaged records',
    // Built without `makeBooking`, so no defaults fill the gaps. The first record has only an id;
    // the second has a `due` that isn't a date, and a video type without its `video_booking`. The
    // casts are needed because neither is a valid `Booking`.
    render: () => (
      <View>
        <BookingTile booking={{ id: 5001 } as Booking} callbackAction={nothing} />
        <BookingTile
          booking={
            { id: 5002, type: 'video_skype', status_id: 99, due: 'soon' } as unknown as Booking
          }
          callbackAction={nothing}
        />
      </View>
    ),
  },
] satisfies Example[];

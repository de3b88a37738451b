/*
 * Showcase examples of `BookingItem`, grouped by the list the card stands in, since the list
 * decides its buttons. Sample bookings come from `makeBooking` with a few changes each, except for
 * one bare record.
 */
import { View } from 'react-native';
import type { Example } from '@/components/showcase';
import { BookingListType } from '@/core/constants';
import type { Booking } from '@/store/bookings/records';
import { BookingItem } from '..';
import type { ListType } from '../itemButtons';
import { makeBooking } from '../testing/bookings';

const nothing = () => {};
const customer = { id: 1, customer_data: { customer_type: { id: 1, name: 'Sjukvård' } } };

/**
 * Returns a render function, so bookings are built when an example is rendered, not at import. Ids
 * count up from 5001, and `changes` is spread last so that an example can replace the id or the
 * customer.
 */
const cards = (bookingType: ListType, bookings: Partial<Booking>[]) => () => (
  <View>
    {bookings.map((changes, index) => (
      <BookingItem
        key={index}
        data={makeBooking({ id: 5001 + index, customer, ...changes })}
        bookingType={bookingType}
        callbackAction={nothing}
      />
    ))}
  </View>
);

export default [
  {
    title: 'Planned',
    render: cards(BookingListType.plannedBookings, [
      { status_id: 15, status: { code: 'planned', name: 'Planned' } },
      {
        type: 'text_translation',
        text_translation: { id: 1, from_language: 'Somaliska', to_language: 'Svenska' },
      },
    ]),
  },
  {
    title: 'Own bookings, one of them under way',
    render: cards(BookingListType.myBooking, [
      { type: 'phone' },
      { type: 'convey', status_id: 3, status: { code: 'started', name: 'Started' } },
    ]),
  },
  {
    title: 'Asked for by the customer',
    render: cards(BookingListType.potentialBooking, [
      { status_id: 1, specific_translators: [{ translator_id: undefined }] },
    ]),
  },
  {
    title: 'A damaged record',
    // Bypasses `makeBooking`, whose defaults would hide the damage: the card gets nothing but an
    // id, and no list either.
    render: () => <BookingItem data={{ id: 5001 } as Booking} callbackAction={nothing} />,
  },
] satisfies Example[];

/*
 * Shows the sheet of offered times with a taken slot between two free ones, held open because its
 * handlers do nothing.
 */
import { View } from 'react-native';
import type { Example } from '@/components/showcase';
import { makeBooking } from '@/screens/bookings/card/testing/bookings';
import { SlotSheet } from '../SlotSheet';

const nothing = () => {};
/**
 * `more` is spread last, so it can replace the defaults: the second slot below turns `can_accept`
 * to false and adds its reason.
 */
const slot = (date: string, more = {}) => ({
  date,
  start_time: '08:30:00',
  end_time: '10:00:00',
  can_accept: true,
  ...more,
});
const acceptable_booking_dates = [
  slot('2027-01-04'),
  slot('2027-01-05', { can_accept: false, reason: 'booking_conflict', conflict_booking: 5009 }),
  slot('2027-01-06'),
];
const booking = makeBooking({ acceptable_booking_dates, is_flexible_booking: true });

const sheet = (isSelectable: boolean) => () => (
  <View style={{ height: 700 }}>
    <SlotSheet
      isOpen
      isSelectable={isSelectable}
      booking={booking}
      onClose={nothing}
      onAccept={nothing}
    />
  </View>
);

export default [
  { title: 'Offered to an interpreter', height: 760, render: sheet(true) },
] satisfies Example[];

/*
 * Shows the times of a booking: the reported session, the slots to choose from, the break and the
 * longest paid travel. Each row has its own condition, and `Row` leaves out those whose title is
 * empty.
 */
import { Config } from '@/core/config';
import { BookingStatus, BookingType, BreakTimeOptions } from '@/core/constants';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import type { Section } from './props';
import { Row } from './Row';
import { SlotsList } from './SlotsList';

const { pending, started, assigned, completed } = BookingStatus;

/**
 * A break is named only once the booking is past pending, assigned and started. No break, 0
 * minutes, or a length that isn't among the options gives `undefined`, and so no row.
 */
const breakText = ({ status_id, break_minutes }: Booking) =>
  [pending, started, assigned].some((each) => each === status_id) || !break_minutes
    ? undefined
    : BreakTimeOptions.find(({ value }) => value === break_minutes)?.name;

/** The times that were reported, that can be chosen from, and that are paid for. */
export const TimeRows: Section = ({ details }) => {
  const { booking, bookingTimeSlots, isFlexibleBooking, isAwaited } = details;
  // The travel row appears even before its message is there: "…" stands in while details are
  // awaited, and an empty subtitle if none came.
  const { canShowTravelTime, travelTimeMessage } = details;
  // Conveying a message has no session, so its time is left out even when completed.
  const isReported = booking.status_id === completed && booking.type !== BookingType.convey;
  return (
    <>
      {isReported && (
        <Row icon="stopwatch-outline" title={booking.session_time} subTitle={get('SESSION_TIME')} />
      )}
      {isFlexibleBooking && (
        <Row icon="time-outline" subTitle={get('ALL_TIME_SLOTS')}>
          <SlotsList bookingTimeSlots={bookingTimeSlots} />
        </Row>
      )}
      <Row icon="cafe-outline" title={breakText(booking)} subTitle={get('BREAK_TIME')} />
      {canShowTravelTime && Config.SHOW_MAX_TRAVEL_TIME === 'true' && (
        <Row
          icon="car-outline"
          title={get('MAX_TRAVEL_TIME')}
          subTitle={travelTimeMessage || (isAwaited ? '…' : '')}
        />
      )}
    </>
  );
};

/*
 * Chooses the notices around a booking card and leaves their look to `Notice` and the countdown to
 * `ExclusiveOffer`. `NoticesAbove` deals with the group and the state of a pending offer, while
 * `NoticesBelow` renders what `noticesOf` collects for the booking and the current user.
 */
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { isPending, isTaken } from '@/store/bookings/rules';
import { ExclusiveOffer } from './ExclusiveOffer';
import { Notice, type NoticeProps } from './Notice';

type Props = { booking: Booking; isMissedBooking?: boolean };

export function NoticesAbove({ booking, isMissedBooking }: Props) {
  const { booking_group, booking_group_id, exclusive_until, reserved } = booking;
  // Falls back to the id of the group itself when the booking has no `booking_group_id`.
  const groupNotice = !!booking_group?.same_translator && booking_group.bookings && (
    <Notice
      text={`${get('GROUP_BOOKING_TITLE')} # ${booking_group_id ?? booking_group.id}`}
      background={theme.colors.blue}
    />
  );
  if (!isPending(booking)) return groupNotice;
  // Being missed outranks being exclusive, so no offer is shown for a missed booking.
  if (isMissedBooking)
    return (
      <>
        {groupNotice}
        <Notice
          text={get(reserved ? 'YOU_RESERVED_THIS_JOB' : 'YOU_MISSED_THE_CHANCE')}
          background={theme.colors.lightPrimary}
        />
      </>
    );
  // A new end gives a new key, which remounts the offer and discards the state of the old one.
  return booking.is_exclusive ? (
    <ExclusiveOffer key={exclusive_until} until={exclusive_until}>
      {groupNotice}
    </ExclusiveOffer>
  ) : (
    groupNotice
  );
}

export function noticesOf(booking: Booking): NoticeProps[] {
  const { parent_booking_id: bookingId, is_compensation, direct_salary } = booking;
  const { isTranslator } = AppStore.getState().user;
  const isJob = isTranslator && isTaken(booking);
  // Filled in display order; stays empty when nothing applies, and `NoticesBelow` then renders
  // nothing.
  const notices: NoticeProps[] = [];
  // Tests for null rather than truthiness, so an id of 0 still counts.
  if (bookingId != null && Config.ENV !== 'ZEBAPP') {
    const key = isTranslator ? 'SHADOW_BOOKING_MESSAGE' : 'SHADOW_BOOKING_MESSAGE_CUSTOMER';
    notices.push({ text: get(key, { bookingId }) });
  }
  if (isJob && is_compensation) notices.push({ text: get('COMPENSATION_FOR_PREV_BOOKING_FAILED') });
  if (isJob && direct_salary)
    notices.push({ icon: 'md-cash', text: get('REQUEST_PAYMENT_TO_CUSTOMER') });
  return notices;
}

export const NoticesBelow = ({ booking }: Props) =>
  noticesOf(booking).map((notice) => <Notice key={notice.text} {...notice} />);

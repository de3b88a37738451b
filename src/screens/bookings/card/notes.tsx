import { AppStore } from '@/core/appStore';
import { BookingStatus } from '@/core/constants';
import { isListedEdition } from '@/core/isListedEdition';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { ExclusiveOffer } from './ExclusiveOffer';
import { Note } from './Note';
import { isPending } from './texts';

type Props = { booking: Booking; isMissedBooking?: boolean };

/** For whom the booking is there, and for how long. */
export function NotesAbove({ booking, isMissedBooking }: Props) {
  const { booking_group, booking_group_id, exclusive_until, reserved } = booking;
  const group = booking_group?.same_translator && booking_group.bookings && (
    <Note
      text={`${get('GROUP_BOOKING_TITLE')} # ${booking_group_id ?? booking_group.id}`}
      background={theme.colors.blue}
    />
  );
  if (!isPending(booking)) return group;
  if (isMissedBooking)
    return (
      <>
        {group}
        <Note
          text={get(reserved ? 'YOU_RESERVED_THIS_JOB' : 'YOU_MISSED_THE_CHANCE')}
          background={theme.colors.lightPrimary}
        />
      </>
    );
  return booking.is_exclusive ? (
    <ExclusiveOffer key={exclusive_until} until={exclusive_until}>
      {group}
    </ExclusiveOffer>
  ) : (
    group
  );
}

const { assigned, started, completed } = BookingStatus;

export type Notice = { icon?: string; text: string };

/** What one has to know before the job, and for the pay. */
export function noticesOf(booking: Booking): Notice[] {
  const { parent_booking_id: bookingId, is_compensation, direct_salary, status_id } = booking;
  const { isTranslator } = AppStore.getState().user;
  const isTaken = isTranslator && [assigned, started, completed].some((each) => each === status_id);
  const notices: (Notice | false | null | undefined)[] = [
    bookingId != null &&
      isListedEdition() && {
        text: get(isTranslator ? 'SHADOW_BOOKING_MESSAGE' : 'SHADOW_BOOKING_MESSAGE_CUSTOMER', {
          bookingId,
        }),
      },
    isTaken && is_compensation && { text: get('COMPENSATION_FOR_PREV_BOOKING_FAILED') },
    isTaken && direct_salary && { icon: 'md-cash', text: get('REQUEST_PAYMENT_TO_CUSTOMER') },
  ];
  return notices.filter((notice) => !!notice);
}

export const NotesUnder = ({ booking }: Props) =>
  noticesOf(booking).map((notice) => <Note key={notice.text} {...notice} />);

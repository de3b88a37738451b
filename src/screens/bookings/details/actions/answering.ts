import { AppStore } from '@/core/appStore';
import { askFirst } from '@/core/askFirst';
import { logAction } from '@/core/logAction';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import { suggestion } from '../../slots/acceptSlot';
import type { Details } from '../details';

const { rejectBooking, rejectPlannedBooking, reserveBooking, unReserveBooking } = bookings.actions;

export const confirmRejection = (reject: () => void) =>
  askFirst(get('CONFIRM_REJECT_BOOKING'), reject, { title: get('CONFIRM') });

/** What an interpreter says to an offer. */
export const answering = ({ booking, isGroupBooking }: Details, hideSlots: () => void) => ({
  onClickAcceptBooking() {
    logAction('Accept Booking', booking);
    const inTheWay = (booking.booking_group?.bookings ?? []).filter(
      ({ translator_schedule }) => translator_schedule?.acceptable === false,
    );
    if (isGroupBooking && inTheWay.length) {
      hideSlots();
      return Router.open('multiBookingConfirmationModal', {
        booking,
        conflictedBookings: inTheWay,
        conflictedWithBookings: inTheWay.flatMap(
          ({ translator_schedule }) => translator_schedule?.booking ?? [],
        ),
      });
    }

    const { due_date: date, due_time: start_time, end_time } = booking;
    const accept = () => {
      hideSlots();
      AppStore.dispatch(bookings.actions.getBookingsConflictWithBooking(booking));
    };
    askFirst(suggestion({ date, start_time, end_time }), accept, {
      yes: get('ACCEPT'),
      no: get('CANCEL'),
    });
  },

  onClickReserve() {
    logAction('Reserve Booking', booking);
    AppStore.dispatch(reserveBooking(booking));
  },
  onClickUnReserve() {
    logAction('UnReserve Booking', booking);
    AppStore.dispatch(unReserveBooking(booking));
  },
  onClickIgnoreBooking() {
    logAction('Ignore Booking', booking);
    Router.pop();
  },
  onClickRejectBooking() {
    logAction('Reject Booking', booking);
    confirmRejection(() => AppStore.dispatch(rejectBooking(booking)));
  },
  onClickRejectPlannedBooking() {
    logAction('Reject Planned Booking', booking);
    confirmRejection(() => AppStore.dispatch(rejectPlannedBooking({ booking })));
  },
});

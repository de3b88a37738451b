import { AppStore } from '@/core/appStore';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { module as bookings } from '@/store/bookings';
import { logAction } from '../../card/actions';
import { suggestion } from '../../slots/acceptSlot';
import type { Details } from '../details';

const { rejectBooking, rejectPlannedBooking, reserveBooking, unReserveBooking } = bookings.actions;

export const confirmRejection = (reject: () => void) =>
  showAlert(get('CONFIRM'), get('CONFIRM_REJECT_BOOKING'), [
    { text: get('NO'), style: 'cancel' },
    { text: get('YES'), onPress: reject },
  ]);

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
    showAlert(get('APP_NAME'), suggestion({ date, start_time, end_time }), [
      { text: get('CANCEL'), style: 'cancel' },
      {
        text: get('ACCEPT'),
        onPress() {
          hideSlots();
          AppStore.dispatch(bookings.actions.getBookingsConflictWithBooking(booking));
        },
      },
    ]);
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

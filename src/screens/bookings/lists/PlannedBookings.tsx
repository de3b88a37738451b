import { useEffect } from 'react';
import { RecordList, useLoadFailure } from '@/components';
import { AppStore } from '@/core/appStore';
import { BookingActions, BookingListType } from '@/core/constants';
import { isListedEdition } from '@/core/isListedEdition';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { BookingItem, BookingTile } from '../card';
import { answering, open } from './cardActions';
import { ListFrame } from './ListFrame';

const answer = answering({
  [BookingActions.view]: open('bookingDetails'),
  [BookingActions.reject]: (booking) =>
    AppStore.dispatch(bookings.actions.rejectPlannedBooking({ booking })),
});

const draw = (booking: Booking) =>
  isListedEdition() ? (
    <BookingTile booking={booking} callbackAction={answer} />
  ) : (
    <BookingItem
      data={booking}
      bookingType={BookingListType.plannedBookings}
      callbackAction={answer}
    />
  );

/** The jobs that the agency has planned for an interpreter, who can turn them down. */
export function PlannedBookings() {
  const { planned, isFetching } = useStore(({ bookings }) => ({
    planned: bookings.plannedBookings,
    isFetching: bookings.isFetchingPlannedBookings,
  }));
  const { getLocalPlannedBookings, getPlannedBookings } = useActions(bookings);
  useEffect(() => {
    getLocalPlannedBookings();
    getPlannedBookings();
  }, [getLocalPlannedBookings, getPlannedBookings]);

  const error = useLoadFailure(planned, isFetching);

  return (
    <ListFrame>
      <RecordList
        items={planned}
        renderItem={draw}
        isLoading={isFetching}
        onRefresh={getPlannedBookings}
        emptyText={get('NO_PLANNED_BOOKINGS')}
        error={error}
      />
    </ListFrame>
  );
}

import { useEffect } from 'react';
import { SceneFrame, RecordList, useLoadFailure } from '@/components';
import { BookingStatus } from '@/core/constants';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { BookingTile } from '../card';
import { answerOver } from './cardActions';

const draw = (booking: Booking) => (
  <BookingTile
    booking={booking}
    callbackAction={answerOver}
    isDashboard={booking.status_id === BookingStatus.completed}
  />
);

/** This month's bookings about which the user still has something to tell. */
export function BookingToReportOn() {
  const { toReport, isFetching } = useStore(({ bookings }) => ({
    toReport: bookings.bookingsToReport,
    isFetching: bookings.isFetchingBookingsToReport,
  }));
  const { getBookingsToReport, getLocalBookingsToReport } = useActions(bookings);
  useEffect(() => {
    getLocalBookingsToReport();
    getBookingsToReport();
  }, [getBookingsToReport, getLocalBookingsToReport]);

  const error = useLoadFailure(toReport, isFetching);

  return (
    <SceneFrame>
      <RecordList
        items={toReport}
        renderItem={draw}
        isLoading={isFetching}
        onRefresh={getBookingsToReport}
        emptyText={get('NOTHING_TO_REPORT')}
        error={error}
        emptyIcon="checkmark-done-outline"
      />
    </SceneFrame>
  );
}

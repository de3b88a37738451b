import { useCallback, useEffect } from 'react';
import { RecordList, SceneFrame, useLoadFailure, useLoadOnReturn } from '@/components';
import { AppStore } from '@/core/appStore';
import { BookingActions, BookingListType, BookingStatus } from '@/core/constants';
import { Config } from '@/core/config';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { BookingItem, BookingTile, TILE_HEIGHT } from '../card';
import {
  createActionHandler,
  handlePastBooking,
  confirmRejection,
  openScene,
} from '../cardActions';
import { ListFrame } from './ListFrame';
import { usePagination } from './usePagination';
import { useSharedFilter } from './useSharedFilter';

const renderPast = (booking: Booking) => (
  <BookingTile booking={booking} callbackAction={handlePastBooking} />
);

export function HistoricBooking() {
  const { history, isFetching, isTranslator } = useStore(({ bookings, user }) => ({
    history: bookings.historyBookings,
    isFetching: bookings.isFetchingHistory,
    isTranslator: user.isTranslator,
  }));
  const { getHistory, getLocalHistory } = useActions(bookings);
  const load = useCallback((page?: number) => void getHistory({ page }), [getHistory]);
  const { meta, data } = history;
  useEffect(() => {
    // Show cached bookings until the server responds.
    if (!meta) getLocalHistory();
  }, [meta, getLocalHistory]);
  const pages = usePagination(data.bookings, meta, load);
  const error = useLoadFailure('BOOKING_GET_BOOKING_HISTORY');
  const filter = useSharedFilter({
    load: pages.refresh,
    isLoading: isFetching && !meta,
    params: { hideCustomerField: true },
  });

  return (
    <ListFrame
      title={isTranslator ? 'HISTORIC_BOOKING' : 'HISTORIC_BOOKING_CUSTOMER'}
      renderButton={filter.renderButton}
    >
      <RecordList
        key={filter.key}
        items={pages.rows}
        renderItem={renderPast}
        rowHeight={TILE_HEIGHT}
        isLoading={isFetching}
        onRefresh={pages.refresh}
        onNextPage={pages.loadNext}
        emptyText={get(filter.isFiltered ? 'NOTHING_MATCHES' : 'NO_PAST_BOOKINGS')}
        error={error}
      />
    </ListFrame>
  );
}

const handlePlanned = createActionHandler({
  [BookingActions.view]: openScene('bookingDetails'),
  [BookingActions.reject]: (booking) =>
    confirmRejection(booking, () =>
      AppStore.dispatch(bookings.actions.rejectPlannedBooking({ booking })),
    ),
});

const renderPlanned = (booking: Booking) =>
  Config.ENV === 'ZEBAPP' ? (
    <BookingItem
      data={booking}
      bookingType={BookingListType.plannedBookings}
      callbackAction={handlePlanned}
    />
  ) : (
    <BookingTile booking={booking} callbackAction={handlePlanned} />
  );

/** Jobs that the agency has planned for an employed interpreter, who can reject them. */
export function PlannedBookings() {
  const { planned, isFetching } = useStore(({ bookings }) => ({
    planned: bookings.plannedBookings,
    isFetching: bookings.isFetchingPlannedBookings,
  }));
  const { getLocalPlannedBookings, getPlannedBookings } = useActions(bookings);
  useLoadOnReturn(() => {
    getLocalPlannedBookings();
    getPlannedBookings();
  });

  const error = useLoadFailure('BOOKING_GET_PLANNED_BOOKINGS');

  return (
    <ListFrame>
      <RecordList
        items={planned}
        renderItem={renderPlanned}
        rowHeight={TILE_HEIGHT}
        isLoading={isFetching}
        onRefresh={getPlannedBookings}
        emptyText={get('NO_PLANNED_BOOKINGS')}
        error={error}
      />
    </ListFrame>
  );
}

const renderToReport = (booking: Booking) => (
  <BookingTile
    booking={booking}
    callbackAction={handlePastBooking}
    isDashboard={booking.status_id === BookingStatus.completed}
  />
);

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

  const error = useLoadFailure('BOOKING_GET_BOOKINGS_TO_REPORT');

  return (
    <SceneFrame>
      <RecordList
        items={toReport}
        renderItem={renderToReport}
        rowHeight={TILE_HEIGHT}
        isLoading={isFetching}
        onRefresh={getBookingsToReport}
        emptyText={get('NOTHING_TO_REPORT')}
        error={error}
        emptyIcon="checkmark-done-outline"
      />
    </SceneFrame>
  );
}

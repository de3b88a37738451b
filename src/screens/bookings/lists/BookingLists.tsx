import { useCallback, useEffect, useMemo, useState } from 'react';
import {
  RecordList,
  SceneFrame,
  SectionHeader,
  useLoadFailure,
  useLoadOnReturn,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { BookingActions, BookingListType, BookingStatus } from '@/core/constants';
import { EventBus } from '@/core/eventBus';
import { Config } from '@/core/config';
import { get, type TextKey } from '@/i18n';
import { bookings } from '@/store/bookings';
import type { Booking, MyBookings } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { useCancelSheet } from '../cancel/CancelSheet';
import { BookingItem, BookingTile, TILE_HEIGHT } from '../card';
import {
  createActionHandler,
  createActiveBookingHandler,
  handlePastBooking,
  confirmRejection,
  openScene,
} from '../cardActions';
import { useNotDoneReason } from '../details/NotDoneForm';
import { ListFrame, usePagination, useSharedFilter } from './ListFrame';

type Section = 'emergency' | 'normal';

const noBookings: Booking[] = [];

/**
 * The number of bookings that aren't immediate, on all pages. Before the first response, the number
 * of cached ones.
 */
const countOf = ({ emergency, normal, meta }: MyBookings) =>
  meta ? meta.pagination.total - emergency.length : normal.length || undefined;

type MyBookingProps = {
  /**
   * The job that the interpreter has just accepted. The list opens the section that contains it.
   */
  accepted?: Pick<Booking, 'is_immediate'>;
};

/** The user's current bookings in two sections: immediate bookings, and the others. */
export function MyBooking({ accepted }: MyBookingProps) {
  const { allEmergencies, mine, isFetching, isTranslator } = useStore(({ bookings, user }) => ({
    allEmergencies: bookings.myEmergencyBookings,
    mine: bookings.myBookings,
    isFetching: bookings.isFetching,
    isTranslator: user.isTranslator,
  }));
  const { meta } = mine;
  const { getLocalMyBooking, getMyBooking } = useActions(bookings);
  const load = useCallback((page?: number) => void getMyBooking({ page }), [getMyBooking]);
  useEffect(() => {
    // Show cached bookings until the server responds.
    if (!meta) getLocalMyBooking();
  }, [meta, getLocalMyBooking]);
  const pages = usePagination(mine.normal, meta, load);
  const error = useLoadFailure('BOOKING_GET_MY_BOOKING');
  const filter = useSharedFilter(pages.refresh, isFetching && !meta);
  const { reload } = filter;
  // Reload when the user returns from Scribonyx, where they may have submitted a translation.
  useEffect(() => EventBus.on('refreshBookingList', reload), [reload]);

  const emergencies = filter.isFiltered ? mine.emergency : allEmergencies;
  const hasOnlyEmergencies = emergencies.length > 0 && mine.normal.length === 0;
  // Open the section of the accepted job (an immediate one begins within minutes), or the section
  // with the bookings that match the filter.
  const initialSection: Section =
    accepted?.is_immediate || (filter.isFiltered && hasOnlyEmergencies) ? 'emergency' : 'normal';
  const [chosen, setChosen] = useState<{ filter: string; section?: Section }>();
  const section = chosen?.filter === filter.key ? chosen.section : initialSection;
  const isEmergency = section === 'emergency';
  const { cancelInSteps, cancelSheet } = useCancelSheet();
  const { askReason, reasonForm } = useNotDoneReason();
  const renderTile = useMemo(() => {
    const handleAction = createActiveBookingHandler(isEmergency, { cancelInSteps, askReason });
    return (booking: Booking) => <BookingTile booking={booking} callbackAction={handleAction} />;
  }, [isEmergency, cancelInSteps, askReason]);

  const renderHeader = (own: Section, title: TextKey, count?: number) => (
    <SectionHeader
      title={get(title)}
      count={count}
      isOpen={section === own}
      onPress={() => setChosen({ filter: filter.key, section: section === own ? undefined : own })}
    />
  );
  const noBookingsText = isTranslator ? 'NO_BOOKINGS_INTERPRETER' : 'NO_BOOKINGS_CUSTOMER';
  // Only show the text for an empty list if both sections are empty.
  const isEmpty = emergencies.length === 0 && mine.normal.length === 0;
  const normalHeader = renderHeader('normal', 'REGULAR_BOOKING', countOf(mine));

  return (
    <>
      <ListFrame
        title={isTranslator ? 'MY_BOOKING' : 'MY_BOOKING_CUSTOMER2'}
        renderButton={filter.renderButton}
      >
        <RecordList
          key={filter.key}
          header={
            <>
              {renderHeader(
                'emergency',
                'EMERGENCY_BOOKING',
                meta ? emergencies.length : undefined,
              )}
              {!isEmergency && normalHeader}
            </>
          }
          footer={isEmergency && normalHeader}
          items={section ? { emergency: emergencies, normal: pages.rows }[section] : noBookings}
          renderItem={renderTile}
          rowHeight={TILE_HEIGHT}
          isLoading={isFetching}
          onRefresh={pages.refresh}
          onNextPage={pages.loadNext}
          emptyText={
            section && isEmpty
              ? get(filter.isFiltered ? 'NOTHING_MATCHES' : noBookingsText)
              : undefined
          }
          error={error}
        />
      </ListFrame>
      {!isTranslator && cancelSheet}
      {reasonForm}
    </>
  );
}

const renderPast = (booking: Booking) => (
  <BookingTile booking={booking} callbackAction={handlePastBooking} />
);

const filterParams = { hideCustomerField: true };

/** Past bookings, the latest first. The user can rate them and report times and expenses. */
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
  const filter = useSharedFilter(pages.refresh, isFetching && !meta, filterParams);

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

/** Jobs that the agency has planned for an interpreter, who can reject them. */
export function PlannedBookings() {
  const { planned, isFetching } = useStore(({ bookings }) => ({
    planned: bookings.plannedBookings,
    isFetching: bookings.isFetchingPlannedBookings,
  }));
  const { getLocalPlannedBookings, getPlannedBookings } = useActions(bookings);
  useLoadOnReturn(['subPlannedBookings', 'subBookingDetails'], () => {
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

/** This month's bookings on which the user can still report. */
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

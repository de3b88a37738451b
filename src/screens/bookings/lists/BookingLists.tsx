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
  open,
} from '../cardActions';
import { useNotDoneReason } from '../details/NotDoneForm';
import { ListFrame, usePagination, useSharedFilter } from './ListFrame';

type Section = 'emergency' | 'normal';

const none: Booking[] = [];

/** All that there are, also on pages to come; until they come, those that the device has kept. */
const countOf = ({ emergency, normal, meta }: MyBookings) =>
  meta ? meta.pagination.total - emergency.length : normal.length || undefined;

type MyBookingProps = {
  /** The job that an interpreter has just taken. */
  accepted?: Pick<Booking, 'is_immediate'>;
};

/** What the signed-in person has ordered, or has to do: immediate bookings, and the others. */
export function MyBooking({ accepted }: MyBookingProps) {
  const { emergencies, mine, isFetching, isTranslator } = useStore(({ bookings, user }) => ({
    emergencies: bookings.myEmergencyBookings,
    mine: bookings.myBookings,
    isFetching: bookings.isFetching,
    isTranslator: user.isTranslator,
  }));
  const { meta } = mine;
  const { getLocalMyBooking, getMyBooking } = useActions(bookings);
  const load = useCallback((page?: number) => void getMyBooking({ page }), [getMyBooking]);
  useEffect(() => {
    // Until the back-end answers, and for as long as it can't be reached.
    if (!meta) getLocalMyBooking();
    // oxlint-disable-next-line react/exhaustive-deps
  }, []);
  const pages = usePagination(mine.normal, meta, load);
  const error = useLoadFailure('BOOKING_GET_MY_BOOKING');
  const filter = useSharedFilter(pages.refresh, isFetching && !meta);
  const { reload } = filter;
  // A text was handed in elsewhere.
  useEffect(() => EventBus.on('refreshBookingList', reload), [reload]);

  // Folded away, a job that begins in minutes would be missed for the next one in sight.
  const first: Section = accepted?.is_immediate ? 'emergency' : 'normal';
  const [chosen, choose] = useState<{ accepted?: object; section?: Section }>();
  const section = chosen && chosen.accepted === accepted ? chosen.section : first;
  const isEmergency = section === 'emergency';
  const { cancelInSteps, cancelSheet } = useCancelSheet();
  const { askReason, reasonForm } = useNotDoneReason();
  const draw = useMemo(() => {
    const answer = createActiveBookingHandler(isEmergency, { cancelInSteps, askReason });
    return (booking: Booking) => <BookingTile booking={booking} callbackAction={answer} />;
  }, [isEmergency, cancelInSteps, askReason]);

  const header = (own: Section, title: TextKey, count?: number) => (
    <SectionHeader
      title={get(title)}
      count={count}
      isOpen={section === own}
      onPress={() => choose({ accepted, section: section === own ? undefined : own })}
    />
  );
  const emptyText = isTranslator ? 'NO_BOOKINGS_INTERPRETER' : 'NO_BOOKINGS_CUSTOMER';
  const normalHeader = header('normal', 'REGULAR_BOOKING', countOf(mine));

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
              {header('emergency', 'EMERGENCY_BOOKING', meta ? emergencies.length : undefined)}
              {!isEmergency && normalHeader}
            </>
          }
          footer={isEmergency && normalHeader}
          items={section ? { emergency: emergencies, normal: pages.rows }[section] : none}
          renderItem={draw}
          rowHeight={TILE_HEIGHT}
          isLoading={isFetching}
          onRefresh={pages.refresh}
          onNextPage={pages.next}
          emptyText={
            section && get(filter.isFiltered && !isEmergency ? 'NOTHING_MATCHES' : emptyText)
          }
          error={error}
        />
      </ListFrame>
      {!isTranslator && cancelSheet}
      {reasonForm}
    </>
  );
}

const drawPast = (booking: Booking) => (
  <BookingTile booking={booking} callbackAction={handlePastBooking} />
);

const forInterpreters = { hideCustomerField: true };

/** What is over, the latest first, and what is still to be told about it. */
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
    // Until the back-end answers, and for as long as it can't be reached.
    if (!meta) getLocalHistory();
    // oxlint-disable-next-line react/exhaustive-deps
  }, []);
  const pages = usePagination(data.bookings, meta, load);
  const error = useLoadFailure('BOOKING_GET_BOOKING_HISTORY');
  const filter = useSharedFilter(pages.refresh, isFetching && !meta, forInterpreters);

  return (
    <ListFrame
      title={isTranslator ? 'HISTORIC_BOOKING' : 'HISTORIC_BOOKING_CUSTOMER'}
      renderButton={filter.renderButton}
    >
      <RecordList
        key={filter.key}
        items={pages.rows}
        renderItem={drawPast}
        rowHeight={TILE_HEIGHT}
        isLoading={isFetching}
        onRefresh={pages.refresh}
        onNextPage={pages.next}
        emptyText={get(filter.isFiltered ? 'NOTHING_MATCHES' : 'NO_PAST_BOOKINGS')}
        error={error}
      />
    </ListFrame>
  );
}

const answerPlanned = createActionHandler({
  [BookingActions.view]: open('bookingDetails'),
  [BookingActions.reject]: (booking) =>
    confirmRejection(() => AppStore.dispatch(bookings.actions.rejectPlannedBooking({ booking }))),
});

const drawPlanned = (booking: Booking) =>
  Config.ENV === 'ZEBAPP' ? (
    <BookingItem
      data={booking}
      bookingType={BookingListType.plannedBookings}
      callbackAction={answerPlanned}
    />
  ) : (
    <BookingTile booking={booking} callbackAction={answerPlanned} />
  );

/** The jobs that the agency has planned for an interpreter, who can turn them down. */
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
        renderItem={drawPlanned}
        rowHeight={TILE_HEIGHT}
        isLoading={isFetching}
        onRefresh={getPlannedBookings}
        emptyText={get('NO_PLANNED_BOOKINGS')}
        error={error}
      />
    </ListFrame>
  );
}

const drawToReport = (booking: Booking) => (
  <BookingTile
    booking={booking}
    callbackAction={handlePastBooking}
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

  const error = useLoadFailure('BOOKING_GET_BOOKINGS_TO_REPORT');

  return (
    <SceneFrame>
      <RecordList
        items={toReport}
        renderItem={drawToReport}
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

import { useCallback, useEffect } from 'react';
import { RecordList, useLoadFailure } from '@/components';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { BookingTile } from '../card';
import { answerOver } from './cardActions';
import { ListFrame } from './ListFrame';
import { usePages } from './usePages';
import { useSharedFilter } from './useSharedFilter';

const draw = (booking: Booking) => <BookingTile booking={booking} callbackAction={answerOver} />;

const forInterpreters = { hideCustomerField: true };

/** What is over, the latest first, and what is still to be told about it. */
export function HistoricBooking() {
  const { history, isFetching, isTranslator } = useStore(({ bookings, user }) => ({
    history: bookings.historyBookings,
    isFetching: bookings.isFetching,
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
  const pages = usePages(data.bookings, meta, load);
  const filter = useSharedFilter(pages.refresh, forInterpreters);
  const error = useLoadFailure(!!meta && pages.isFresh, isFetching);

  return (
    <ListFrame
      title={isTranslator ? 'HISTORIC_BOOKING' : 'HISTORIC_BOOKING_CUSTOMER'}
      renderButton={filter.renderButton}
    >
      <RecordList
        key={filter.key}
        items={pages.rows}
        renderItem={draw}
        isLoading={isFetching}
        onRefresh={pages.refresh}
        onNextPage={pages.next}
        emptyText={get(filter.isFiltered ? 'NOTHING_MATCHES' : 'NO_PAST_BOOKINGS')}
        error={error}
      />
    </ListFrame>
  );
}

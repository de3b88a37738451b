import { useCallback, useEffect, useMemo, useState } from 'react';
import { RecordList, useLoadFailure } from '@/components';
import { EventBus } from '@/core/eventBus';
import { get } from '@/i18n';
import { onReturn } from '@/platform/returns';
import { bookings } from '@/store/bookings';
import type { Booking, MyBookings } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { useCancelSheet } from '../cancel/CancelSheet';
import { BookingTile } from '../card';
import { useNotDoneReason } from '../details/useNotDoneReason';
import { ListFrame } from './ListFrame';
import { answerMine } from './myActions';
import { SectionHeader } from './SectionHeader';
import { usePages } from './usePages';
import { useSharedFilter } from './useSharedFilter';

type Section = 'emergency' | 'normal';

const none: Booking[] = [];

/** All that there are, also on pages to come; without a connection, those that the device has kept. */
const countOf = ({ emergency, normal, meta }: MyBookings) =>
  meta ? meta.pagination.total - emergency.length : normal.length;

/** Loads anew when the app comes to the front, and when a text was handed in elsewhere. */
function useReturns(load: () => void, reload: () => void) {
  useEffect(() => {
    const stopLoading = onReturn(load);
    EventBus.on('refreshBookingList', reload);
    return () => {
      stopLoading();
      EventBus.removeListener('refreshBookingList', reload);
    };
  }, [load, reload]);
}

/** What the signed-in person has ordered, or has to do: immediate bookings, and the others. */
export function MyBooking() {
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
  const pages = usePages(mine.normal, meta, load);
  const filter = useSharedFilter(pages.refresh);
  useReturns(pages.refresh, filter.reload);
  const error = useLoadFailure(!!meta && pages.isFresh, isFetching);

  const [section, show] = useState<Section | undefined>('normal');
  const isEmergency = section === 'emergency';
  const { cancelInSteps, cancelSheet } = useCancelSheet();
  const { askReason, reasonForm } = useNotDoneReason();
  const draw = useMemo(() => {
    const answer = answerMine(isEmergency, { cancelInSteps, askReason });
    return (booking: Booking) => <BookingTile booking={booking} callbackAction={answer} />;
  }, [isEmergency, cancelInSteps, askReason]);

  const header = (own: Section, title: string, count?: number) => (
    <SectionHeader
      title={get(title)}
      count={count}
      isOpen={section === own}
      onPress={() => show(section === own ? undefined : own)}
    />
  );
  const emptyText = isTranslator ? 'NO_BOOKINGS_INTERPRETER' : 'NO_BOOKINGS_CUSTOMER';
  const list = (
    <RecordList
      key={`${section} ${filter.key}`}
      items={section ? { emergency: emergencies, normal: pages.rows }[section] : none}
      renderItem={draw}
      isLoading={isFetching}
      onRefresh={pages.refresh}
      onNextPage={pages.next}
      emptyText={section && get(filter.isFiltered && !isEmergency ? 'NOTHING_MATCHES' : emptyText)}
      error={error}
    />
  );

  return (
    <>
      <ListFrame
        title={isTranslator ? 'MY_BOOKING' : 'MY_BOOKING_CUSTOMER2'}
        renderButton={filter.renderButton}
      >
        {header('emergency', 'EMERGENCY_BOOKING', meta ? emergencies.length : undefined)}
        {isEmergency && list}
        {header('normal', 'REGULAR_BOOKING', countOf(mine))}
        {!isEmergency && list}
      </ListFrame>
      {!isTranslator && cancelSheet}
      {reasonForm}
    </>
  );
}

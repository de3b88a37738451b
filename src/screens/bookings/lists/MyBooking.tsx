import { useCallback, useEffect, useMemo, useState } from 'react';
import { RecordList, SectionHeader, useLoadFailure, useOnReturn } from '@/components';
import { EventBus } from '@/core/eventBus';
import { get, type TextKey } from '@/i18n';
import { bookings } from '@/store/bookings';
import type { Booking, MyBookings } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { useCancelSheet } from '../cancel/CancelSheet';
import { BookingTile, TILE_HEIGHT } from '../card';
import { createActiveBookingHandler } from '../cardActions';
import { useNotDoneReason } from '../details/NotDoneForm';
import { ListFrame } from './ListFrame';
import { usePagination } from './usePagination';
import { useSharedFilter } from './useSharedFilter';

type Section = 'emergency' | 'normal';

const noBookings: Booking[] = [];

/**
 * Counts the bookings on all pages, except for the immediate ones. Until the server has sent the
 * total number, counts the cached ones.
 */
const countNormal = ({ emergency, normal, meta }: MyBookings) =>
  meta ? meta.pagination.total - emergency.length : normal.length || undefined;

/** The open section, if any. A new filter opens the initial section again. */
function useOpenSection(initialSection: Section, filterKey: string) {
  const [chosen, setChosen] = useState<{ filterKey: string; section?: Section }>();
  const openSection = chosen?.filterKey === filterKey ? chosen.section : initialSection;
  const toggle = (section: Section) =>
    setChosen({ filterKey, section: section === openSection ? undefined : section });
  return { openSection, toggle, isChosen: chosen?.filterKey === filterKey };
}

type Props = {
  /** The job that the interpreter has just accepted: its section is open at first. */
  accepted?: Pick<Booking, 'is_immediate'>;
};

/** The user's current bookings in two sections: immediate bookings, and the others. */
export function MyBooking({ accepted }: Props) {
  const { allEmergencies, mine, isFetching, isTranslator } = useStore(({ bookings, user }) => ({
    allEmergencies: bookings.myEmergencyBookings,
    mine: bookings.myBookings,
    isFetching: bookings.isFetching,
    isTranslator: user.isTranslator,
  }));
  const { meta, normal } = mine;
  const { getLocalMyBooking, getMyBooking } = useActions(bookings);
  useEffect(() => {
    // Show cached bookings until the server responds.
    if (!meta) getLocalMyBooking();
  }, [meta, getLocalMyBooking]);
  const load = useCallback((page?: number) => void getMyBooking({ page }), [getMyBooking]);
  const pages = usePagination(normal, meta, load);
  // The user may have ordered or changed a booking on another device.
  useOnReturn(() => void getMyBooking());
  const error = useLoadFailure('BOOKING_GET_MY_BOOKING');
  const filter = useSharedFilter({ load: pages.refresh, isLoading: isFetching && !meta });
  const { reload, isFiltered } = filter;
  // The Scribonyx screen emits this event when it closes: the user may have submitted a translation
  // there.
  useEffect(() => EventBus.on('refreshBookingList', reload), [reload]);

  const emergencies = isFiltered ? mine.emergency : allEmergencies;
  const onlyEmergenciesMatch = isFiltered && emergencies.length > 0 && normal.length === 0;
  const { openSection, toggle, isChosen } = useOpenSection(
    accepted?.is_immediate || onlyEmergenciesMatch ? 'emergency' : 'normal',
    filter.key,
  );
  const isEmergencyOpen = openSection === 'emergency';

  const { cancelInSteps, cancelSheet } = useCancelSheet();
  const { askWhyNotConveyed, reasonForm } = useNotDoneReason();
  const renderTile = useMemo(() => {
    const handleAction = createActiveBookingHandler(isEmergencyOpen, {
      cancelInSteps,
      askWhyNotConveyed,
    });
    return (booking: Booking) => <BookingTile booking={booking} callbackAction={handleAction} />;
  }, [isEmergencyOpen, cancelInSteps, askWhyNotConveyed]);

  const renderHeader = (section: Section, title: TextKey, count?: number) => (
    <SectionHeader
      title={get(title)}
      count={count}
      isOpen={section === openSection}
      autoFocus={isChosen && section === openSection}
      onPress={() => toggle(section)}
    />
  );
  const emergencyCount = meta ? emergencies.length : undefined;
  const normalHeader = renderHeader('normal', 'REGULAR_BOOKING', countNormal(mine));

  const getEmptyText = () => {
    if (isFiltered) return get('NOTHING_MATCHES');
    return get(isTranslator ? 'NO_BOOKINGS_INTERPRETER' : 'NO_BOOKINGS_CUSTOMER');
  };
  const isEmpty = emergencies.length === 0 && normal.length === 0;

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
              {renderHeader('emergency', 'EMERGENCY_BOOKING', emergencyCount)}
              {!isEmergencyOpen && normalHeader}
            </>
          }
          footer={isEmergencyOpen && normalHeader}
          items={
            openSection ? { emergency: emergencies, normal: pages.rows }[openSection] : noBookings
          }
          renderItem={renderTile}
          rowHeight={TILE_HEIGHT}
          isLoading={isFetching}
          onRefresh={pages.refresh}
          onNextPage={pages.loadNext}
          emptyText={openSection && isEmpty ? getEmptyText() : undefined}
          error={error}
        />
      </ListFrame>
      {!isTranslator && cancelSheet}
      {reasonForm}
    </>
  );
}

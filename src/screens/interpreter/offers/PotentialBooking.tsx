/*
 * Shows the interpreter's offers in one list, with tabs or collapsible sections depending on
 * `SHOW_MISSED_BOOKINGS`. The store holds the bookings; local state holds just which view is
 * shown. Tiles pass their actions to `handleAction` from `useOffers`, which also supplies the
 * sheet for choosing a time. A single `refresh` serves the return to the screen, the pull gesture
 * and the end of the interpreter's availability.
 */
import { useCallback, useEffect, useMemo, useState } from 'react';
import {
  BusySpinner,
  RecordList,
  SceneFrame,
  SectionHeader,
  useLoadFailure,
  useLoadOnReturn,
  ViewTabs,
} from '@/components';
import { Config } from '@/core/config';
import { dayjs, timeUntil } from '@/core/dates';
import { get, type TextKey } from '@/i18n';
import { onForeground } from '@/platform/appState';
import { BookingTile, TILE_HEIGHT } from '@/screens/bookings/card';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { user as userModule } from '@/store/user';
import { AvailabilityRow } from '../availability/AvailabilityRow';
import { checkAndAccept } from './acceptOffer';
import { useOffers } from './useOffers';

/**
 * Brands that show missed bookings have the tabs `pending` and `missed`, the others the sections
 * `emergency` and `normal`.
 */
type BookingViewType = 'pending' | 'missed' | 'emergency' | 'normal';

/**
 * A constant, so that the list gets the same empty array on each render while all sections are
 * closed.
 */
const none: Booking[] = [];

/** The bookings that the interpreter can accept or reject. */
export function PotentialBooking() {
  const { offered, missedBookings, isFetching, isFetchingMissed } = useStore(({ bookings }) => ({
    offered: bookings.potentialBookings,
    missedBookings: bookings.missedBookings,
    isFetching: bookings.isPotentialFetching,
    isFetchingMissed: bookings.isFetchingMissedBookings,
  }));
  const { getLocalPotentialBooking } = useActions(bookings);
  // Offers have a local copy to fall back on when loading fails; the missed bookings are given no
  // such fallback.
  const error = useLoadFailure('BOOKING_GET_POTENTIAL_BOOKING', getLocalPotentialBooking);
  const missedError = useLoadFailure('BOOKING_GET_MISSED_BOOKING');
  const refresh = useRefresh();
  const { handleAction, slotSheet } = useOffers(checkAndAccept);
  // Compared with both texts separately: any other value gives neither tabs nor sections, and
  // `shown` stays null.
  const hasTabs = Config.SHOW_MISSED_BOOKINGS === 'true';
  const hasSections = Config.SHOW_MISSED_BOOKINGS === 'false';
  // Null means that no section is open. With tabs it doesn't occur, since they set either
  // `pending` or `missed`.
  const [shown, setShown] = useState<BookingViewType | null>(hasTabs ? 'pending' : null);
  const isMissed = shown === 'missed';

  const { emergency, normal } = offered;
  // Emergency offers come first. The array keeps its identity until one of the two lists changes.
  const pending = useMemo(() => [...emergency, ...normal], [emergency, normal]);
  const lists = { pending, missed: missedBookings, emergency, normal };
  const renderBooking = useCallback(
    (booking: Booking) => (
      <BookingTile booking={booking} callbackAction={handleAction} isMissedBooking={isMissed} />
    ),
    [handleAction, isMissed],
  );

  // Gives false when there are no sections, which React renders as nothing. Since one value holds
  // the open view, opening a section closes the other, and pressing the open one sets null.
  const renderSectionHeader = (view: 'emergency' | 'normal', name: TextKey) =>
    hasSections && (
      <SectionHeader
        title={get(name)}
        count={lists[view].length}
        isOpen={shown === view}
        autoFocus={shown === view}
        onPress={() => setShown(shown === view ? null : view)}
      />
    );
  // Placed in one of two spots: below the emergency offers, as the footer, while these are open,
  // and otherwise in the header, directly above its own offers.
  const normalHeader = renderSectionHeader('normal', 'REGULAR_BOOKING');

  // Loading state and error follow the shown tab. With all sections closed the list is empty on
  // purpose, so it gets no empty text.
  return (
    <SceneFrame>
      <RecordList
        header={
          <>
            <AvailabilityRow />
            {hasTabs && (
              <ViewTabs
                titles={['PENDING', 'MISSED']}
                selectedIndex={isMissed ? 1 : 0}
                onSelect={(index) => setShown(index ? 'missed' : 'pending')}
              />
            )}
            {renderSectionHeader('emergency', 'EMERGENCY_BOOKING')}
            {shown !== 'emergency' && normalHeader}
          </>
        }
        footer={shown === 'emergency' && normalHeader}
        items={shown ? lists[shown] : none}
        renderItem={renderBooking}
        rowHeight={TILE_HEIGHT}
        isLoading={isMissed ? isFetchingMissed : isFetching}
        onRefresh={refresh}
        emptyText={shown ? get('NO_BOOKINGS_POTENTIAL') : undefined}
        emptyIcon="newspaper-outline"
        error={isMissed ? missedError : error}
      />
      {slotSheet}
      <BusySpinner
        when={({ bookings, user }) =>
          bookings.isPotentialLoading || bookings.loading || user.loading
        }
      />
    </SceneFrame>
  );
}

/**
 * Returns a function that reloads the offers and the profile, which contains the state of the
 * availability switch.
 */
function useRefresh() {
  const { getPotentialBooking, setLoading } = useActions(bookings);
  const { getUserDetails } = useActions(userModule);
  // Must stay the same function between renders: `useEndOfAvailability` depends on it and would
  // otherwise restart its timer each time.
  const refresh = useCallback(() => {
    getPotentialBooking();
    getUserDetails();
  }, [getPotentialBooking, getUserDetails]);
  useLoadOnReturn(refresh);
  // Does nothing on mount. The cleanup turns the store's loading flag off when the screen
  // unmounts, as the flag would otherwise outlive it.
  useEffect(() => () => void setLoading(false), [setLoading]);
  useEndOfAvailability(refresh);
  return refresh;
}

/**
 * Added to the remaining time, so that the refresh comes after the end and not right on it: 10
 * minutes left give a wait of 660,000 ms.
 */
const MINUTE = 60_000;

/**
 * Calls `refresh` when the interpreter's availability for immediate bookings ends. The server also
 * sends a push notification at that time, but the interpreter may not open it.
 */
function useEndOfAvailability(refresh: () => void) {
  const until = useStore(({ user }) => user.userDetails?.translator_data?.available_until);
  useEffect(() => {
    // A missing end counts as 0 and is treated like one in the past: no timer and no listener are
    // set.
    const left = until ? timeUntil(until) : 0;
    if (left <= 0) return;
    const timer = setTimeout(refresh, left + MINUTE);
    // Timers stop while the phone sleeps: check the time again when the user returns to the app.
    const unsubscribe = onForeground(() => dayjs().isAfter(until) && refresh());
    return () => {
      clearTimeout(timer);
      unsubscribe();
    };
  }, [until, refresh]);
}

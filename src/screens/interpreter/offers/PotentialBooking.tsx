import { useCallback, useEffect, useMemo, useState } from 'react';
import { BusySpinner, SceneFrame, RecordList, useLoadFailure, ViewTabs } from '@/components';
import { Config } from '@/core/config';
import { get } from '@/i18n';
import { BookingTile } from '@/screens/bookings/card';
import { SectionHeader } from '@/screens/bookings/lists/ListFrame';
import { acceptInTime } from '@/screens/bookings/slots/slots';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { user } from '@/store/user';
import { AvailabilityRow } from './AvailabilityRow';
import { useOffers } from './useOffers';

/** Editions with missed bookings have tabs; others have a section for immediate bookings. */
type View = 'pending' | 'missed' | 'emergency' | 'normal';

const none: Booking[] = [];

const accept = (booking: Booking) => acceptInTime(booking, booking.due ?? '');

/** What the agency offers to the interpreter, who takes it or leaves it. */
export function PotentialBooking() {
  const { offered, missedBookings, isFetching } = useStore(({ bookings }) => ({
    offered: bookings.potentialBookings,
    missedBookings: bookings.missedBookings,
    isFetching: bookings.isPotentialFetching,
  }));
  const { getLocalPotentialBooking } = useActions(bookings);
  const error = useLoadFailure(offered, isFetching, getLocalPotentialBooking);
  const refresh = useRefresh();
  const { answer, slotSheet } = useOffers(accept);
  const [shown, setShown] = useState<View | null>('pending');
  const isMissed = shown === 'missed';

  const { emergency, normal } = offered;
  const pending = useMemo(() => [...emergency, ...normal], [emergency, normal]);
  const lists = { pending, missed: missedBookings, emergency, normal };
  const draw = useCallback(
    (booking: Booking) => (
      <BookingTile booking={booking} callbackAction={answer} isMissedBooking={isMissed} />
    ),
    [answer, isMissed],
  );

  const hasTabs = Config.SHOW_MISSED_BOOKINGS === 'true';
  const hasSections = Config.SHOW_MISSED_BOOKINGS === 'false';
  const isListShown = hasTabs || (hasSections && (shown === 'emergency' || shown === 'normal'));
  const list = (
    <RecordList
      key={shown}
      items={isListShown && shown ? lists[shown] : none}
      renderItem={draw}
      isLoading={isFetching}
      onRefresh={refresh}
      emptyText={isListShown ? get('NO_BOOKINGS_POTENTIAL') : undefined}
      emptyIcon="newspaper-outline"
      error={error}
    />
  );
  const section = (view: 'emergency' | 'normal', name: string) => (
    <SectionHeader
      title={get(name)}
      count={lists[view].length}
      isOpen={shown === view}
      onPress={() => setShown(shown === view ? null : view)}
    />
  );

  return (
    <SceneFrame>
      <AvailabilityRow />
      {hasTabs && (
        <ViewTabs
          names={['PENDING', 'MISSED']}
          shown={isMissed ? 1 : 0}
          onShow={(place) => setShown(place ? 'missed' : 'pending')}
        />
      )}
      {hasSections && section('emergency', 'EMERGENCY_BOOKING')}
      {shown === 'emergency' && list}
      {hasSections && section('normal', 'REGULAR_BOOKING')}
      {shown !== 'emergency' && list}
      {slotSheet}
      <BusySpinner
        when={({ bookings, user }) =>
          bookings.isPotentialLoading || bookings.loading || user.loading
        }
      />
    </SceneFrame>
  );
}

/** Loads the offers and, for the switch, who is asking. */
function useRefresh() {
  const { getPotentialBooking, setLoading } = useActions(bookings);
  const { getUserDetails } = useActions(user);
  const refresh = useCallback(() => {
    getPotentialBooking();
    getUserDetails();
  }, [getPotentialBooking, getUserDetails]);
  useEffect(() => {
    refresh();
    return () => void setLoading(false);
  }, [refresh, setLoading]);
  return refresh;
}

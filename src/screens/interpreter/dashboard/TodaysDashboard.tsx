import { useCallback, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { BusySpinner, SceneFrame, RecordList, Text, useLoadFailure } from '@/components';
import { AppStore } from '@/core/appStore';
import { BookingStatus } from '@/core/constants';
import { logAction } from '@/core/logAction';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { BookingTile } from '@/screens/bookings/card';
import { blogs } from '@/store/blogs';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { user } from '@/store/user';
import { useOffers } from '../offers/useOffers';
import { IssuesRow } from './IssuesRow';
import { NewsList } from './NewsList';
import { rowsOf, selectTasks, type Row, type SectionKey } from './rows';
import { SectionRow } from './SectionRow';

const { completed } = BookingStatus;

const accept = (booking: Booking) => {
  logAction('Accept Booking', booking);
  AppStore.dispatch(bookings.actions.acceptBooking(booking));
};

/** The first screen after signing in: what waits for the user today. */
export function TodaysDashboard() {
  const tasks = useStore(selectTasks);
  const [open, setOpen] = useState<SectionKey | null>(null);
  const { answer, showSlots, slotSheet } = useOffers(accept);
  const reload = useReload(tasks.isTranslator);
  const { getLocalPotentialBooking } = useActions(bookings);
  const failures = [
    useLoadFailure(tasks.potentialBookings, tasks.isPotentialFetching, getLocalPotentialBooking),
    useLoadFailure(tasks.needFeedback, tasks.isFetchingNeedFeedback),
    useLoadFailure(tasks.bookingsToReport, tasks.isFetchingBookingsToReport),
  ];
  useEmploymentStatus();

  const draw = useCallback(
    (row: Row) => {
      if (row.kind === 'section') {
        const { id } = row;
        const toggle = () =>
          id === 'report'
            ? Router.open('bookingToReportOn')
            : setOpen((current) => (current === id ? null : id));
        return <SectionRow section={row} onPress={toggle} />;
      }
      if (row.kind === 'issues') return <IssuesRow {...row} />;
      if (row.kind === 'news') return <NewsList />;
      if (row.kind === 'nothing') return <Nothing text={row.text} />;
      const { booking } = row;
      return (
        <BookingTile
          booking={booking}
          callbackAction={answer}
          isDashboard={booking.status_id === completed}
          onPressFlexibleBookingIcon={() => {
            if (booking.status?.code === 'pending') showSlots(booking);
          }}
        />
      );
    },
    [answer, showSlots],
  );

  return (
    <SceneFrame title="DASHBOARD">
      <RecordList
        items={rowsOf(tasks, open)}
        renderItem={draw}
        isLoading={
          tasks.isPotentialFetching ||
          tasks.isFetchingNeedFeedback ||
          tasks.isFetchingBookingsToReport ||
          tasks.isFetchingMyIssues ||
          tasks.isFetchingNews
        }
        onRefresh={reload}
        error={failures.find(Boolean)}
        header={<Welcome />}
      />
      {slotSheet}
      <BusySpinner when={({ bookings }) => bookings.loading || bookings.isPotentialLoading} />
    </SceneFrame>
  );
}

const Welcome = () => {
  const person = useStore(({ user: { userDetails } }) => ({
    id: userDetails?.id,
    name: userDetails?.name,
  }));
  if (!person.name) return null;
  return (
    <View style={styles.welcome}>
      <Text tag="h2" style={styles.name}>
        {`${get('WELCOME')} ${person.name}\u00a0-\u2060\u00a0${person.id}`}
      </Text>
      <Text role="heading" tag="h3" style={styles.today}>
        {`${get('TODAYS_DASHBOARD')}:`}
      </Text>
    </View>
  );
};

const Nothing = ({ text }: { text: string }) => (
  // A second line only tells to pull.
  <Text style={styles.nothing}>{get(text).split('\n')[0].trim()}</Text>
);

function useReload(isTranslator: boolean) {
  const { getBookingsToReport, getNeedFeedback, getPotentialBooking } = useActions(bookings);
  const { getBlogs } = useActions(blogs);
  const { getMyIssues } = useActions(user);
  return () => {
    if (isTranslator) getPotentialBooking();
    getBookingsToReport();
    getNeedFeedback();
    getBlogs();
    getMyIssues();
  };
}

/** Other screens ask whether an interpreter is employed; that may change with each new profile. */
function useEmploymentStatus() {
  const { details, isTranslator } = useStore(({ user }) => ({
    details: user.userDetails,
    isTranslator: user.isTranslator,
  }));
  const { getUserEmploymentPlaning, resetUserEmploymentPlaning } = useActions(user);
  useEffect(() => {
    resetUserEmploymentPlaning();
    if (details && isTranslator) getUserEmploymentPlaning(details.id);
  }, [details, isTranslator, getUserEmploymentPlaning, resetUserEmploymentPlaning]);
}

const styles = StyleSheet.create({
  welcome: { paddingTop: 20, paddingHorizontal: 16, paddingBottom: 6, gap: 4 },
  name: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
  today: { color: theme.textColor.dark, fontFamily: theme.fonts.medium },
  nothing: {
    marginHorizontal: 12,
    paddingVertical: 20,
    paddingHorizontal: 14,
    textAlign: 'center',
    color: theme.textColor.dark,
  },
});

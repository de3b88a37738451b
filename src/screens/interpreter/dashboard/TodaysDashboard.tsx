/*
 * Puts the dashboard together from stored lists. `selectTasks` reads the state, `rowsOf` turns it
 * and the open section into a flat list of rows, and `renderRow` picks a component for each kind.
 * The only state held by the screen itself is which section is open. Three hooks below do the
 * loading: one reloads on request, one falls back to stored lists after a failure, and one keeps
 * the employment status up to date.
 */
import { useCallback, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { BusySpinner, RecordList, SceneFrame, Text } from '@/components';
import { BookingStatus } from '@/core/constants';
import { preventLineBreaks } from '@/core/lineBreaks';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { BookingTile, TILE_HEIGHT } from '@/screens/bookings/card';
import type { RootState } from '@/core/appStore';
import { blogs } from '@/store/blogs';
import { bookings } from '@/store/bookings';
import { useActions, useStore } from '@/store/kit/useStore';
import { user } from '@/store/user';
import { acceptFromDashboard } from '../offers/acceptOffer';
import { useOffers } from '../offers/useOffers';
import { IssuesRow } from './IssuesRow';
import { NewsList } from './NewsList';
import { hasFailed, rowsOf, selectTasks, type Row, type SectionKey } from './rows';
import { SectionRow } from './SectionRow';

/** The first screen after signing in: offers, open tasks and news. */
export function TodaysDashboard() {
  const tasks = useStore(selectTasks);
  // A single key instead of a flag per section, so at most one section can be open. Null means
  // that all are closed.
  const [open, setOpen] = useState<SectionKey | null>(null);
  // The hook gets the dashboard's own way of accepting. Its `slotSheet` has to be rendered below,
  // or `showSlots` would have nowhere to appear.
  const { handleAction, showSlots, slotSheet } = useOffers(acceptFromDashboard);
  const reload = useReload(tasks.isTranslator);
  useCachedLists(tasks.failed);
  useEmploymentStatus();

  // With "news" open, pressing "news" gives null and pressing "offers" gives "offers". The updater
  // function reads the current value, so the callback needs no dependencies and stays the same
  // between renders.
  const toggleSection = useCallback((id: SectionKey) => {
    if (id === 'report') Router.open('bookingToReportOn');
    else setOpen((current) => (current === id ? null : id));
  }, []);
  const renderRow = useCallback(
    (row: Row) => {
      // `kind` tells the variants of `Row` apart, so each case can use the fields of its own
      // variant.
      switch (row.kind) {
        case 'section':
          return <SectionRow section={row} onPress={() => toggleSection(row.id)} />;
        case 'issues':
          return <IssuesRow {...row} />;
        case 'news':
          return <NewsList />;
        case 'empty':
          return <EmptySection text={row.text} />;
        case 'booking':
          return (
            <BookingTile
              booking={row.booking}
              callbackAction={handleAction}
              isDashboard={row.booking.status_id === BookingStatus.completed}
              onPressFlexibleBookingIcon={() => {
                // Time slots are offered only while the booking is pending. In any other status
                // the press does nothing.
                if (row.booking.status?.code === 'pending') showSlots(row.booking);
              }}
            />
          );
      }
    },
    [toggleSection, handleAction, showSlots],
  );

  // Any of the five loads shows the list as loading, and any failed one shows the error, whichever
  // section is open. `isPotentialFetching` belongs to the list's indicator, while
  // `isPotentialLoading` drives the separate spinner.
  return (
    <SceneFrame title="DASHBOARD">
      <RecordList
        items={rowsOf(tasks, open)}
        renderItem={renderRow}
        // An open section can have many cards: their height decides how many of them render at
        // first.
        rowHeight={open ? TILE_HEIGHT : undefined}
        isLoading={
          tasks.isPotentialFetching ||
          tasks.isFetchingNeedFeedback ||
          tasks.isFetchingBookingsToReport ||
          tasks.isFetchingMyIssues ||
          tasks.isFetchingNews
        }
        onRefresh={reload}
        error={hasFailed(tasks) ? get('NETWORK_ERROR') : undefined}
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
  // Before the profile is loaded there is no name, and the whole greeting is left out instead of
  // showing "undefined".
  if (!person.name) return null;
  return (
    <View style={styles.welcome}>
      <Text tag="h2" style={styles.name}>
        {`${get('WELCOME')} ${person.name}${preventLineBreaks(` - ${person.id}`)}`}
      </Text>
      <Text role="heading" tag="h3" style={styles.today}>
        {`${get('TODAYS_DASHBOARD')}:`}
      </Text>
    </View>
  );
};

const EmptySection = ({ text }: { text: TextKey }) => (
  // Leave out the second line of the text, "Pull to refresh": a single section can't be reloaded.
  <Text style={styles.empty}>{get(text).split('\n')[0].trim()}</Text>
);

/** If loading fails, shows the lists that are stored on the device. */
function useCachedLists({
  BOOKING_GET_POTENTIAL_BOOKING: offers,
  BOOKING_GET_BOOKINGS_TO_REPORT: reports,
}: RootState['loads']['failed']) {
  const { getLocalBookingsToReport, getLocalPotentialBooking } = useActions(bookings);
  // Runs when the failure entry appears or changes. After a successful load the entry is undefined
  // and the effect does nothing. A stored list that isn't empty then gives its heading a count
  // again, even though the load failed.
  useEffect(() => {
    if (offers) getLocalPotentialBooking();
  }, [offers, getLocalPotentialBooking]);
  useEffect(() => {
    if (reports) getLocalBookingsToReport();
  }, [reports, getLocalBookingsToReport]);
}

/**
 * Returns the function that pulling to refresh calls. The requests don't wait for each other, and
 * the fetching flags in the store report their progress.
 */
function useReload(isTranslator: boolean) {
  const { getBookingsToReport, getNeedFeedback, getPotentialBooking } = useActions(bookings);
  const { getBlogs } = useActions(blogs);
  const { getMyIssues, getUserDetails } = useActions(user);
  return () => {
    // Offers exist only for interpreters. `rowsOf` hides their section from other users in the
    // same way.
    if (isTranslator) getPotentialBooking();
    getBookingsToReport();
    getNeedFeedback();
    getBlogs();
    getMyIssues();
    // Reload the profile: it contains the surveys that the user still has to answer.
    getUserDetails();
  };
}

/** Loads whether the interpreter is employed, for this and other screens. */
function useEmploymentStatus() {
  const { details, isTranslator } = useStore(({ user }) => ({
    details: user.userDetails,
    isTranslator: user.isTranslator,
  }));
  const { getUserEmploymentPlaning, resetUserEmploymentPlaning } = useActions(user);
  useEffect(() => {
    // Resets first, so that the status of the previous account isn't kept while the new one loads,
    // or after signing out. The effect runs again whenever the stored profile object is replaced.
    resetUserEmploymentPlaning();
    if (details && isTranslator) getUserEmploymentPlaning(details.id);
  }, [details, isTranslator, getUserEmploymentPlaning, resetUserEmploymentPlaning]);
}

const styles = StyleSheet.create({
  welcome: { paddingTop: 20, paddingHorizontal: 16, paddingBottom: 6, gap: 4 },
  name: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
  today: { color: theme.textColor.dark, fontFamily: theme.fonts.medium },
  empty: {
    marginHorizontal: 12,
    paddingVertical: 20,
    paddingHorizontal: 14,
    textAlign: 'center',
    color: theme.textColor.dark,
  },
});

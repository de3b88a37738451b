import { useCallback, useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { BusySpinner, Icon, ListItem, PressArea, RecordList, SceneFrame, Text } from '@/components';
import { handlBookingIssueVerbiage } from '@/core/bookingIssueName';
import { BookingStatus } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { preventLineBreaks } from '@/core/lineBreaks';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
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
import { NewsList } from './NewsList';
import { hasFailed, rowsOf, selectTasks, type Row, type SectionKey } from './rows';

const { completed } = BookingStatus;

/** The first screen after signing in: the user's tasks for today. */
export function TodaysDashboard() {
  const tasks = useStore(selectTasks);
  const [open, setOpen] = useState<SectionKey | null>(null);
  const { handleAction, showSlots, slotSheet } = useOffers(acceptFromDashboard);
  const reload = useReload(tasks.isTranslator);
  useCachedLists(tasks.failed);
  useEmploymentStatus();

  const renderRow = useCallback(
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
      if (row.kind === 'empty') return <EmptySection text={row.text} />;
      const { booking } = row;
      return (
        <BookingTile
          booking={booking}
          callbackAction={handleAction}
          isDashboard={booking.status_id === completed}
          onPressFlexibleBookingIcon={() => {
            if (booking.status?.code === 'pending') showSlots(booking);
          }}
        />
      );
    },
    [handleAction, showSlots],
  );

  return (
    <SceneFrame title="DASHBOARD">
      <RecordList
        items={rowsOf(tasks, open)}
        renderItem={renderRow}
        // This height reduces the number of rows that render at first. That is only needed while a
        // section is open: the headings alone fit on the screen.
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
  // Leave out the second line: "Pull to refresh" doesn't apply to a single section.
  <Text style={styles.empty}>{get(text).split('\n')[0].trim()}</Text>
);

/** Shows the cached offers and bookings to report if loading them fails. */
function useCachedLists({
  BOOKING_GET_POTENTIAL_BOOKING: offers,
  BOOKING_GET_BOOKINGS_TO_REPORT: reports,
}: RootState['loads']['failed']) {
  const { getLocalBookingsToReport, getLocalPotentialBooking } = useActions(bookings);
  useEffect(() => {
    if (offers) getLocalPotentialBooking();
  }, [offers, getLocalPotentialBooking]);
  useEffect(() => {
    if (reports) getLocalBookingsToReport();
  }, [reports, getLocalBookingsToReport]);
}

function useReload(isTranslator: boolean) {
  const { getBookingsToReport, getNeedFeedback, getPotentialBooking } = useActions(bookings);
  const { getBlogs } = useActions(blogs);
  const { getMyIssues, getUserDetails } = useActions(user);
  return () => {
    if (isTranslator) getPotentialBooking();
    getBookingsToReport();
    getNeedFeedback();
    getBlogs();
    getMyIssues();
    // Loading the profile also loads the surveys.
    getUserDetails();
  };
}

/**
 * Reloads whether the interpreter is employed, whenever a new profile has loaded. Other screens
 * read it from the store.
 */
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

type Props = { section: Extract<Row, { kind: 'section' }>; onPress: () => void };

/** The heading of a section, with its number of tasks. */
const SectionRow = ({ section, onPress }: Props) => {
  const { id, title, icon, count, isLoading, isOpen } = section;
  const isWaiting = !!count;
  return (
    <PressArea
      aria-expanded={id === 'report' ? undefined : isOpen}
      accessibilityLabel={`${get(title)}, ${count ?? get('NETWORK_ERROR')}`}
      onPress={onPress}
      style={[styles.row, isOpen && styles.open]}
    >
      <View style={[styles.icon, isWaiting && styles.waiting]}>
        <Icon
          name={icon}
          size={moderateScale(20)}
          color={isWaiting ? theme.colors.white : theme.colors.primary}
        />
      </View>
      <Text tag="h3" style={styles.title}>
        {get(title)}
      </Text>
      {count === undefined ? (
        <Icon
          name="cloud-offline-outline"
          size={moderateScale(22)}
          color={theme.textColor.danger}
        />
      ) : (
        <Text tag="h2" style={styles.count}>
          {count}
        </Text>
      )}
      <View style={styles.end}>
        {isLoading ? (
          <ActivityIndicator
            size="small"
            color={theme.colors.primary}
            aria-label={get('LOADING')}
          />
        ) : (
          <Icon
            name={isOpen ? 'chevron-up' : 'chevron-down'}
            size={moderateScale(20)}
            color={theme.colors.iron}
          />
        )}
      </View>
    </PressArea>
  );
};

/** A link to the agency's questions of one type. */
const IssuesRow = ({ issueKey, group }: Extract<Row, { kind: 'issues' }>) => {
  const { issueTypeName, issues } = group;
  const open = () => {
    CrashReporter.logScreenWithAction('Open Issue');
    if (issueKey.toLowerCase() === 'surveys') Router.open('surveys');
    else Router.open('subActionsList', { issueKey });
  };
  return (
    <ListItem
      onPress={open}
      listItemContainerStyle={styles.issuesRow}
      renderLeftComponent={() => (
        <Icon name="md-create" size={moderateScale(20)} color={theme.colors.primary} />
      )}
      renderTitleComponent={() => (
        <Text style={styles.text}>
          {get('YOU_HAVE')}
          <Text style={styles.issueCount}>
            {` ${issues.length} ${handlBookingIssueVerbiage(issueTypeName)} `}
          </Text>
          {get('THAT_NEED_ACTIONS')}
        </Text>
      )}
      renderRightComponent={() => (
        <Icon name="chevron-forward" size={moderateScale(18)} color={theme.colors.iron} />
      )}
    />
  );
};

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
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 68,
    marginHorizontal: 12,
    marginVertical: 5,
    paddingVertical: 12,
    paddingHorizontal: 14,
    gap: 12,
    borderWidth: 1,
    borderRadius: 14,
    borderColor: theme.colors.grey,
    backgroundColor: theme.colors.white,
  },
  open: { borderColor: theme.colors.primary, backgroundColor: theme.colors.lightPrimary },
  icon: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 20,
    backgroundColor: theme.colors.lightPrimary,
  },
  waiting: { backgroundColor: theme.colors.primary },
  title: { flex: 1, color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  count: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
  end: { width: 24, alignItems: 'center' },
  issuesRow: { minHeight: 52, marginHorizontal: 12, paddingHorizontal: 14 },
  text: { color: theme.colors.dusky },
  issueCount: { color: theme.colors.sky, fontFamily: theme.fonts.bold },
});

import { useCallback, useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  BusySpinner,
  PressArea,
  RecordList,
  SceneFrame,
  SwitchMark,
  Text,
  useLoadFailure,
  useToday,
} from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import {
  notifications as notificationsModule,
  PAGE_SIZE,
  type Notification,
} from '@/store/notifications';
import { NotificationRow } from './NotificationRow';

const END = { id: 'end' } as const;

const hasTitle = ({ data }: Notification) => !!data?.title;

export function Notifications() {
  const { notifications, meta, isFetching, unread_only, requestedPage } = useStore(
    ({ notifications: state }) => ({
      notifications: state.notifications,
      meta: state.meta,
      isFetching: state.isFetching,
      unread_only: state.unread_only,
      requestedPage: state.page,
    }),
  );
  const { getAllNotifications, setLoading } = useActions(notificationsModule);
  const error = useLoadFailure('GET_NOTIFICATIONS');
  const { current_page = 0, total_pages = 0 } = meta?.pagination ?? {};
  const isLastPage = current_page > 0 && current_page === total_pages;

  const loadNextPage = () => void getAllNotifications({ page: current_page + 1, unread_only });
  // If no notification of a page has a title, the list doesn't grow and never calls `onNextPage`
  // again: load the next page here.
  const skipEmptyPage = useEffectEvent(() => {
    const isPageEmpty = !notifications.slice(-PAGE_SIZE).some(hasTitle);
    // Stop if the server has returned an earlier page than requested. Otherwise the app would
    // request the same page forever.
    const isRequestedPage = current_page >= requestedPage;
    if (isPageEmpty && isRequestedPage && current_page < total_pages)
      getAllNotifications({ page: current_page + 1, unread_only }, true);
  });
  useEffect(() => skipEmptyPage(), [meta]);

  useEffect(() => {
    getAllNotifications(undefined, true);
    // Hide the spinner when the screen closes: it could cover the list when it is opened again.
    return () => void setLoading(false);
  }, [getAllNotifications, setLoading]);

  // "Show only unread" hides a notification as soon as it is read, without waiting for the server.
  const shown = notifications.filter(
    (notification) => hasTitle(notification) && !(unread_only && notification.read_at !== null),
  );
  const today = useToday();
  const renderRow = useCallback(
    (row: Notification | typeof END) =>
      row.id === 'end' ? (
        <Text style={styles.end}>{get('NO_NOTIFICATION_TO_SHOW')}</Text>
      ) : (
        <NotificationRow notification={row as Notification} today={today} />
      ),
    [today],
  );

  return (
    <SceneFrame>
      <RecordList
        items={shown.length && isLastPage && !error ? [...shown, END] : shown}
        renderItem={renderRow}
        isLoading={isFetching}
        onRefresh={() => getAllNotifications({ unread_only }, true)}
        onNextPage={meta && !isLastPage ? loadNextPage : undefined}
        emptyText={get('NO_NOTIFICATION_TO_SHOW')}
        emptyIcon="notifications-outline"
        error={error}
        header={<ListHeader />}
      />
      <BusySpinner
        when={({ notifications, bookings }) => notifications.loading || bookings.isPotentialLoading}
      />
    </SceneFrame>
  );
}

function ListHeader() {
  const { count, isUnreadNotifications } = useStore(({ notifications: state }) => ({
    count: state.meta && (state.total_notifications + state.total_messages || 0),
    isUnreadNotifications: state.unread_only,
  }));
  const { getAllNotifications, markNotifcationAsRead } = useActions(notificationsModule);
  const toggleFilter = () => getAllNotifications({ unread_only: !isUnreadNotifications }, true);

  return (
    <>
      <View style={styles.row}>
        <View style={styles.heading}>
          <Text tag="h3" role="heading" style={styles.title}>
            {get('NOTIFICATIONS')}
          </Text>
          {count !== null && (
            <View style={styles.badge}>
              <Text tag="h5" style={styles.count}>
                {count}
              </Text>
            </View>
          )}
        </View>
        <PressArea
          role="switch"
          aria-checked={isUnreadNotifications}
          accessibilityLabel={get('ONLY_UNREAD')}
          onPress={toggleFilter}
          style={styles.switch}
        >
          <Text style={styles.label}>{get('ONLY_UNREAD')}</Text>
          <SwitchMark isOn={isUnreadNotifications} />
        </PressArea>
      </View>
      <View style={[styles.row, styles.subheader]}>
        <Text style={styles.subtitle}>
          {get(isUnreadNotifications ? 'UNREAD_NOTIFICATIONS' : 'ALL_NOTIFICATIONS')}
        </Text>
        <PressArea onPress={() => markNotifcationAsRead()} style={styles.mark}>
          <Text style={styles.markText}>{get('MARK_ALL_AS_READ')}</Text>
        </PressArea>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  end: { paddingTop: 20, paddingHorizontal: 12, textAlign: 'center', color: '#FF6565' },
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 12,
    columnGap: 12,
  },
  heading: { flexDirection: 'row', alignItems: 'center', minHeight: 44, gap: 8 },
  title: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  badge: {
    minWidth: 22,
    paddingVertical: 2,
    paddingHorizontal: 6,
    alignItems: 'center',
    borderRadius: 11,
    backgroundColor: theme.colors.primary,
  },
  count: { color: theme.colors.white, fontFamily: theme.fonts.bold },
  switch: { flexDirection: 'row', alignItems: 'center', flexShrink: 1, minHeight: 52, gap: 10 },
  label: { flexShrink: 1, color: theme.colors.dusky },
  subheader: {
    borderTopWidth: 1,
    borderTopColor: theme.colors.grey,
    backgroundColor: theme.colors.lightGray,
  },
  subtitle: { paddingVertical: 6, color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  mark: { minHeight: 44, justifyContent: 'center' },
  markText: { color: theme.colors.primary, fontFamily: theme.fonts.medium },
});

import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { BusySpinner, SceneFrame, RecordList, Text, useLoadFailure } from '@/components';
import { setDateLocale } from '@/core/dateLocale';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import { notifications as notificationsModule } from '@/store/notifications';
import type { Notification } from '@/store/notifications';
import { ListHeader } from './ListHeader';
import { NotificationRow } from './NotificationRow';

const END = { id: 'end' } as const;

const draw = (row: Notification | typeof END) =>
  row.id === 'end' ? (
    <Text style={styles.end}>{get('NO_NOTIFICATION_TO_SHOW')}</Text>
  ) : (
    <NotificationRow notification={row as Notification} />
  );

/** What the agency has told the user, the newest first; a tap leads to what it is about. */
export function Notifications() {
  const { notifications, meta, isFetching, unread_only } = useStore(({ notifications: state }) => ({
    notifications: state.notifications,
    meta: state.meta,
    isFetching: state.isFetching,
    unread_only: state.unread_only,
  }));
  const language = useStore(({ user }) => user.language);
  const [written, write] = useState<string>();
  if (written !== language) {
    // Before the rows are drawn, which say days and months in it.
    setDateLocale(language.toLowerCase());
    write(language);
  }
  const { getAllNotifications, setLoading } = useActions(notificationsModule);
  const error = useLoadFailure(!!meta, isFetching);
  useEffect(() => {
    getAllNotifications(undefined, true);
    // Or it would cover the list when it is opened again.
    return () => void setLoading(false);
  }, [getAllNotifications, setLoading]);

  const { current_page = 0, total_pages = 0 } = meta?.pagination ?? {};
  const isWhole = current_page > 0 && current_page === total_pages;
  const onReachEnd = () => {
    if (meta && !isWhole) getAllNotifications({ page: current_page + 1, unread_only });
  };
  // What is read leaves the unread at once, and not only when the list has come anew.
  const shown = notifications.filter(
    ({ data, read_at }) => data?.title && !(unread_only && read_at !== null),
  );

  return (
    <SceneFrame>
      <RecordList
        items={shown.length && isWhole ? [...shown, END] : shown}
        renderItem={draw}
        isLoading={isFetching}
        onRefresh={() => getAllNotifications({ unread_only }, true)}
        onNextPage={onReachEnd}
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

const styles = StyleSheet.create({
  end: { paddingTop: 20, paddingHorizontal: 12, textAlign: 'center', color: '#FF6565' },
});

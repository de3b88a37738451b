import { useCallback, useEffect, useEffectEvent } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import {
  BusySpinner,
  Icon,
  ListItem,
  PressArea,
  RecordList,
  SceneFrame,
  SwitchMark,
  Text,
  useLoadFailure,
  useToday,
} from '@/components';
import { dayjs } from '@/core/dates';
import { isImportantNotification } from '@/core/importantNotifications';
import { moderateScale } from '@/core/scaling';
import { handleAccesability } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import {
  notifications as notificationsModule,
  notifications,
  PAGE_SIZE,
  type Notification,
} from '@/store/notifications';
import { handleNotificationTypes, handleRedirections, type NotificationRoute } from './kinds';

const END = { id: 'end' } as const;

/**
 * The user's notifications, newest first. A tap on a notification opens the booking, message or
 * survey that it is about.
 */
export function Notifications() {
  const { notifications, meta, isFetching, unread_only, page } = useStore(
    ({ notifications: state }) => ({
      notifications: state.notifications,
      meta: state.meta,
      isFetching: state.isFetching,
      unread_only: state.unread_only,
      page: state.page,
    }),
  );
  const { getAllNotifications, setLoading } = useActions(notificationsModule);
  const error = useLoadFailure('GET_NOTIFICATIONS');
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
  const { current_page = 0, total_pages = 0 } = meta?.pagination ?? {};
  const isLastPage = current_page > 0 && current_page === total_pages;
  const loadNextPage = () => {
    if (meta && !isLastPage) getAllNotifications({ page: current_page + 1, unread_only });
  };
  // The list requests the next page when the user reaches its end. If a page has no notification
  // that can be shown, the list doesn't grow and never reports its end again, so request the next
  // page here. Stop if the server returns an earlier page than requested, or this would go on
  // forever.
  const skipEmptyPage = useEffectEvent(() => {
    const hasFurtherPages = page <= current_page && current_page < total_pages;
    if (hasFurtherPages && !notifications.slice(-PAGE_SIZE).some(({ data }) => data?.title))
      getAllNotifications({ page: current_page + 1, unread_only }, true);
  });
  useEffect(() => skipEmptyPage(), [meta]);
  useEffect(() => {
    getAllNotifications(undefined, true);
    // Reset the loading flag when the list closes, or the spinner could cover it when it is opened
    // again.
    return () => void setLoading(false);
  }, [getAllNotifications, setLoading]);
  // "Show only unread" hides a notification as soon as it is read, without waiting for the server.
  const shown = notifications.filter(
    ({ data, read_at }) => data?.title && !(unread_only && read_at !== null),
  );

  return (
    <SceneFrame>
      <RecordList
        items={shown.length && isLastPage && !error ? [...shown, END] : shown}
        renderItem={renderRow}
        isLoading={isFetching}
        onRefresh={() => getAllNotifications({ unread_only }, true)}
        onNextPage={loadNextPage}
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

/** The number of unread notifications, the filter, and "Mark all as read". */
function ListHeader() {
  const { count, isUnreadNotifications } = useStore(({ notifications: state }) => ({
    count: state.meta && (state.total_notifications + state.total_messages || 0),
    isUnreadNotifications: state.unread_only,
  }));
  const { getAllNotifications, markNotifcationAsRead } = useActions(notifications);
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

/**
 * One row of the list. Selects everything that its texts depend on, to re-render when that has
 * loaded.
 */
function NotificationRow({ notification, today }: { notification: Notification; today: string }) {
  const { isCustomer } = useStore(({ user, languages }) => ({
    isCustomer: user.isCustomer,
    language: user.language,
    verbiages: user.verbiages,
    allLanguages: languages.allLanguages,
  }));
  const { title, content, route, icon } = handleNotificationTypes(notification);
  const isUnread = notification.read_at === null;
  const isImportant =
    isUnread && isImportantNotification(notification.data!.notification_type, isCustomer);

  return (
    <ListItem
      listItemContainerStyle={[styles.notificationRow, isImportant && styles.important]}
      renderLeftComponent={() =>
        !!icon && (
          <View style={styles.notificationIcon}>
            <Icon name={icon} size={moderateScale(20)} color={theme.colors.primary} />
          </View>
        )
      }
      renderTitleComponent={() => (
        <NotificationTile
          title={title}
          message={content}
          time={timeText(notification.created_at, today)}
          route={route}
          item={notification}
          onPress={handleRedirections}
          isUnread={isUnread}
          isImportant={isImportant}
        />
      )}
      renderSeparatorComponent={() => <View style={styles.line} />}
    />
  );
}

type Props = {
  title: string;
  message: string;
  time: string;
  item: Notification;
  route?: NotificationRoute;
  onPress: (route: NotificationRoute | undefined, item: Notification) => void;
  isUnread?: boolean;
  isImportant?: boolean;
};

const NotificationTile = ({
  title,
  message,
  time,
  item,
  route,
  onPress,
  isUnread,
  isImportant,
}: Props) => (
  <PressArea
    accessibilityLabel={[
      handleAccesability(title),
      handleAccesability(message),
      time,
      isUnread && get('UNREAD'),
    ]
      .filter(Boolean)
      .join('. ')}
    onPress={() => onPress(route, item)}
    style={styles.tile}
  >
    {isImportant && <WarningBackground style={styles.warning} />}
    <View style={styles.tileHeader}>
      <Text style={styles.tileTitle}>{title}</Text>
      {isUnread && <View testID="unread" style={styles.unread} />}
    </View>
    {!!message && (
      <Text tag="h5" style={styles.message}>
        {message}
      </Text>
    )}
    <Text tag="h5" style={styles.time}>
      {time}
    </Text>
  </PressArea>
);

/** A faint warning sign behind the text of important notifications. */
const WarningBackground = ({ style }: { style?: StyleProp<ViewStyle> }) => (
  <View style={[styles.warningSign, style]}>
    <Icon name="warning" size={96.936} color="#545871" />
  </View>
);

/**
 * The time of a notification: "Today at 14:00", "last Monday at 14:00", or with the full date if it
 * is more than two days old.
 */
export function timeText(created: string, today: string): string {
  const moment = dayjs(created);
  if (!moment.isValid()) return '';
  const days = dayjs(today).diff(moment.startOf('day'), 'day');
  if (days > 2) return moment.format('DD MMM YYYY HH:mm');
  if (days === 2) return moment.format('[last] dddd [at] HH:mm');
  if (days === 1) return moment.format('[Yesterday at] HH:mm');
  if (days === 0) return moment.format('[Today at] HH:mm');
  if (days === -1) return moment.format('[Tomorrow at] HH:mm');
  return moment.format(days >= -6 ? 'dddd [at] HH:mm' : 'L');
}

const styles = StyleSheet.create({
  end: { paddingTop: 20, paddingHorizontal: 12, textAlign: 'center', color: '#FF6565' },
  // Wraps if both sides don't fit on one line, as with large text.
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
  notificationRow: {
    alignItems: 'flex-start',
    overflow: 'hidden',
    paddingVertical: 10,
    paddingRight: 12,
    borderLeftWidth: 5,
    borderLeftColor: theme.colors.transparent,
  },
  important: { borderLeftColor: theme.colors.primary },
  notificationIcon: {
    width: moderateScale(34),
    height: moderateScale(34),
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: moderateScale(17),
    backgroundColor: theme.colors.lightGray,
  },
  line: { height: 1, backgroundColor: theme.colors.grey },
  tile: { minHeight: 44, justifyContent: 'center', paddingVertical: 4, gap: 4 },
  warning: { position: 'absolute', right: -40 },
  warningSign: { opacity: 0.052, pointerEvents: 'none' },
  tileHeader: { flexDirection: 'row', justifyContent: 'space-between' },
  tileTitle: { width: '92%', color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  unread: { width: 8, height: 8, marginTop: 5, borderRadius: 4, backgroundColor: '#FF6565' },
  message: { color: theme.colors.darkGray },
  time: { color: theme.textColor.dark },
});

import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { contrastFill, Icon, ListItem, PressArea, Text } from '@/components';
import { dayjs } from '@/core/dates';
import { isImportantNotification } from '@/core/importantNotifications';
import { moderateScale } from '@/core/scaling';
import { handleAccesability } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useStore } from '@/store/kit/useStore';
import type { Notification } from '@/store/notifications';
import { handleNotificationTypes } from './notificationTexts';
import { handleRedirections, type NotificationRoute } from './openNotification';

type RowProps = { notification: Notification; today: string };

export function NotificationRow({ notification, today }: RowProps) {
  const { isCustomer } = useStore(({ user, languages }) => ({
    isCustomer: user.isCustomer,
    // `handleNotificationTypes` reads these values directly from the store. Select them here, so
    // that the row re-renders when they change.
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

type TileProps = {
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
}: TileProps) => (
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
      {isUnread && <View {...contrastFill} testID="unread" style={styles.unread} />}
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

const WarningBackground = ({ style }: { style?: StyleProp<ViewStyle> }) => (
  <View style={[styles.warningSign, style]}>
    <Icon name="warning" size={96.936} color="#545871" />
  </View>
);

/**
 * The time of a notification, such as "Today at 14:00". After more than two days, the full date.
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
  notificationRow: {
    alignItems: 'flex-start',
    overflow: 'hidden',
    paddingVertical: 10,
    paddingRight: 12,
    marginLeft: 5,
  },
  important: { marginLeft: 0, borderLeftWidth: 5, borderLeftColor: theme.colors.primary },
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
  unread: {
    width: 8,
    height: 8,
    marginTop: 5,
    borderRadius: 4,
    backgroundColor: '#FF6565',
  },
  message: { color: theme.colors.darkGray },
  time: { color: theme.textColor.dark },
});

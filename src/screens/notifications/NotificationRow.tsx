import { StyleSheet, View } from 'react-native';
import { Icon, ListItem } from '@/components';
import { isImportantNotification } from '@/core/appHelpers';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { useStore } from '@/store/kit/useStore';
import type { Notification } from '@/store/notifications';
import { NotificationTile } from './NotificationTile';
import { handleRedirections } from './redirections';
import { timeText } from './timeText';
import { handleNotificationTypes } from './types';

/** One notification in the list. Its texts are looked up anew when what they come from arrives. */
export function NotificationRow({ notification }: { notification: Notification }) {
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
      listItemContainerStyle={[styles.row, isImportant && styles.important]}
      renderLeftComponent={() =>
        !!icon && (
          <View style={styles.badge}>
            <Icon name={icon} size={moderateScale(20)} color={theme.colors.primary} />
          </View>
        )
      }
      renderTitleComponent={() => (
        <NotificationTile
          title={title}
          message={content}
          time={timeText(notification.created_at)}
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

const styles = StyleSheet.create({
  row: {
    alignItems: 'flex-start',
    overflow: 'hidden',
    paddingVertical: 10,
    paddingRight: 12,
    borderLeftWidth: 5,
    borderLeftColor: theme.colors.transparent,
  },
  important: { borderLeftColor: theme.colors.primary },
  badge: {
    width: moderateScale(34),
    height: moderateScale(34),
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: moderateScale(17),
    backgroundColor: theme.colors.lightGray,
  },
  line: { height: 1, backgroundColor: theme.colors.grey },
});

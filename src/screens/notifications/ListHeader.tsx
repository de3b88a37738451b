import { StyleSheet, View } from 'react-native';
import { PressArea, SwitchMark, Text } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import { notifications } from '@/store/notifications';

/** How much is unread, and what can be done with the list as a whole. */
export function ListHeader() {
  const { count, isUnreadNotifications } = useStore(({ notifications: state }) => ({
    count: state.total_notifications + state.total_messages || 0,
    isUnreadNotifications: state.unread_only,
  }));
  const { getAllNotifications, markNotifcationAsRead } = useActions(notifications);
  const toggleAvailability = () =>
    getAllNotifications({ unread_only: !isUnreadNotifications }, true);

  return (
    <>
      <View style={styles.row}>
        <View style={styles.heading}>
          <Text tag="h3" role="heading" style={styles.title}>
            {get('NOTIFICATIONS')}
          </Text>
          <View style={styles.badge}>
            <Text tag="h5" style={styles.count}>
              {count}
            </Text>
          </View>
        </View>
        <PressArea
          role="switch"
          aria-checked={isUnreadNotifications}
          accessibilityLabel={get('ONLY_UNREAD')}
          onPress={toggleAvailability}
          style={styles.switch}
        >
          <Text style={styles.label}>{get('ONLY_UNREAD')}</Text>
          <SwitchMark isOn={isUnreadNotifications} />
        </PressArea>
      </View>
      <View style={[styles.row, styles.band]}>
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
  // What doesn't fit beside each other in large letters stands one under the other.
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
  band: {
    borderTopWidth: 1,
    borderTopColor: theme.colors.grey,
    backgroundColor: theme.colors.lightGray,
  },
  subtitle: { paddingVertical: 6, color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  mark: { minHeight: 44, justifyContent: 'center' },
  markText: { color: theme.colors.primary, fontFamily: theme.fonts.medium },
});

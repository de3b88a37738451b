import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { Icon, PressArea, Text } from '@/components';
import { handleAccesability } from '@/core/appHelpers';
import { theme } from '@/core/theme';
import type { Notification } from '@/store/notifications';
import type { NotificationRoute } from './redirections';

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

/** What a notification says, and when it came. */
export const NotificationTile = ({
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
    accessibilityLabel={handleAccesability(title) + handleAccesability(message)}
    onPress={() => onPress(route, item)}
    style={styles.tile}
  >
    {isImportant && <WarningBackground style={styles.warning} />}
    <View style={styles.head}>
      <Text style={styles.title}>{title}</Text>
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

/** Marks what is important without a word, so faintly that the words on it can be read. */
export const WarningBackground = ({ style }: { style?: StyleProp<ViewStyle> }) => (
  <View style={[styles.sign, style]}>
    <Icon name="warning" size={96.936} color="#545871" />
  </View>
);

const styles = StyleSheet.create({
  tile: { minHeight: 44, justifyContent: 'center', paddingVertical: 4, gap: 4 },
  warning: { position: 'absolute', right: -40 },
  sign: { opacity: 0.052, pointerEvents: 'none' },
  head: { flexDirection: 'row', justifyContent: 'space-between' },
  title: { width: '92%', color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  unread: { width: 8, height: 8, marginTop: 5, borderRadius: 4, backgroundColor: '#FF6565' },
  message: { color: theme.colors.darkGray },
  time: { color: theme.textColor.dark },
});

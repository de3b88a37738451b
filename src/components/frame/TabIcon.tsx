import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Config } from '@/core/config';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { Icon } from '../basics/Icon';
import { FontAwesome5 } from '../basics/iconSets';
import { fontSizeForLabel, Text, useFontSizes, useIsLargeText } from '../basics/Text';

type Props = {
  /** The tab with the title "NOTIFICATIONS" also shows `notificationCount`. */
  title: TextKey;
  iconName: string;
  focused?: boolean;
  notificationCount?: number;
};

const isZeb = Config.ENV === 'ZEBAPP';

export const TabIcon = ({ title, iconName, focused, notificationCount = 0 }: Props) => {
  const { width } = useWindowDimensions();
  const { h6 } = useFontSizes();
  // Four tabs share the width: shrink long titles. Keep the size if the user needs large text: a
  // word that is broken into two lines is easier to read than a tiny one.
  const size = useIsLargeText() ? h6 : fontSizeForLabel(get(title), h6, width / 4);
  const color = focused ? theme.colors.primary : theme.textColor.dark;
  const isIonicon = title !== 'EMERGENCY_booking' || /^(md|ios)-/.test(iconName);
  return (
    <View style={[styles.entry, !isZeb && { width: width / 3.7 }]}>
      {title === 'NOTIFICATIONS' && notificationCount > 0 && <Badge count={notificationCount} />}
      <Icon
        set={isIonicon ? undefined : FontAwesome5}
        name={iconName}
        size={moderateScale(24)}
        color={color}
      />
      <Text
        fontSize={size}
        numberOfLines={2}
        ellipsizeMode="tail"
        style={[styles.title, { color, lineHeight: h6 * 1.2 }]}
      >
        {get(title)}
      </Text>
    </View>
  );
};

const Badge = ({ count }: { count: number }) => (
  <View style={[styles.badge, count > 99 ? styles.wide : styles.round]}>
    <Text tag="h6" style={styles.count}>
      {count > 99 ? '99+' : count}
    </Text>
  </View>
);

const styles = StyleSheet.create({
  entry: {
    maxWidth: '100%',
    // A fixed height aligns the icons of all tabs, because some titles have two lines.
    height: 64,
    paddingTop: 5,
    alignItems: 'center',
    alignSelf: 'center',
  },
  badge: {
    position: 'absolute',
    left: '50%',
    minHeight: 19,
    borderRadius: 10,
    backgroundColor: 'red',
    zIndex: 1000,
    alignItems: 'center',
    justifyContent: 'center',
  },
  round: { top: 2, minWidth: 19 },
  wide: { top: 0, minWidth: 29, marginLeft: -4 },
  count: { color: '#fff', fontFamily: theme.fonts.regular },
  title: { paddingHorizontal: 3, textAlign: 'center' },
});

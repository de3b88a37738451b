import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { PressArea, TabIcon } from '@/components';
import { Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { theme } from '@/core/theme';
import { isTablet } from '@/platform/device';
import { app } from '@/store/app';
import { bookings } from '@/store/bookings';
import { useActions, useStore } from '@/store/kit/useStore';
import { notifications } from '@/store/notifications';
import { user as userModule } from '@/store/user';
import { useCurrentScene } from './router/currentScene';
import { isSelected, tabsFor } from './tabs';

export function TabBar() {
  const { key: currentScene, hidesTabBar } = useCurrentScene();
  const { isCustomer, filter, count, isCovered } = useStore(
    ({ user, notifications: { total_notifications, total_messages }, languageLine }) => ({
      // No scene draws it anew in another language.
      language: user.language,
      isCustomer: user.isCustomer,
      filter: user.bookingViewPreference,
      count: (total_notifications || 0) + (total_messages || 0),
      isCovered: languageLine.isOpenModal && !languageLine.isMinimizedModal,
    }),
  );
  const { routeChange } = useActions(app);
  const { setBookingUserViewPreference } = useActions(userModule);
  const { getMyBooking } = useActions(bookings);
  const { getAllNotifications } = useActions(notifications);
  const { bottom } = useSafeAreaInsets();
  // The pressed tab is drawn as selected at once; the scene follows a moment later.
  const [remembered, setRemembered] = useState({ key: currentScene, scene: currentScene });
  if (remembered.scene !== currentScene) setRemembered({ key: currentScene, scene: currentScene });

  useEffect(() => {
    getAllNotifications();
  }, [getAllNotifications]);

  if (hidesTabBar || isCovered) return null;

  const press = (key: SceneKey) => {
    const isOwnList = key === 'customerMyBooking' || key === 'translatorMyBooking';
    if (isOwnList && filter) {
      setBookingUserViewPreference(null);
      getMyBooking();
    }
    if (Router.currentScene() === 'subBookingDetails') Router.pop();
    Router.open(key);
    routeChange(key);
    setRemembered({ key, scene: currentScene });
  };

  return (
    <View
      role="tablist"
      style={[styles.bar, { height: (isTablet() ? 90 : 70) + bottom, paddingBottom: bottom }]}
    >
      {tabsFor(isCustomer).map(({ key, title, iconName }) => (
        <PressArea
          key={key}
          role="tab"
          aria-selected={isSelected(key, remembered.key)}
          onPress={() => press(key)}
          style={styles.tab}
        >
          <TabIcon
            title={title}
            iconName={iconName}
            notificationCount={count}
            focused={isSelected(key, remembered.key)}
          />
        </PressArea>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  // Four tabs are a little wider than the screen by themselves.
  tab: { flexShrink: 1, alignItems: 'center', justifyContent: 'flex-end' },
  bar: {
    flexDirection: 'row',
    justifyContent: 'space-evenly',
    backgroundColor: theme.colors.white,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: theme.borderColors.dark,
  },
});

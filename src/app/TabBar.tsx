import { useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { MAX_FRAME_WIDTH, PressArea, TabIcon } from '@/components';
import { DoubleTapGuard } from '@/components/overlays/DoubleTapGuard';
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
  const { isCustomer, listFilter, unreadCount, isCovered } = useStore(
    ({ user, notifications: { total_notifications, total_messages }, languageLine }) => ({
      // Select the language, although it isn't read below: the titles must re-render when it
      // changes.
      language: user.language,
      isCustomer: user.isCustomer,
      listFilter: user.bookingViewPreference,
      unreadCount: (total_notifications || 0) + (total_messages || 0),
      isCovered: languageLine.isOpenModal && !languageLine.isMinimizedModal,
    }),
  );
  const { routeChange } = useActions(app);
  const { setBookingUserViewPreference } = useActions(userModule);
  const { getMyBooking } = useActions(bookings);
  const { getAllNotifications } = useActions(notifications);
  const { bottom } = useSafeAreaInsets();
  const paddingHorizontal = Math.max(4, (useWindowDimensions().width - MAX_FRAME_WIDTH) / 2);
  // Mark the pressed tab at once: its scene opens a moment later.
  const [selected, setSelected] = useState({ key: currentScene, scene: currentScene });
  const hasSceneChanged = selected.scene !== currentScene;
  if (hasSceneChanged) setSelected({ key: currentScene, scene: currentScene });

  useEffect(() => {
    getAllNotifications();
  }, [getAllNotifications]);

  if (hidesTabBar || isCovered) return null;

  const closeDetails = () => {
    if (Router.currentScene() === 'subBookingDetails') Router.pop();
  };
  const press = (key: SceneKey) => {
    const isOwnList = key === 'customerMyBooking' || key === 'translatorMyBooking';
    if (isOwnList && listFilter) {
      setBookingUserViewPreference(null);
      getMyBooking();
    }
    closeDetails();
    Router.open(key);
    // The opened tab can also show a booking's details, from an earlier visit: close them as well.
    closeDetails();
    routeChange(key);
    setSelected({ key, scene: currentScene });
  };

  return (
    <View role="navigation">
      {/*
       * Guards against a double tap on the button of a form: when the form closes, the tab bar
       * appears in its place.
       */}
      <DoubleTapGuard
        role="tablist"
        style={[
          styles.bar,
          { height: (isTablet() ? 90 : 70) + bottom, paddingBottom: bottom, paddingHorizontal },
        ]}
      >
        {tabsFor(isCustomer).map(({ key, title, iconName }) => (
          <PressArea
            key={key}
            role="tab"
            aria-selected={isSelected(key, selected.key)}
            onPress={() => press(key)}
            style={styles.tab}
          >
            <TabIcon
              title={title}
              iconName={iconName}
              notificationCount={unreadCount}
              focused={isSelected(key, selected.key)}
            />
          </PressArea>
        ))}
      </DoubleTapGuard>
    </View>
  );
}

const styles = StyleSheet.create({
  // Let the tabs shrink: four of them are slightly wider than a phone.
  tab: { flexShrink: 1, alignItems: 'center', justifyContent: 'flex-end' },
  bar: {
    flexDirection: 'row',
    justifyContent: 'space-evenly',
    backgroundColor: theme.colors.white,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: theme.borderColors.dark,
  },
});

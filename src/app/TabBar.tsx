import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { PressArea, TabIcon } from '@/components';
import { DoubleTapGuard } from '@/components/overlays/DoubleTapGuard';
import { Config } from '@/core/config';
import { Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { theme } from '@/core/theme';
import type { TextKey } from '@/i18n';
import { isTablet } from '@/platform/device';
import { app } from '@/store/app';
import { bookings } from '@/store/bookings';
import { useActions, useStore } from '@/store/kit/useStore';
import { notifications } from '@/store/notifications';
import { user as userModule } from '@/store/user';
import { useCurrentScene } from './router/currentScene';

export function TabBar() {
  const { key: currentScene, hidesTabBar } = useCurrentScene();
  const { isCustomer, filter, count, isCovered } = useStore(
    ({ user, notifications: { total_notifications, total_messages }, languageLine }) => ({
      // Select the language, although it isn't read below: the titles must re-render when it
      // changes.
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
  // Mark the pressed tab at once: its scene opens a moment later.
  const [selected, setSelected] = useState({ key: currentScene, scene: currentScene });
  if (selected.scene !== currentScene) setSelected({ key: currentScene, scene: currentScene });

  useEffect(() => {
    getAllNotifications();
  }, [getAllNotifications]);

  if (hidesTabBar || isCovered) return null;

  const closeDetails = () => {
    if (Router.currentScene() === 'subBookingDetails') Router.pop();
  };
  const press = (key: SceneKey) => {
    const isOwnList = key === 'customerMyBooking' || key === 'translatorMyBooking';
    if (isOwnList && filter) {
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
        style={[styles.bar, { height: (isTablet() ? 90 : 70) + bottom, paddingBottom: bottom }]}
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
              notificationCount={count}
              focused={isSelected(key, selected.key)}
            />
          </PressArea>
        ))}
      </DoubleTapGuard>
    </View>
  );
}

type TabEntry = { key: SceneKey; title: TextKey; iconName: string };

const entry = (key: SceneKey, title: TextKey, iconName: string): TabEntry => ({
  key,
  title,
  iconName,
});

const defaultTabs = {
  interpreter: [
    entry('tabpotentialbooking', 'POTENTIAL_booking', 'newspaper'),
    entry('translatorMyBooking', 'MY_bookings', 'reader-sharp'),
    entry('_tabdictionary', 'DICTIONARY', 'md-book'),
    entry('_tabnotification', 'NOTIFICATIONS', 'ios-notifications'),
  ],
  customer: [
    entry('emergencyBooking', 'EMERGENCY_booking', 'walking'),
    entry('booking', 'NEW_booking', 'newspaper-sharp'),
    entry('customerMyBooking', 'MY_bookings', 'reader-sharp'),
    entry('_tabnotification', 'NOTIFICATIONS', 'ios-notifications'),
  ],
};

const zebTabs = {
  interpreter: [
    entry('translatorMyBooking', 'MY_bookings', 'md-calendar'),
    entry('tabpotentialbooking', 'POTENTIAL_booking', 'newspaper'),
  ],
  customer: [
    entry('booking', 'NEW_booking', 'ios-create-outline'),
    entry('emergencyBooking', 'EMERGENCY_booking', 'md-person'),
    entry('customerMyBooking', 'MY_bookings', 'md-calendar'),
  ],
};

/** The tabs of this brand for a role. The dictionary is left out if the brand has none. */
const tabsFor = (isCustomer: boolean) =>
  (Config.ENV === 'ZEBAPP' ? zebTabs : defaultTabs)[isCustomer ? 'customer' : 'interpreter'].filter(
    ({ key }) => key !== '_tabdictionary' || Config.DICTIONARY === 'true',
  );

const firstScenes: Partial<Record<SceneKey, SceneKey>> = {
  translatorMyBooking: 'subTranslatorMyBooking',
  tabpotentialbooking: 'subPotentialbooking',
  _tabdictionary: 'tabdictionary',
  _tabnotification: 'tabnotification',
  customerMyBooking: 'subCustomerMyBooking',
  booking: 'subCustomerBooking',
  emergencyBooking: 'subEmergencyBooking',
};

const isSelected = (tab: SceneKey, current: string) =>
  current === tab || current === firstScenes[tab];

const styles = StyleSheet.create({
  // Let the tabs shrink: four of them are slightly wider than a phone.
  tab: { flexShrink: 1, alignItems: 'center', justifyContent: 'flex-end' },
  bar: {
    flexDirection: 'row',
    justifyContent: 'space-evenly',
    paddingHorizontal: 4,
    backgroundColor: theme.colors.white,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: theme.borderColors.dark,
  },
});

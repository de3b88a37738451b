import { Config } from '@/core/config';
import type { SceneKey } from '@/core/sceneKeys';
import type { TextKey } from '@/i18n';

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

export const tabsFor = (isCustomer: boolean) => {
  const tabs = Config.ENV === 'ZEBAPP' ? zebTabs : defaultTabs;
  return tabs[isCustomer ? 'customer' : 'interpreter'].filter(
    ({ key }) => key !== '_tabdictionary' || Config.DICTIONARY === 'true',
  );
};

const firstScenes: Partial<Record<SceneKey, SceneKey>> = {
  translatorMyBooking: 'subTranslatorMyBooking',
  tabpotentialbooking: 'subPotentialbooking',
  _tabdictionary: 'tabdictionary',
  _tabnotification: 'tabnotification',
  customerMyBooking: 'subCustomerMyBooking',
  booking: 'subCustomerBooking',
  emergencyBooking: 'subEmergencyBooking',
};

export const isSelected = (tab: SceneKey, current: string) =>
  current === tab || current === firstScenes[tab];

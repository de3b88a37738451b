import { Config } from '@/core/config';
import { isListedEdition } from '@/core/isListedEdition';
import type { SceneKey } from '@/core/sceneKeys';

export type TabEntry = { key: SceneKey; title: string; iconName: string };

const entry = (key: SceneKey, title: string, iconName: string): TabEntry => ({
  key,
  title,
  iconName,
});

const ownTables = {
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

const others = {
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

/** The tabs of the edition for a role; a tab without a scene behind it is left out. */
export const tabsFor = (isCustomer: boolean) =>
  (isListedEdition() ? ownTables : others)[isCustomer ? 'customer' : 'interpreter'].filter(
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

export const isSelected = (tab: SceneKey, current: string) =>
  current === tab || current === firstScenes[tab];

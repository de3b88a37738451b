import { Config } from '@/core/config';
import type { SceneKey, SceneParams } from '@/core/sceneKeys';
import type { TextKey } from '@/i18n';
import type { UserState } from '@/store/user/slice';

export type DrawerMenuItem = {
  /** The text key of the label. */
  key: TextKey;
  iconName: string;
  /** The scene to open. Only the items for logging out and for writing to support have none. */
  opens?: SceneKey;
  params?: SceneParams;
  /** Stored as `currentRoute` when the item is pressed, for `goBack`. */
  routeName?: string;
};

const sceneItem = (
  key: TextKey,
  iconName: string,
  opens: SceneKey,
  { routeName = opens, params }: { routeName?: string; params?: SceneParams } = {},
): DrawerMenuItem => ({ key, iconName, opens, params, routeName });

const logoutItem = (routeName?: string): DrawerMenuItem => ({
  key: 'LOGOUT',
  iconName: 'log-out-outline',
  routeName,
});

const supportItem = (key: TextKey): DrawerMenuItem => ({ key, iconName: 'construct-outline' });

const historic = sceneItem('HISTORIC_BOOKING', 'time-outline', 'historicbooking');
const dashboard = sceneItem('DASHBOARD', 'grid-outline', 'todaysDashboard');
const profile = sceneItem('PROFILE', 'person-outline', 'profile');
const blog = sceneItem('BLOG', 'megaphone-outline', 'blogs');
const survey = sceneItem('SURVEY', 'checkbox-outline', 'surveys');
const appInfo = sceneItem('APP_INFO', 'settings-outline', 'appinfo');
const inbox = sceneItem('INBOX', 'mail-outline', 'subInbox');
const contactForm = sceneItem('CONTACT_FORM', 'chatbubbles-outline', 'contactForm');
const emergency = sceneItem('EMERGENCY_BOOKING', 'flash-outline', 'emergencyBooking', {
  params: { emergency: true },
});
const newBooking = sceneItem('NEW_BOOKING', 'create-outline', 'booking', {
  params: { emergency: false },
});
const conveying = sceneItem('CONVEYING_SERVICE2', 'chatbox-ellipses-outline', 'conveyingService');
const tenants = sceneItem('TENANTS', 'globe-outline', 'tenants', {
  params: { isOpenedFromMenu: true },
});

const translatorMenuItems: DrawerMenuItem[] = [
  sceneItem('MY_BOOKING', 'reader-outline', 'translatorMyBooking'),
  sceneItem('POTENTIAL_BOOKING', 'newspaper-outline', 'subPotentialbooking'),
  historic,
  dashboard,
  sceneItem('CALENDAR', 'calendar-outline', 'subCalendar', { routeName: 'calendar' }),
  sceneItem('DICTIONARY', 'book-outline', 'tabdictionary'),
  profile,
  sceneItem('PROFILE_BADGE', 'id-card-outline', 'profileBadge'),
  blog,
  survey,
  appInfo,
  inbox,
  contactForm,
  supportItem('TECHNICAL_SUPPORT'),
  tenants,
  logoutItem('login'),
];

const zebTranslatorMenuItems: DrawerMenuItem[] = [
  sceneItem('MY_BOOKING', 'reader-outline', 'translatorMyBooking'),
  sceneItem('POTENTIAL_BOOKING', 'newspaper-outline', 'tabpotentialbooking'),
  historic,
  dashboard,
  sceneItem('PLANNED_BOOKINGS', 'today-outline', 'plannedBookings'),
  blog,
  sceneItem('CALENDAR', 'calendar-outline', 'calendar'),
  appInfo,
  profile,
  survey,
  contactForm,
  supportItem('REPORT_ISSUE'),
  tenants,
  logoutItem('login'),
];

const customerMenuItems: DrawerMenuItem[] = [
  emergency,
  newBooking,
  conveying,
  sceneItem('TEXT_TRANSLATION2', 'document-text-outline', 'textTranslations'),
  sceneItem('MY_BOOKING', 'reader-outline', 'customerMyBooking'),
  historic,
  sceneItem('DASHBOARD', 'grid-outline', 'dashboard', { routeName: 'todaysDashboard' }),
  profile,
  survey,
  appInfo,
  contactForm,
  blog,
  inbox,
  supportItem('TECHNICAL_SUPPORT'),
  tenants,
  logoutItem('noauth'),
];

const zebCustomerMenuItems: DrawerMenuItem[] = [
  emergency,
  newBooking,
  conveying,
  sceneItem('MY_BOOKING_CUSTOMER', 'reader-outline', 'customerMyBooking'),
  sceneItem('HISTORIC_BOOKING_CUSTOMER', 'time-outline', 'historicbooking'),
  dashboard,
  blog,
  profile,
  survey,
  appInfo,
  contactForm,
  supportItem('REPORT_ISSUE'),
  tenants,
  logoutItem('noauth'),
];

const guestMenuItems: DrawerMenuItem[] = [
  { key: 'LOGIN', iconName: 'log-in-outline', opens: 'login' },
  { key: 'FORGOT_PASSWORD', iconName: 'key-outline', opens: 'forgotpassword' },
  { key: 'APP_INFO', iconName: 'settings-outline', opens: 'appinfo' },
  { key: 'TEXT_SETTING', iconName: 'text-outline', opens: 'accessibility' },
];

/** For signed-in users who are neither customers nor interpreters. */
const otherMenuItems = [...guestMenuItems.filter(({ key }) => key !== 'LOGIN'), logoutItem()];

type MenuUser = Pick<
  UserState,
  'isSignedIn' | 'isCustomer' | 'isTranslator' | 'userDetails' | 'tenants'
>;

/** Items without a condition are always shown. */
const conditions: { [Key in TextKey]?: (user: MenuUser) => boolean } = {
  TENANTS: ({ tenants }) => tenants.length > 1,
  PLANNED_BOOKINGS: ({ userDetails }) =>
    Config.SHOW_PLANNED_JOBS !== 'false' && !!userDetails?.translator_data?.is_employee,
  TECHNICAL_SUPPORT: () => Config.ENV !== 'OLVENAPP',
  DICTIONARY: () => Config.DICTIONARY === 'true',
};

function itemsForRole({ isCustomer, isTranslator, isSignedIn }: MenuUser) {
  const isZeb = Config.ENV === 'ZEBAPP';
  if (isCustomer) return isZeb ? zebCustomerMenuItems : customerMenuItems;
  if (isTranslator) return isZeb ? zebTranslatorMenuItems : translatorMenuItems;
  return isSignedIn ? otherMenuItems : guestMenuItems;
}

export const menuFor = (user: MenuUser): DrawerMenuItem[] =>
  itemsForRole(user).filter(({ key }) => conditions[key]?.(user) ?? true);

export const inRowsOfThree = <Item>(items: Item[]): Item[][] =>
  items.length ? [items.slice(0, 3), ...inRowsOfThree(items.slice(3))] : [];

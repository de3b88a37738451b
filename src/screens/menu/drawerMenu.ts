import { Config } from '@/core/config';
import type { SceneKey, SceneParams } from '@/core/sceneKeys';
import type { TextKey } from '@/i18n';
import type { UserState } from '@/store/user/slice';

export type DrawerMenuItem = {
  /** Text key of the label. */
  key: TextKey;
  iconName: string;
  /** The scene to open. The entries for signing out and writing to support have none. */
  opens?: SceneKey;
  params?: SceneParams;
  /**
   * The name that the tap stores as the current route. By default, the key of the scene that it
   * opens.
   */
  routeName?: string;
};

const row = (
  key: TextKey,
  iconName: string,
  opens: SceneKey,
  { routeName = opens, params }: { routeName?: string; params?: SceneParams } = {},
): DrawerMenuItem => ({ key, iconName, opens, params, routeName });

const logout = (routeName?: string): DrawerMenuItem => ({
  key: 'LOGOUT',
  iconName: 'log-out-outline',
  routeName,
});

const support = (key: TextKey): DrawerMenuItem => ({ key, iconName: 'construct-outline' });

const historic = row('HISTORIC_BOOKING', 'time-outline', 'historicbooking');
const dashboard = row('DASHBOARD', 'grid-outline', 'todaysDashboard');
const profile = row('PROFILE', 'person-outline', 'profile');
const blog = row('BLOG', 'megaphone-outline', 'blogs');
const survey = row('SURVEY', 'checkbox-outline', 'surveys');
const appInfo = row('APP_INFO', 'settings-outline', 'appinfo');
const inbox = row('INBOX', 'mail-outline', 'subInbox');
const contactForm = row('CONTACT_FORM', 'chatbubbles-outline', 'contactForm');
const emergency = row('EMERGENCY_BOOKING', 'flash-outline', 'emergencyBooking', {
  params: { emergency: true },
});
const newBooking = row('NEW_BOOKING', 'create-outline', 'booking', {
  params: { emergency: false },
});
const conveying = row('CONVEYING_SERVICE2', 'chatbox-ellipses-outline', 'conveyingService');

const tenants = row('TENANTS', 'globe-outline', 'tenants');

const translatorMenuItems: DrawerMenuItem[] = [
  row('MY_BOOKING', 'reader-outline', 'translatorMyBooking'),
  row('POTENTIAL_BOOKING', 'newspaper-outline', 'subPotentialbooking'),
  historic,
  dashboard,
  row('CALENDAR', 'calendar-outline', 'subCalendar', { routeName: 'calendar' }),
  row('DICTIONARY', 'book-outline', 'tabdictionary'),
  profile,
  row('PROFILE_BADGE', 'id-card-outline', 'profileBadge'),
  blog,
  survey,
  appInfo,
  inbox,
  contactForm,
  support('TECHNICAL_SUPPORT'),
  tenants,
  logout('login'),
];

const zebTranslatorMenuItems: DrawerMenuItem[] = [
  row('MY_BOOKING', 'reader-outline', 'translatorMyBooking'),
  row('POTENTIAL_BOOKING', 'newspaper-outline', 'tabpotentialbooking'),
  historic,
  dashboard,
  row('PLANNED_BOOKINGS', 'today-outline', 'plannedBookings'),
  blog,
  row('CALENDAR', 'calendar-outline', 'calendar'),
  appInfo,
  profile,
  survey,
  contactForm,
  support('REPORT_ISSUE'),
  tenants,
  logout('login'),
];

const customerMenuItems: DrawerMenuItem[] = [
  emergency,
  newBooking,
  conveying,
  row('TEXT_TRANSLATION2', 'document-text-outline', 'textTranslations'),
  row('MY_BOOKING', 'reader-outline', 'customerMyBooking'),
  historic,
  row('DASHBOARD', 'grid-outline', 'dashboard', { routeName: 'todaysDashboard' }),
  profile,
  survey,
  appInfo,
  contactForm,
  blog,
  inbox,
  support('TECHNICAL_SUPPORT'),
  tenants,
  logout('noauth'),
];

const zebCustomerMenuItems: DrawerMenuItem[] = [
  emergency,
  newBooking,
  conveying,
  row('MY_BOOKING_CUSTOMER', 'reader-outline', 'customerMyBooking'),
  row('HISTORIC_BOOKING_CUSTOMER', 'time-outline', 'historicbooking'),
  dashboard,
  blog,
  profile,
  survey,
  appInfo,
  contactForm,
  support('REPORT_ISSUE'),
  tenants,
  logout('noauth'),
];

const guestMenuItems: DrawerMenuItem[] = [
  { key: 'LOGIN', iconName: 'log-in-outline', opens: 'login' },
  { key: 'FORGOT_PASSWORD', iconName: 'key-outline', opens: 'forgotpassword' },
  { key: 'APP_INFO', iconName: 'settings-outline', opens: 'appinfo' },
  { key: 'TEXT_SETTING', iconName: 'text-outline', opens: 'accessibility' },
];

/** The menu of a signed-in user with an unknown role: the entries for guests, and signing out. */
const otherMenuItems = [...guestMenuItems.filter(({ key }) => key !== 'LOGIN'), logout()];

type MenuUser = Pick<
  UserState,
  'isSignedIn' | 'isCustomer' | 'isTranslator' | 'userDetails' | 'tenants'
>;

/** When to show an entry. Entries without a condition are always shown. */
const conditions: { [Key in TextKey]?: (user: MenuUser) => boolean } = {
  TENANTS: ({ tenants }) => tenants.length > 1,
  PLANNED_BOOKINGS: ({ userDetails }) =>
    Config.SHOW_PLANNED_JOBS !== 'false' && !!userDetails?.translator_data?.is_employee,
  TECHNICAL_SUPPORT: () => Config.ENV !== 'OLVENAPP',
  // The scene only exists in builds with the dictionary.
  DICTIONARY: () => Config.DICTIONARY === 'true',
};

/** The entries of the side menu for this user and brand. */
export function menuFor(user: MenuUser): DrawerMenuItem[] {
  const isZeb = Config.ENV === 'ZEBAPP';
  const getEntries = () => {
    if (user.isCustomer) return isZeb ? zebCustomerMenuItems : customerMenuItems;
    if (user.isTranslator) return isZeb ? zebTranslatorMenuItems : translatorMenuItems;
    return user.isSignedIn ? otherMenuItems : guestMenuItems;
  };
  return getEntries().filter(({ key }) => conditions[key]?.(user) ?? true);
}

export const inRowsOfThree = <Item>(items: Item[]): Item[][] =>
  items.length ? [items.slice(0, 3), ...inRowsOfThree(items.slice(3))] : [];

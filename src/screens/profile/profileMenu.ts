/*
 * Describes the profile menu as data and selects the entries for a user. Each entry names a scene
 * to open or an action to run, and `useProfile` carries these out when the entry is pressed. Two
 * fixed lists give the order for the brands, and `profileMenuFor` picks one and keeps the entries
 * whose `isShown` accepts the user. Conditions run on every call, so they follow changes to the
 * user and to `Config`.
 */
import { Config, getInfo } from '@/core/config';
import type { SceneKey } from '@/core/sceneKeys';
import type { TextKey } from '@/i18n';
import { isEmployed } from '@/store/user/employment';
import type { UserState } from '@/store/user/slice';

type MenuUser = Pick<
  UserState,
  'isCustomer' | 'isTranslator' | 'userDetails' | 'userEmploymentStatus' | 'users'
>;

/**
 * An entry needs only a key and an icon. The optional fields are independent of each other, and
 * `useProfile` handles each one that is present.
 */
export type ProfileEntry = {
  /** The text key of the title, or a name that isn't translated, such as "Phrase App". */
  key: TextKey;
  iconName: string;
  /**
   * Only names, so that the menu stays free of screen state. `useProfile` maps them to functions,
   * and its type demands one for each name added here.
   */
  action?: 'switchAccount' | 'askForCertificate' | 'chooseLevels' | 'showFees' | 'openPhrases';
  opens?: SceneKey;
  /** Stored as `currentRoute` when the entry opens. With "profile", Back leads to the profile. */
  routeName?: string;
  /**
   * Sent to the crash reporter when the entry opens. Without it, nothing is logged.
   */
  log?: string;
  /**
   * Without this condition, every user of a menu that contains the entry sees it.
   */
  isShown?: (user: MenuUser) => boolean;
};

/**
 * Leaves out the current user by id. While there are no user details, no id matches and all
 * accounts remain.
 */
export const otherAccounts = ({ users, userDetails }: Pick<MenuUser, 'users' | 'userDetails'>) =>
  users.filter(({ id }) => id !== userDetails?.id);

/**
 * Some menu entries are only for freelancers, because the agency schedules and pays employed
 * interpreters differently.
 */
const isFreelancer = (user: MenuUser) => user.isTranslator && !isEmployed(user);

/**
 * Compared as whole codes, so "non-certified" doesn't count as certified.
 */
const CERTIFIED = ['certified', 'certified_health', 'certified_law'];

const otherWork: ProfileEntry = {
  key: 'OTHER_WORK',
  iconName: 'briefcase',
  opens: 'kalmeoApplication',
  routeName: 'kalmeoApplication',
  // One certified language hides the entry: "non-certified" with "certified_law" hides it,
  // "non-certified" with "general" shows it. An empty list shows it as well, but a missing list
  // hides it, because nothing is known about the levels then. A null language counts as
  // uncertified.
  isShown: ({ isTranslator, userDetails }) => {
    const languages = userDetails?.languages;
    return (
      isTranslator &&
      !!languages &&
      !languages.some((each) => CERTIFIED.includes(each?.level?.code ?? ''))
    );
  },
};
const changeUser: ProfileEntry = {
  key: 'CHANGE_USER',
  iconName: 'create',
  action: 'switchAccount',
  // The current user can be in the stored accounts too, so only the others are counted. With one
  // account there is nothing to switch to.
  isShown: (user) => getInfo('MULTI_USER') && otherAccounts(user).length > 0,
};
/**
 * The empty `routeName` isn't the same as leaving it out: `useProfile` skips only undefined, so
 * this entry stores an empty route.
 */
const earnings: ProfileEntry = {
  key: 'EARNINGS',
  iconName: 'cash',
  opens: 'earnings',
  routeName: '',
  log: 'Open Earnings',
  isShown: (user) => isFreelancer(user) && !!user.userDetails?.translator_data,
};
const priceList: ProfileEntry = {
  key: 'PRICE_LIST',
  iconName: 'list',
  action: 'showFees',
  // The `showFees` action relies on this check, since it opens the URL without testing it again.
  isShown: (user) => isFreelancer(user) && !!Config.FEES_URL,
};
const statistics: ProfileEntry = {
  key: 'STATISTICS',
  iconName: 'stats-chart',
  opens: 'statistics',
  routeName: 'statistics',
  log: 'Open Statistics',
  isShown: ({ isTranslator }) => isTranslator && getInfo('SHOW_USER_STATISTICS'),
};
const feedback: ProfileEntry = {
  key: 'FEEDBACK',
  iconName: 'star',
  opens: 'feedbacks',
  routeName: 'feedbacks',
  log: 'Open All Feedbacks',
};
const notifications: ProfileEntry = {
  key: 'NOTIFICATIONS',
  iconName: 'notifications',
  opens: 'profileSettings',
  routeName: 'profile',
  log: 'Open Notification Settings',
};
const sounds: ProfileEntry = {
  key: 'NOTIFICAITON_SOUNDS_SETTINGS',
  iconName: 'notifications-circle',
  opens: 'notificationSoundsSetting',
  routeName: 'profile',
  isShown: ({ isTranslator }) => isTranslator && getInfo('SHOW_NOTIFICATION_SOUNDS'),
};
const blockedInterpreters: ProfileEntry = {
  key: 'BLOCK_INTERPRETER',
  iconName: 'person-remove',
  opens: 'profileTranslatorBlock',
  log: 'Open Block Translators',
  // The default menu reuses this condition for its password entry, so a change here affects both.
  isShown: ({ isCustomer }) => isCustomer && getInfo('BLOCK_UNBLOCK_TRANSLATOR'),
};
const password: ProfileEntry = {
  key: 'CHANGE_PASSWORD',
  iconName: 'pencil',
  opens: 'changePassword',
  routeName: 'profile',
  log: 'Open Change Password',
};
const declinedCustomerTypes: ProfileEntry = {
  key: 'DISALLOWED_CUSTOMER_TYPE',
  iconName: 'close',
  opens: 'projecttype',
  routeName: 'projecttype',
  log: 'Open Project Type',
  isShown: ({ isTranslator }) => isTranslator && getInfo('DISALLOW_CUSTOMER_TYPES'),
};
const preferences: ProfileEntry = {
  key: 'BOOKING_PREFERENCES',
  iconName: 'library-books',
  opens: 'bookingPreferences',
  routeName: 'bookingPreferences',
  isShown: ({ isTranslator }) => isTranslator,
};
const unavailableTime: ProfileEntry = {
  key: 'UNAVAILABLE_TIME',
  iconName: 'time',
  opens: 'unavailabletime',
  routeName: 'profile',
  log: 'Open Unavailable Time',
  // Employed interpreters see this as well, unlike the available time below.
  isShown: ({ isTranslator }) => isTranslator,
};
const availableTime: ProfileEntry = {
  key: 'AVAILABLE_TIME',
  iconName: 'time',
  opens: 'availabletime',
  routeName: 'profile',
  log: 'Open Available Time',
  // Needs a freelancer whose data has the schedule turned on. Missing interpreter data hides the
  // entry.
  isShown: (user) => isFreelancer(user) && !!user.userDetails?.translator_data?.schedule_enabled,
};
const documents: ProfileEntry = {
  key: 'UPLOAD_DOCUMENT',
  iconName: 'document-attach',
  opens: 'profileFileUpload',
  log: 'Open File Upload',
  isShown: ({ isTranslator }) => isTranslator && getInfo('UPLOAD_DOCUMENTS'),
};
const checkins: ProfileEntry = {
  key: 'PREVIOUS_CHECKINS',
  iconName: 'pin',
  opens: 'previousCheckins',
  routeName: 'profile',
  log: 'Open Checkins',
  isShown: ({ isTranslator }) => isTranslator && getInfo('CHECKIN'),
};
const textSize: ProfileEntry = {
  key: 'ACCESSIBILITY',
  iconName: 'text',
  opens: 'accessibility',
  log: 'Open Accessibility',
  // In this brand the app info screen has no text size control of its own, so the setting is
  // reached from here.
  isShown: () => Config.ENV === 'ZEBAPP',
};
const certificate: ProfileEntry = {
  key: 'CERTIFICATE_REQUEST',
  iconName: 'document-text',
  action: 'askForCertificate',
  isShown: ({ isTranslator }) => isTranslator,
};
const courses: ProfileEntry = {
  key: 'PASSED_COURSES',
  iconName: 'medal-outline',
  opens: 'myCourses',
  routeName: 'myCourses',
  // The length is turned into a boolean, so missing and empty records both hide the entry.
  isShown: ({ isTranslator, userDetails }) =>
    isTranslator && !!userDetails?.training_records?.length,
};
const levels: ProfileEntry = {
  key: 'TRANSLATOR_LEVEL_SETTINGS',
  iconName: 'settings',
  action: 'chooseLevels',
  isShown: ({ isCustomer }) => isCustomer,
};
/**
 * The key is a plain name and not a text key, hence the cast.
 */
const phrases: ProfileEntry = {
  key: 'Phrase App' as TextKey,
  iconName: 'exit-outline',
  action: 'openPhrases',
};

const defaultMenu = [
  otherWork,
  changeUser,
  earnings,
  priceList,
  statistics,
  feedback,
  notifications,
  sounds,
  blockedInterpreters,
  // In the brands with this menu, only customers can change their password.
  { ...password, isShown: blockedInterpreters.isShown },
  declinedCustomerTypes,
  preferences,
  unavailableTime,
  availableTime,
  documents,
  checkins,
  certificate,
  courses,
  levels,
  phrases,
];

/**
 * Clears `routeName` in copies, so opening an entry from this menu leaves the stored route as it
 * is. The original objects must stay unchanged, because the default menu shares them.
 */
const zebMenu = [
  changeUser,
  earnings,
  priceList,
  statistics,
  notifications,
  sounds,
  blockedInterpreters,
  password,
  declinedCustomerTypes,
  unavailableTime,
  documents,
  checkins,
  textSize,
  certificate,
].map((entry) => ({ ...entry, routeName: undefined }));

/**
 * The brand is read on each call rather than at import, so a changed `Config.ENV` takes effect at
 * the next call.
 */
export const profileMenuFor = (user: MenuUser): ProfileEntry[] =>
  (Config.ENV === 'ZEBAPP' ? zebMenu : defaultMenu).filter(
    ({ isShown }) => isShown?.(user) ?? true,
  );

import { Config } from '@/core/config';
import { get } from '@/i18n';
import { NotificationModal } from '@/components/NotificationModal';
import { Profile } from '@/screens/profile/Profile';
import { AddAccount } from '@/screens/session/AddAccount';
import { ForgotPassword } from '@/screens/session/ForgotPassword';
import { Login } from '@/screens/session/Login';
import { ResetPassword } from '@/screens/session/ResetPassword';
import { Tenants } from '@/screens/session/Tenants';
import { Birthday } from '@/screens/system/Birthday';
import { Browser } from '@/screens/system/Browser';
import { CodePushProgress } from '@/screens/system/CodePushProgress';
import { LoadingScreen } from '@/screens/system/LoadingScreen';
import { Placeholder } from '@/screens/system/Placeholder';
import { UnderMaintenance } from '@/screens/system/UnderMaintenance';
import { drawer, lightbox, screen, stack, tabs, type Scene } from './router/tree';

/** Screens that are still to come say their title, and nothing else pretends. */
const Later = Placeholder;

const main = { mainScene: true };
const noTabBar = { hideTabBar: true };

const bookingDetails = () =>
  stack('bookingDetails', [
    screen('subBookingDetails', Later, { title: 'DETAILS', ...noTabBar }),
    screen('jitsiMeet', Later, noTabBar),
    screen('reportExpense', Later, { title: 'REPORT_EXPENSES' }),
    screen('bookingExpenses', Later, { title: 'REPORTED_EXPENSES' }),
    screen('singleExpense', Later, { title: 'EXPENSE' }),
  ]);

const bookingConfirmation = (options = {}) =>
  screen('bookingConfirmation', Later, { title: 'BOOKING_CONFIRMATION', ...options });

const bookingClone = () =>
  stack(
    'bookingClone',
    [
      screen('subBookingClone', Later, { title: 'CLONE_BOOKING', params: { back: true } }),
      screen('createBookingFromClone', Later, {
        title: 'NEW_BOOKING',
        params: { emergency: false, back: true },
      }),
      bookingConfirmation(),
    ],
    noTabBar,
  );

const bookingFilter = () => screen('bookingFilter', Later, { title: 'FILTER' });
const addressSelector = () => screen('addressSelector', Later, { title: 'SET_TIMES' });
const addAccount = (options = {}) => screen('addAccount', AddAccount, { title: '', ...options });
const submitTextTranslation = () =>
  screen('submitTextTranslation', Later, { title: 'SUBMIT_TRANSLATION', ...noTabBar });
const scribonyx = () => screen('scribonyx', Later, { title: 'Scribonyx', ...noTabBar });

const signedOut = () => {
  const locked = { drawerLocked: true };
  return stack('noauth', [
    screen('login', Login, { title: get('LOGIN'), ...locked }),
    screen('forgotpassword', ForgotPassword, { title: 'FORGOT_PASSWORD', ...locked }),
    screen('resetpassword', ResetPassword, { title: 'RESET_PASSWORD', ...locked }),
    screen('registrationSelection', Later, { title: 'Registration Selection' }),
    screen('registrationInvoice', Later, { title: 'Registration Invoice', ...locked }),
  ]);
};

const customerTabs = (isTablet: boolean): Scene[] => [
  stack(
    'booking',
    [
      screen('subCustomerBooking', Later, {
        title: 'NEW_BOOKING',
        params: { emergency: false, prefills: {} },
        ...main,
      }),
      bookingConfirmation(noTabBar),
      bookingDetails(),
    ],
    { title: 'NEW_BOOKING' },
  ),
  stack(
    'emergencyBooking',
    [
      screen('subEmergencyBooking', Later, {
        title: 'EMERGENCY_BOOKING',
        params: { emergency: true },
        ...main,
      }),
      bookingConfirmation(noTabBar),
      screen('bookingCounter', Later, { title: 'Booking Counter', ...noTabBar }),
      bookingDetails(),
    ],
    { title: 'EMERGENCY_BOOKING', hideTabBar: isTablet, ...main },
  ),
  stack(
    'customerMyBooking',
    [
      screen('subCustomerMyBooking', Later, { title: 'MY_BOOKING', ...main }),
      bookingFilter(),
      bookingDetails(),
      screen('editBooking', Later, { title: 'EDIT', ...noTabBar }),
      screen('editConveyingService', Later, { title: 'CONVEYING_SERVICE', ...noTabBar }),
      screen('editTextTranslation', Later, { title: 'TEXT_TRANSLATION2', ...noTabBar }),
      bookingClone(),
    ],
    { title: 'MY_BOOKING', ...main },
  ),
];

const signedInTabs = (isTablet: boolean) =>
  tabs('tabbar', [
    stack(
      'todaysDashboard',
      [
        screen('dashboard', Later, { title: 'TODAYS_DASHBOARD', ...main }),
        screen('subActionsList', Later, { title: 'test' }),
        screen('bookingToReportOn', Later, { title: 'BOOKING_TO_REPORT_ON' }),
        bookingDetails(),
        screen('replyToIssue', Later, { title: 'INBOX' }),
      ],
      main,
    ),
    stack('textTranslations', [
      screen('subTextTranslations', Later, { title: 'TEXT_TRANSLATION2', ...main }),
      bookingConfirmation(),
      screen('priceQuotation', Later, { title: 'PRICE_QUOTE' }),
      screen('priceQuotationInfo', Later, { title: 'PRICE_QUOTE_INFO' }),
      bookingDetails(),
    ]),
    stack('conveyingService', [
      screen('subConveyingService', Later, { title: 'CONVEYING_SERVICE', ...main }),
      bookingConfirmation(),
      bookingDetails(),
    ]),
    stack(
      'inbox',
      [screen('subInbox', Later, { title: 'Inbox', ...main }), screen('thread', Later)],
      main,
    ),
    screen('appinfo', Later, { title: 'APP_INFO', ...main }),
    screen('surveys', Later, { title: 'SURVEY', ...main }),
    screen('blogs', Later, { title: 'BLOGS', ...main }),
    screen('profileBadge', Later, { title: 'PROFILE_BADGE', ...main }),
    stack('profile', [
      screen('subProfile', Profile, { title: 'PROFILE', ...main }),
      screen('projecttype', Later, { title: 'DISALLOWED_CUSTOMER_TYPE' }),
      screen('selectCustomerTypes', Later, { title: 'SELECT' }),
      screen('profileFileUpload', Later, { title: 'UPLOAD_DOCUMENT' }),
      screen('statistics', Later, { title: 'STATISTICS' }),
      screen('myCourses', Later, { title: 'PASSED_COURSES' }),
      addAccount(noTabBar),
      screen('feedbacks', Later, { title: 'FEEDBACK' }),
      screen('kalmeoApplication', Later, {
        title: 'KALMEO_APPLICATION',
        params: { back: true },
      }),
      screen('kalmeoSuccess', Later, { title: 'KALMEO_APPLICATION' }),
      screen('vtPhrase', Later, { title: 'PHRASE_APP' }),
      screen('earnings', Later, { title: 'EARNINGS' }),
    ]),
    stack('calendar', [
      screen('subCalendar', Later, { title: 'CALENDAR', ...main }),
      bookingDetails(),
      addressSelector(),
    ]),
    stack('historicbooking', [
      screen('subHistoricBooking', Later, { title: 'HISTORIC_BOOKING', ...main }),
      bookingFilter(),
      bookingDetails(),
      bookingClone(),
    ]),
    stack(
      'translatorMyBooking',
      [
        screen('subTranslatorMyBooking', Later, { title: 'MY_BOOKING', ...main }),
        bookingFilter(),
        bookingDetails(),
        submitTextTranslation(),
        scribonyx(),
      ],
      { title: 'MY_BOOKING', ...main },
    ),
    ...(Config.DICTIONARY === 'true'
      ? [screen('tabdictionary', Later, { title: 'DICTIONARY', ...main })]
      : []),
    stack(
      'tabpotentialbooking',
      [
        screen('subPotentialbooking', Later, { title: 'POTENTIAL_BOOKING', ...main }),
        bookingDetails(),
      ],
      { title: 'POTENTIAL_BOOKING' },
    ),
    screen('tabnotification', Later, { title: 'NOTIFICATIONS' }),
    screen('contactForm', Later, { title: 'CONTACT_FORM', params: { tab: 0 }, ...main }),
    screen('contactAddress', Later, { title: 'CONTACT_FORM', params: { tab: 1 }, ...main }),
    stack('plannedBookings', [
      screen('subPlannedBookings', Later, { title: 'PLANNED_BOOKINGS', ...main }),
      bookingDetails(),
    ]),
    tabs('tabscustomer', customerTabs(isTablet)),
    screen('profileSettings', Later, { title: 'NOTIFICATIONS' }),
    screen('profileTranslatorBlock', Later, { title: 'MANAGE_BLOCKED_INTERPRETERS' }),
    screen('changePassword', Later, { title: 'CHANGE_PASSWORD' }),
    screen('availableschedules', Later, { title: 'AVAILABLE_TIME' }),
    screen('availabletime', Later, { title: 'AVAILABLE_TIME' }),
    screen('addAvailabletime', Later, { title: 'AVAILABLE_TIME' }),
    screen('previousCheckins', Later, { title: 'PREVIOUS_CHECKINS' }),
    stack(
      'unavailabletime',
      [screen('subUnavailabletime', Later, { title: 'UNAVAILABLE_TIME' }), addressSelector()],
      { title: 'UNAVAILABLE_TIME', ...main },
    ),
    screen('bookingPreferences', Later, { title: 'BOOKING_PREFERENCES' }),
    screen('notificationSoundsSetting', Later, { title: 'NOTIFICAITON_SOUNDS_SETTINGS' }),
  ]);

const root = (isTablet: boolean) =>
  drawer('root', [
    signedOut(),
    signedInTabs(isTablet),
    screen('tenants', Tenants, { title: 'TENANTS' }),
    screen('monthlyHistory', Later, { title: 'Monthly Historic Booking', ...main }),
    screen('templocation', Later, { title: 'TEMP_LOCATION', ...main }),
    screen('accessibility', Later, { title: 'TEXT_SETTING', ...main }),
    screen('livechat', Later, { title: 'LIVECHAT', ...main }),
    screen('transportAndExpenses', Later, { title: 'TRANSPORT_AND_EXPENSES', ...main }),
    screen('translatorRegistration', Later, { title: 'INTERPRETER_REGISTRATION' }),
    screen('customerRegistration', Later, { title: 'CUSTOMER_REGISTRATION' }),
    stack('slider', [screen('subSlider', Later, main), screen('browser', Browser)], main),
  ]);

/** Drawn over whatever scene is in front, without replacing it. */
const overlays = (): Scene[] => [
  screen('feedbackView', Later, { title: 'FEEDBACK' }),
  screen('subFeedbackOverview', Later, { title: 'FEEDBACK' }),
  screen('multiBookingConfirmationModal', Later, { title: 'GROUP_BOOKING' }),
  screen('conflictedBookingConfirmationModal', Later, { title: 'CONFLICT' }),
  screen('notificationModal', NotificationModal),
  screen('editedBookingModal', Later, { title: 'CHANGES' }),
  screen('bookingCancellationModal', Later, { title: 'BOOKING_CANCELLED' }),
  screen('editConfirmationModal', Later, { title: 'EDIT_BOOKING_CONFIRMATION_TITLE' }),
  screen('bookingNotificationModal', Later, { title: 'BOOKING' }),
  screen('customNotificationModal', Later, { title: 'NOTIFICATIONS' }),
  screen('feedbackNotificationModal', Later, { title: 'FEEDBACK' }),
  screen('positiveFeedbackModal', Later, { title: 'POSITIVE_FEEDBACK' }),
  screen('editSessionTimeModal', Later, { title: 'EDIT_SESSION' }),
  screen('announcementModal', Later, { title: 'ANNOUNCEMENT' }),
  screen('loadingScreen', LoadingScreen),
  screen('documentPickerModal', Later, { title: 'FILES' }),
  screen('availability', Later, { title: 'AVAILABLE' }),
  addAccount(),
  screen('conveyingServiceConfirmation', Later, { title: 'BOOKING_CONFIRMATION' }),
  screen('bookingDetailsModal', Later, { title: 'DETAILS' }),
  submitTextTranslation(),
  scribonyx(),
  screen('selectLanguages', Later, { title: 'SELECT_LANGUAGE' }),
  screen('selectTranslators', Later, { title: 'INTERPRETERS' }),
  screen('selectTranslatorLevels', Later, { title: 'INTERPRETER_LEVELS' }),
  screen('selectDuration', Later, { title: 'DURATION' }),
  screen('selectChoices', Later, { title: get('CHOOSE') }),
  screen('map', Later, { title: 'MAP' }),
  screen('photoLibrary', Later, { title: 'GALLERY' }),
  screen('termsAndCondition', Later, { title: 'INFORMATION' }),
  screen('sessionAndTravelTime', Later, { title: 'SESSION_AND_TRAVEL_TIME' }),
  screen('travelTime', Later, { title: 'TRAVEL_TIME' }),
  screen('travelTimeForm', Later, { title: 'TRAVEL_TIME' }),
  screen('sessionTime', Later, { title: 'SESSION_TIME' }),
  screen('editSessionTime', Later, { title: 'SESSION_TIME' }),
  screen('editEndTime', Later, { title: 'SESSION_TIME' }),
  screen('announcementFullView', Later, { title: 'ANNOUNCEMENT' }),
  screen('feedback', Later, { title: 'FEEDBACK' }),
  screen('feedbackBlock', Later, { title: 'FEEDBACK' }),
  screen('feedbackReminder', Later, { title: 'FEEDBACK' }),
  screen('dictionaryWords', Later, { title: 'DICTIONARY' }),
  screen('birthday', Birthday),
  screen('codePushProgress', CodePushProgress),
  screen('earningsList', Later, { title: 'DETAILS' }),
  screen('survey', Later, { title: 'SURVEY' }),
  screen('underMaintenance', UnderMaintenance, { title: 'UNDER_MAINTENANCE' }),
];

/** Every scene of the app, from the outside in; built once, when the app is first drawn. */
export const buildScenes = ({ isTablet }: { isTablet: boolean }) =>
  lightbox('modal', [
    root(isTablet),
    screen('jitsi', Later, { title: '', ...noTabBar }),
    ...overlays(),
  ]);

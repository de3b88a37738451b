import { Config } from '@/core/config';
import { get } from '@/i18n';
import { drawer, lightbox, screen, stack, tabs } from './router/tree';

const main = { mainScene: true };
/**
 * For scenes that are opened from the side menu: the left button of their title bar opens the menu
 * again.
 */
const withMenu = { ...main, onMenu: true };
const noTabBar = { hideTabBar: true };
const message = { isMessage: true };
const form = { isForm: true };
const fresh = { resetsOnLeave: true };

const bookingDetails = () =>
  stack('bookingDetails', [
    screen('subBookingDetails', { title: 'DETAILS', needsRecord: true, ...noTabBar }),
    screen('jitsiMeet', noTabBar),
    screen('reportExpense', { title: 'REPORT_EXPENSES' }),
    screen('bookingExpenses', { title: 'REPORTED_EXPENSES' }),
    screen('singleExpense', { title: 'EXPENSE' }),
    screen('editBooking', { title: 'EDIT', ...noTabBar }),
    screen('editConveyingService', { title: 'CONVEYING_SERVICE', ...noTabBar }),
    screen('editTextTranslation', { title: 'TEXT_TRANSLATION2', ...noTabBar }),
  ]);

const bookingConfirmation = (options = {}) =>
  screen('bookingConfirmation', { title: 'BOOKING_CONFIRMATION', ...options });

const bookingClone = () =>
  stack(
    'bookingClone',
    [
      screen('subBookingClone', { title: 'CLONE_BOOKING' }),
      screen('createBookingFromClone', {
        title: 'NEW_BOOKING',
        params: { emergency: false },
      }),
      bookingConfirmation(),
    ],
    noTabBar,
  );

const bookingFilter = () => screen('bookingFilter', { title: 'FILTER' });
const addressSelector = () => screen('addressSelector', { title: 'SET_TIMES' });
const addAccount = (options = {}) => screen('addAccount', { title: '', ...options });
const replyToIssue = () => screen('replyToIssue', { title: 'INBOX', ...form });
const feedbacks = () => screen('feedbacks', { title: 'FEEDBACK' });
const thread = () => screen('thread', form);
const surveys = (options = {}) => screen('surveys', { title: 'SURVEY', ...options });
const submitTextTranslation = () =>
  screen('submitTextTranslation', { title: 'SUBMIT_TRANSLATION', ...form, ...noTabBar });
const scribonyx = () => screen('scribonyx', { title: 'Scribonyx', ...noTabBar });

const passwordScreens = (options = {}) => [
  screen('forgotpassword', { title: 'FORGOT_PASSWORD', ...options }),
  screen('resetpassword', { title: 'RESET_PASSWORD', ...options }),
];

const signedOut = () => {
  const locked = { drawerLocked: true };
  return stack('noauth', [
    screen('login', { title: get('LOGIN'), ...locked }),
    ...passwordScreens(locked),
    screen('registrationSelection', { title: 'Registration Selection' }),
    screen('registrationInvoice', { title: 'Registration Invoice', ...locked }),
  ]);
};

const customerTabs = (isTablet: boolean) => [
  stack(
    'booking',
    [
      screen('subCustomerBooking', {
        title: 'NEW_BOOKING',
        params: { emergency: false, prefills: {} },
        ...withMenu,
      }),
      bookingConfirmation(noTabBar),
      bookingDetails(),
    ],
    { title: 'NEW_BOOKING' },
  ),
  stack(
    'emergencyBooking',
    [
      screen('subEmergencyBooking', {
        title: 'EMERGENCY_BOOKING',
        params: { emergency: true },
        ...withMenu,
      }),
      bookingConfirmation(noTabBar),
      screen('bookingCounter', { title: 'Booking Counter', ...noTabBar }),
      bookingDetails(),
    ],
    { title: 'EMERGENCY_BOOKING', hideTabBar: isTablet, ...main },
  ),
  stack(
    'customerMyBooking',
    [
      screen('subCustomerMyBooking', { title: 'MY_BOOKING', ...withMenu }),
      bookingFilter(),
      bookingDetails(),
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
        screen('dashboard', { title: 'TODAYS_DASHBOARD', ...withMenu }),
        screen('subActionsList', { title: 'NEED_YOUR_ACTIONS' }),
        screen('bookingToReportOn', { title: 'BOOKING_TO_REPORT_ON' }),
        bookingDetails(),
        replyToIssue(),
      ],
      main,
    ),
    stack('textTranslations', [
      screen('subTextTranslations', { title: 'TEXT_TRANSLATION2', ...withMenu }),
      bookingConfirmation(),
      screen('priceQuotation', { title: 'PRICE_QUOTE' }),
      screen('priceQuotationInfo', { title: 'PRICE_QUOTE_INFO' }),
      bookingDetails(),
    ]),
    stack('conveyingService', [
      screen('subConveyingService', { title: 'CONVEYING_SERVICE', ...withMenu }),
      bookingConfirmation(),
      bookingDetails(),
    ]),
    stack('inbox', [screen('subInbox', { title: 'Inbox', ...withMenu }), thread()], main),
    screen('appinfo', { title: 'APP_INFO', ...withMenu }),
    surveys(withMenu),
    screen('blogs', { title: 'BLOGS', ...withMenu }),
    screen('profileBadge', { title: 'PROFILE_BADGE', ...withMenu, ...fresh }),
    stack('profile', [
      screen('subProfile', { title: 'PROFILE', ...withMenu }),
      screen('projecttype', { title: 'DISALLOWED_CUSTOMER_TYPE' }),
      screen('selectCustomerTypes', { title: 'SELECT' }),
      screen('profileFileUpload', { title: 'UPLOAD_DOCUMENT', ...fresh }),
      screen('statistics', { title: 'STATISTICS' }),
      screen('myCourses', { title: 'PASSED_COURSES' }),
      addAccount(noTabBar),
      feedbacks(),
      screen('kalmeoApplication', {
        title: 'KALMEO_APPLICATION',
        params: { back: true },
      }),
      screen('kalmeoSuccess', { title: 'KALMEO_APPLICATION' }),
      screen('vtPhrase', { title: 'PhraseApp' }),
      screen('earnings', { title: 'EARNINGS' }),
    ]),
    stack('calendar', [
      screen('subCalendar', { title: 'CALENDAR', ...withMenu }),
      bookingDetails(),
      addressSelector(),
    ]),
    stack('historicbooking', [
      screen('subHistoricBooking', { title: 'HISTORIC_BOOKING', ...withMenu }),
      bookingFilter(),
      bookingDetails(),
      bookingClone(),
    ]),
    stack(
      'translatorMyBooking',
      [
        screen('subTranslatorMyBooking', { title: 'MY_BOOKING', ...withMenu }),
        bookingFilter(),
        bookingDetails(),
        submitTextTranslation(),
        scribonyx(),
      ],
      { title: 'MY_BOOKING', ...main },
    ),
    ...(Config.DICTIONARY === 'true'
      ? [screen('tabdictionary', { title: 'DICTIONARY', ...withMenu })]
      : []),
    stack(
      'tabpotentialbooking',
      [
        screen('subPotentialbooking', { title: 'POTENTIAL_BOOKING', ...withMenu }),
        bookingDetails(),
      ],
      { title: 'POTENTIAL_BOOKING' },
    ),
    // Contains the scenes that a notification opens, so that Back returns from them to the list.
    stack('notifications', [
      screen('tabnotification', { title: 'NOTIFICATIONS', onMenu: true }),
      bookingDetails(),
      replyToIssue(),
      feedbacks(),
      thread(),
      surveys(),
    ]),
    screen('contactForm', { title: 'CONTACT_FORM', params: { tab: 0 }, ...withMenu }),
    screen('contactAddress', { title: 'CONTACT_FORM', params: { tab: 1 }, ...withMenu }),
    stack('plannedBookings', [
      screen('subPlannedBookings', { title: 'PLANNED_BOOKINGS', ...withMenu }),
      bookingDetails(),
    ]),
    tabs('tabscustomer', customerTabs(isTablet)),
    screen('profileSettings', { title: 'NOTIFICATIONS', ...fresh }),
    screen('profileTranslatorBlock', { title: 'MANAGE_BLOCKED_INTERPRETERS' }),
    // Clear the typed passwords when the user leaves: someone else may use the device next.
    screen('changePassword', { title: 'CHANGE_PASSWORD', ...fresh }),
    screen('availableschedules', { title: 'AVAILABLE_TIME' }),
    screen('availabletime', { title: 'AVAILABLE_TIME' }),
    screen('addAvailabletime', { title: 'AVAILABLE_TIME', ...fresh }),
    screen('previousCheckins', { title: 'PREVIOUS_CHECKINS', ...fresh }),
    stack(
      'unavailabletime',
      [screen('subUnavailabletime', { title: 'UNAVAILABLE_TIME' }), addressSelector()],
      { title: 'UNAVAILABLE_TIME', ...main },
    ),
    screen('bookingPreferences', { title: 'BOOKING_PREFERENCES', ...fresh }),
    screen('notificationSoundsSetting', { title: 'NOTIFICAITON_SOUNDS_SETTINGS', ...fresh }),
  ]);

const root = (isTablet: boolean) =>
  drawer('root', [
    signedOut(),
    signedInTabs(isTablet),
    screen('tenants', { title: 'TENANTS' }),
    screen('monthlyHistory', { title: 'Monthly Historic Booking', ...main }),
    stack('tempLocations', [
      screen('templocation', { title: 'TEMP_LOCATION', ...withMenu }),
      addressSelector(),
    ]),
    screen('accessibility', { title: 'TEXT_SETTING', onMenu: true }),
    screen('livechat', { title: 'LIVECHAT', ...withMenu }),
    screen('transportAndExpenses', { title: 'TRANSPORT_AND_EXPENSES', ...main }),
    screen('translatorRegistration', { title: 'INTERPRETER_REGISTRATION', ...fresh }),
    screen('customerRegistration', { title: 'CUSTOMER_REGISTRATION' }),
    stack('slider', [screen('subSlider', main), screen('browser')], main),
  ]);

/** Scenes that open over the current one. */
const overlays = () => [
  screen('feedbackView', { title: 'FEEDBACK' }),
  screen('subFeedbackOverview', { title: 'FEEDBACK_REPORT' }),
  screen('multiBookingConfirmationModal', { title: 'GROUP_BOOKING' }),
  screen('conflictedBookingConfirmationModal', { title: 'CONFLICT' }),
  screen('notificationModal', message),
  screen('editedBookingModal', { title: 'CHANGES', ...message }),
  screen('bookingCancellationModal', { title: 'BOOKING_CANCELLED', ...message }),
  screen('editConfirmationModal', { title: 'EDIT_BOOKING_CONFIRMATION_TITLE' }),
  screen('bookingNotificationModal', { title: 'BOOKING', ...message }),
  screen('customNotificationModal', { title: 'NOTIFICATIONS', ...message }),
  screen('feedbackNotificationModal', { title: 'FEEDBACK', ...message }),
  screen('positiveFeedbackModal', { title: 'POSITIVE_FEEDBACK' }),
  screen('editSessionTimeModal', { title: 'EDIT_SESSION' }),
  screen('announcementModal', { title: 'ANNOUNCEMENT' }),
  screen('loadingScreen'),
  screen('documentPickerModal', { title: 'FILES' }),
  screen('availability', { title: 'AVAILABLE' }),
  addAccount(),
  // Signed-in users can also open the password screens. Closing one of them returns to the previous
  // scene.
  ...passwordScreens(),
  // The next three scenes are also in the stacks above. Here, push notifications open them over the
  // current scene, where the user may be filling in a form.
  thread(),
  replyToIssue(),
  surveys(),
  screen('conveyingServiceConfirmation', { title: 'BOOKING_CONFIRMATION' }),
  screen('bookingDetailsModal', { title: 'DETAILS' }),
  submitTextTranslation(),
  scribonyx(),
  screen('selectLanguages', { title: 'SELECT_LANGUAGE' }),
  screen('selectTranslators', { title: 'INTERPRETERS' }),
  screen('selectTranslatorLevels', { title: 'INTERPRETER_LEVELS' }),
  screen('selectDuration', { title: 'DURATION' }),
  screen('selectChoices', { title: get('CHOOSE') }),
  screen('map', { title: 'MAP' }),
  screen('photoLibrary', { title: 'GALLERY' }),
  screen('termsAndCondition', { title: 'INFORMATION' }),
  screen('sessionAndTravelTime', { title: 'SESSION_AND_TRAVEL_TIME', ...form }),
  screen('travelTime', { title: 'TRAVEL_TIME' }),
  screen('travelTimeForm', { title: 'TRAVEL_TIME', ...form }),
  screen('sessionTime', { title: 'SESSION_TIME' }),
  screen('editSessionTime', { title: 'SESSION_TIME', ...form }),
  screen('editEndTime', { title: 'SESSION_TIME' }),
  screen('announcementFullView', { title: 'ANNOUNCEMENT' }),
  screen('feedback', { title: 'FEEDBACK', ...form }),
  screen('feedbackBlock', { title: 'FEEDBACK_BLOCK' }),
  screen('feedbackReminder', { title: 'FEEDBACK' }),
  screen('dictionaryWords', { title: 'DICTIONARY' }),
  screen('birthday'),
  screen('codePushProgress'),
  screen('earningsList', { title: 'DETAILS' }),
  screen('survey', { title: 'SURVEY', ...form }),
  screen('underMaintenance'),
];

export const buildScenes = ({ isTablet }: { isTablet: boolean }) =>
  lightbox('modal', [root(isTablet), screen('jitsi', { title: '', ...noTabBar }), ...overlays()]);

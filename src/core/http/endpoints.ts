/*
 * Builds the addresses that requests are sent to. Paths begin with a slash, because `apiUrl` puts
 * the host and "api/v3" directly before them; entries for a single record are functions that pass
 * their ids through `pathSegment`. That leaves 7 as "7", turns "a/b" into "a%2Fb" and ".." into
 * "%252E%252E", which a URL parser no longer takes for a parent folder. The getters at the end
 * return values from the settings instead, read at each access, and must not go through `apiUrl`.
 */
import { Config, type Settings } from '../config';

/** The server sends ids as numbers, links and notifications contain them as text. */
export type Id = number | string;

/**
 * Encodes an id as a single segment of a path. Ids can come from links and notifications, and URL
 * parsers resolve the segments "." and "..", even if they are encoded.
 */
export const pathSegment = (id: Id) =>
  encodeURIComponent(id).replace(/^\.\.?$/, (dots) => dots.replaceAll('.', '%252E'));

/**
 * Throws if the setting is missing. Otherwise the request would go to the web app's own server,
 * which answers every URL with status 200.
 */
export const hostOf = (setting: keyof Settings) => {
  const host = Config[setting];
  // An empty setting counts as missing too.
  if (!host) throw new Error(`${setting} is not set`);
  return host.replace(/\/$/, '');
};

/** Paths on the server. `apiUrl` adds the host. */
export const ApiEndpoints = {
  authToken: '/oauth/token',
  forgotPassword: '/password/forgot',
  resetPassword: '/password/reset',
  tenants: '/core/tenants',
  profile: '/core/users/profile',
  verify: '/core/verify',
  customerRegister: '/core/customer/register',
  sliderSeen: '/core/slider-seen',
  userNotificationPreference: '/core/user-notification-preference',
  blocklistedUsers: '/core/blacklisted-users',
  // A function, so that the id can't be inserted without `pathSegment`: 7 gives
  // "/core/users/7/files".
  userFiles: (userId: Id) => `/core/users/${pathSegment(userId)}/files`,
  userPhoto: (userId: Id) => `/core/users/${pathSegment(userId)}/photo`,
  statistics: '/core/statistics',
  myIssues: '/core/my-issues',
  checkins: '/core/translator_locations',
  employmentPlanning: (interpreterId: Id) =>
    `/core/translators/${pathSegment(interpreterId)}/employment`,
  employmentStatus: (interpreterId: Id) =>
    `/core/translators/${pathSegment(interpreterId)}/employment-status`,
  exportGdprData: '/core/export-gdpr-data',
  generateCertificate: '/core/generate/certificate',
  municipalities: '/core/municipalities',
  trainings: '/core/trainings',
  maintenanceSettings: '/core/settings?filter[name]=maintenance-mode',

  // For the registration, which needs no session
  publicDepartments: '/core/departments-get-for-qm',
  publicCompanies: '/core/companies-get-for-qm',
  publicCreateCustomer: '/core/customer/create-from-qm',
  publicCustomerTypes: '/core/customer-types-for-qm',

  bookings: '/core/bookings',
  booking: '/core/booking',
  recurringBookings: '/core/recurring-bookings/',
  multipleBookings: '/core/bookings/multiple',
  plannedBookings: '/core/planned-bookings',
  bookingsNeedFeedback: '/core/booking-needs-feedback',
  bookingAttempt: '/core/booking-attempt',
  bookingIssues: '/core/booking-issues',
  bookingMessages: '/core/booking-messages',
  getConfirmationFills: '/core/confirmation-fills',
  // Without the encoding, the id ".." would make this "/core/bookings/../feedback", which resolves
  // to "/core/feedback", a different endpoint.
  feedback: (bookingId: Id) => `/core/bookings/${pathSegment(bookingId)}/feedback`,
  feedbacks:
    '/core/feedback/for-me?all=true&include=review_to,review_from,booking&sort=-updated_at',
  // Keep the order of the arguments: both are of the type `Id`, so the compiler doesn't notice if
  // they are swapped. 12 and 34 give "/core/bookings/12/translators/34/coordinates".
  saveCoordinates: (bookingId: Id, interpreterId: Id) =>
    `/core/bookings/${pathSegment(bookingId)}/translators/${pathSegment(interpreterId)}/coordinates`,
  prefillSalaryItems: (bookingId: Id) =>
    `/core/bookings/${pathSegment(bookingId)}/prefill-salary-items`,
  submitSurvey: (surveyId: Id) => `/core/survey/${pathSegment(surveyId)}/submit-response`,
  textTranslations: '/core/text-translations',
  requestResubmitFiles: (textTranslationId: Id) =>
    `/core/text-translations/${pathSegment(textTranslationId)}/request-resubmit-file`,
  getWordCount: '/core/text-translations/count-document-words',

  languages: '/core/languages',
  translators: '/core/translators',
  translatorsAll: '/core/translators-all',
  translatorLevels: '/core/translator-levels',
  /** Append the search text, encoded with `encodeURIComponent`. */
  searchCustomer: '/core/customers?all=true&filter[name]=',
  departments: '/core/departments',
  usersDepartmentCustomers: (departmentId: Id) =>
    `/core/departments/${pathSegment(departmentId)}/customers`,
  customerTypes: '/core/customer-types',
  contacts: '/core/contacts',
  blogs: '/core/blog',
  translatorUnavailableTimes: '/core/translator-unavailable-times',
  translatorAvailableTime: '/core/translator-weekly-schedules',
  translatorAvailableDates: '/core/booking-dates-with-available-timeslots',
  translatorAvailableDatesTimeSlots: '/core/available-timeslots-by-date',
  translatorsAvailability: '/core/translators/availability',
  maxAvailableHours: '/core/max-available-hours',
  assignmentProbabilities: '/core/bookings/calculate-probabilities-by-dates',

  // This path ends with a slash, unlike `userFiles`, so anything appended to it must not start
  // with one.
  notifications: (userId: Id) => `/core/users/${pathSegment(userId)}/notifications/`,
  updateNotification: (userId: Id) => `/core/notifications/${pathSegment(userId)}`,
  notificationMarkAsRead: (id: Id) => `/core/notifications/markasread/${pathSegment(id)}`,
  // Differs from `notificationMarkAsRead` only in the last segment, "inboxes".
  markAsReadMessages: (id: Id) => `/core/notifications/markasread/${pathSegment(id)}/inboxes`,

  expenseTypes: '/financial/expense-types',
  // The financial paths have their own prefix: booking 12 has its expenses at
  // "/financial/bookings/12/expenses", but its feedback under "/core/bookings/12".
  expenses: (bookingId: Id) => `/financial/bookings/${pathSegment(bookingId)}/expenses`,
  invoicePDF: (bookingId: Id) => `/financial/bookings/${pathSegment(bookingId)}/invoice/pdf`,
  invoicePreview: (bookingId: Id) =>
    `/financial/bookings/${pathSegment(bookingId)}/invoice-preview`,
  salaryPreview: (bookingId: Id) => `/financial/bookings/${pathSegment(bookingId)}/salary-preview`,
  invoiceSettings: (bookingId: Id) =>
    `/financial/bookings/${pathSegment(bookingId)}/invoice-setting`,
  salarySettings: (bookingId: Id) => `/financial/bookings/${pathSegment(bookingId)}/salary-setting`,
  financialBookingInvoiceLcr: (bookingId: Id) =>
    `/financial/bookings/${pathSegment(bookingId)}/invoice-lcr`,
  // Takes the interpreter's id, unlike the functions above it, which take a booking's. `Id`
  // accepts either, so a mix-up compiles.
  insuranceCertificate: (interpreterId: Id) =>
    `/financial/translators/${pathSegment(interpreterId)}/insurance-certificate`,
  payrolls: '/financial/payrolls',
  getTextBookingInvoicePreview: '/financial/potential-text-booking-invoice-preview',
  travelCalculation: '/travel-time/travel-calculation',

  signedStorage: '/storage/signed-storage-url',
  getStorage: '/storage/storage/get',
  /** Not a URL: the local folder for inbox attachments. */
  attachment: '/attatchment',

  // The inbox service has its own host
  inbox: '/inbox?vt_user_id=',
  tickets: '/tickets',
  // Only a path: the caller must put the inbox host before it, as `apiUrl` would add the main
  // server's.
  inboxTicket: (ticketId: Id) => `/tickets/${pathSegment(ticketId)}`,
  sendInboxComment: (ticketId: Id) => `/tickets/${pathSegment(ticketId)}/comments`,

  // URLs of other services
  get verbiage() {
    // In a getter, `hostOf` runs when the URL is read, not when the module loads. A missing
    // setting thus fails only the code that needs this service.
    return `${hostOf('VERBIAGE_URL')}/api/v3/generate`;
  },
  // Don't spread or copy `ApiEndpoints`: that would run every getter, and one missing setting
  // would throw.
  get getTntIndustries() {
    return `${hostOf('STAFFING_URL')}/api/services?all=1`;
  },
  // The three getters for job applications depend on the same setting, so they work or throw
  // together.
  get getKalmeoFields() {
    return `${hostOf('JOB_APPLICATION_URL')}/api/candidate-fields`;
  },
  get validateKalmeoApplication() {
    return `${hostOf('JOB_APPLICATION_URL')}/api/validate-application`;
  },
  get submitKalmeoApplication() {
    return `${hostOf('JOB_APPLICATION_URL')}/api/submit-application`;
  },
  // Passes the setting on as it is, without a path and without `hostOf`, so a slash at its end
  // stays.
  get SCRIBONYX_URL() {
    return Config.SCRIBONYX_URL;
  },
} as const;

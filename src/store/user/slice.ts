import type { Action } from '@/core/appStore';
import { Config } from '@/core/config';
import { setDateLocale } from '@/core/dateLocale';
import { getCurrentLanguage } from '@/i18n';
import {
  defineSlice,
  payloadAction,
  plainAction,
  resetState,
  set,
  type Reducers,
} from '../kit/store';
import { normalizeUser } from './normalizeUser';
import type {
  Id,
  IssueGroups,
  IssueReply,
  NewTicket,
  PartnerField,
  Payroll,
  Statistics,
  StoredUser,
  Tenant,
  Ticket,
  User,
} from './records';

const defaultTenant = (): Tenant => ({
  id: 1,
  name: 'Vantorel Sweden',
  locale: 'sv',
  default_to_language_id: Config.TO_LANGUAGE_ID!,
  userSelected: false,
});

const noStatistics: Statistics = {
  received: 0,
  accepted: 0,
  booking_type: { phone: 0, physical: 0, video: 0 },
  emergency: { received: 0, accepted: 0 },
  feedbacks: { total: 0, low_rating: [], positive: 0 },
  exclusive: { received: 0, accepted: 0 },
  non_exclusive: { received: 0, accepted: 0 },
  top_language: [],
};

export const initialLanguage = (): string =>
  Config.MULTI_TENANCY === 'true' ? getCurrentLanguage() : 'sv';

export const state = {
  userDetails: null as User | null,
  /** Whether a user is signed in, even with a role that the app doesn't know. */
  isSignedIn: false,
  /** The id of the user's role. `isCustomer` and `isTranslator` depend on it. */
  userType: 0,
  isCustomer: false,
  isTranslator: false,
  /** The language of all texts: "sv", "en", "da", "nor" or "ger", sometimes with a region. */
  language: initialLanguage(),
  users: [] as StoredUser[],
  /** The profile picture, base64-encoded. */
  translatorBadge: null as string | null,
  /** The filter of the booking lists. Null without a filter. */
  bookingViewPreference: null as Record<string, any> | null,
  payrolls: {} as { data?: { payrolls?: Payroll[] } | null; meta?: { total?: number } | null },
  inbox: [] as Ticket[],
  myIssues: {} as IssueGroups,
  statistics: noStatistics,
  /** The user's mean rating. Null until it is loaded, 0 without ratings. */
  ratings: null as number | null,
  previousCheckins: [] as Record<string, any>[],
  notificationPreferences: {} as Record<string, any>,
  customers: [] as Record<string, any>[],
  isChatSessionOpen: false,
  tenants: [] as Tenant[],
  tenant: defaultTenant(),
  loading: false,
  loadingProfPic: false,
  isFetching: false,
  isFetchingMyIssues: false,
  customerTypes: [] as Record<string, any>[],
  municipalities: [] as Record<string, any>[],
  trainings: [] as Record<string, any>[],
  /** Texts of notifications by language code. Swedish has the code "se" here. */
  verbiages: {} as Record<string, Record<string, string>>,
  kalmeoFields: [] as PartnerField[],
  /** Whether the agency employs the interpreter. Null until it is loaded: use `isEmployed`. */
  userEmploymentStatus: null as boolean | null,
};

export type UserState = typeof state;

type Callback<Value = void> = (value: Value) => void;

declare module '@/core/appStore' {
  interface RootState {
    user: UserState;
  }
  // The fields of all other actions are declared next to their sagas, such as in `inbox.ts`.
  interface ActionFields {
    USER_SET_BOOKING_USER_VIEW_PREFERENCE: { payload: Record<string, any> | null };
    USER_SET_LOADING: { payload: boolean };
    USER_SET_IS_FETCHING: { payload: boolean };
  }
}

const actions = {
  getUserDetails: payloadAction('USER_GET_USER_DETAILS'),
  initProfile: plainAction('USER_INIT_PROFILE'),
  getCustomerTypes: plainAction('USER_GET_CUSTOMER_TYPES'),
  updateProfileSetting: payloadAction('UPDATE_PROFILE'),
  setSettings: payloadAction('USER_SET_SETTINGS'),
  getNotificationPreferences: payloadAction('USER_GET_NOTIFICATION_PREFERENCES'),
  saveNotificationSound: payloadAction('USER_SAVE_NOTIFICATION_SOUND'),
  setAvailability: payloadAction('USER_SET_AVAILABILITY'),
  blockTranslator: payloadAction('USER_BLOCK_TRANSLATOR'),
  unBlockTranslator: payloadAction('USER_UNBLOCK_TRANSLATOR'),
  changePassword: (
    payload: Record<string, unknown>,
    cb?: Callback,
  ): Action<'USER_CHANGE_PASSWORD'> => ({
    type: 'USER_CHANGE_PASSWORD',
    payload,
    cb,
  }),
  preferredLanguage: plainAction('USER_GET_PREFERRED_LANGUAGE'),
  setPreferredLanguage: payloadAction('USER_SET_PREFERRED_LANGUAGE'),
  selectTenant: payloadAction('USER_ON_SELECT_TENANT'),
  getUsers: plainAction('USER_GET_ALL_USERS'),
  activateUser: payloadAction('USER_ACTIVATE_USER'),
  removeUser: payloadAction('USER_REMOVE_USER'),
  addUser: payloadAction('USER_ADD_USER'),
  getUserEmploymentPlaning: (id: Id): Action<'USER_GET_USER_EMPLOYEMENT_STATUS'> => ({
    type: 'USER_GET_USER_EMPLOYEMENT_STATUS',
    id,
  }),
  resetUserEmploymentPlaning: plainAction('USER_RESET_USER_EMPLOYEMENT_STATUS'),
  setBookingUserViewPreference: payloadAction('USER_SET_BOOKING_USER_VIEW_PREFERENCE'),
  setLoading: payloadAction('USER_SET_LOADING'),
  logout: plainAction('USER_LOGOUT'),
  getMyIssues: payloadAction('USER_GET_MY_ISSUES'),
  replyToIssue: (reply: IssueReply, ticket: NewTicket): Action<'USER_SEND_REPLY_TO_ISSUE'> => ({
    type: 'USER_SEND_REPLY_TO_ISSUE',
    payload: reply,
    inboxPayload: ticket,
  }),
  sendSurvey: payloadAction('USER_SEND_SURVEY'),
  getBookingIssueById: payloadAction('GET_BOOKING_ISSUE_BY_ID'),
  getInbox: plainAction('USER_GET_INBOX'),
  getInboxByID: payloadAction('GET_INBOX_BY_ID'),
  sendInboxComment: payloadAction('USER_SEND_INBOX_COMMENT'),
  unreadInbox: payloadAction('USER_UNREAD_INBOX'),
  getSendboxAttachments: (
    id: Id,
    cb: Callback<string | undefined>,
  ): Action<'GET_SENDBOX_ATTACHMENTS'> => ({
    type: 'GET_SENDBOX_ATTACHMENTS',
    id,
    cb,
  }),
  setChatSessionStatus: payloadAction('USER_SET_CHAT_SESSION_STATUS'),
  getUserBadge: plainAction('USER_GET_USER_BADGE'),
  uploadBadge: payloadAction('USER_UPLOAD_BADGE'),
  getPayroll: plainAction('USER_GET_PAYROLL'),
  getPayrollPDF: payloadAction('USER_GET_PAYROLL_PDF'),
  saveCurrentCoordinates: payloadAction('USER_GET_AND_SAVE_CURRENT_COORDINATES'),
  getPreviousCheckins: plainAction('USER_GET_PREVIOUS_CHECKINS'),
  deleteCheckin: payloadAction('USER_DELETE_CHECKIN'),
  getStatistics: payloadAction('USER_GET_STATISTICS'),
  getFeedbacks: payloadAction('GET_FEEDBACKS'),
  getTrainings: payloadAction('USER_GET_TRAININGS'),
  getVerbiages: payloadAction('GET_VERBIAGES'),
  getKalmeoFields: plainAction('USER_GET_KALMEO_FIELDS'),
  submitKalmeoForm: payloadAction('USER_SUBMIT_KALMEO_FORM'),
  getMunicipalites: plainAction('USER_GET_MUNICIPALITIES'),
  getUserDeptCustomers: (
    departmentId: Id,
    cb?: Callback<any[]>,
  ): Action<'GET_USER_DEPARTMENT_CUSTUMER'> => ({
    type: 'GET_USER_DEPARTMENT_CUSTUMER',
    payload: departmentId,
    cb,
  }),
};

// `userDetails` stays after a sign-out, because an account switch still needs the previous user.
const deviceFields = ['userDetails', 'users', 'language', 'verbiages'] as const;
const accountFields = [
  ...deviceFields,
  'isSignedIn',
  'userType',
  'isCustomer',
  'isTranslator',
  'translatorBadge',
  'isChatSessionOpen',
  'tenants',
  'tenant',
] as const;
const resetAccount = resetState(state, deviceFields);

const reducers: Reducers<UserState> = {
  USER_SET_USER_DETAILS: (user, { userDetails }) => {
    if (userDetails.id !== user.userDetails?.id) resetAccount(user);
    // Normalize the profile here as well: it may have been stored on the device by an older version
    // of the app.
    user.userDetails = normalizeUser(userDetails);
  },
  USER_SET_CUSTOMER: (state, { userType }) =>
    void Object.assign(state, {
      isSignedIn: true,
      userType,
      isCustomer: true,
      isTranslator: false,
    }),
  USER_SET_TRANSLATOR: (state, { userType }) =>
    void Object.assign(state, {
      isSignedIn: true,
      userType,
      isCustomer: false,
      isTranslator: true,
    }),
  USER_SET_NOAUTH: (state, { userType }) =>
    void Object.assign(state, { isSignedIn: true, userType }),

  USER_SET_TENANTS: set('tenants'),
  USER_SET_TENANT: set('tenant'),
  USER_SET_PREFERRED_LANGUAGE: (state, { payload }) => {
    state.language = payload;
    // The screens format dates with this locale, so set it before they re-render.
    setDateLocale(payload.split('-')[0]);
  },
  USER_SET_CHAT_SESSION_STATUS: (state, { payload }) => {
    state.isChatSessionOpen = payload === 'true';
  },

  USER_SET_LOADING: set('loading'),
  USER_SET_LOADING_PROFILE: set('loadingProfPic'),
  USER_SET_IS_FETCHING: set('isFetching'),
  USER_SET_IS_FETCHING_MY_ISSUES: set('isFetchingMyIssues'),

  USER_SET_BOOKING_USER_VIEW_PREFERENCE: set('bookingViewPreference'),
  USER_SET_STATISTICS: set('statistics'),
  SET_RATINGS: set('ratings'),
  USER_SET_ALL_USERS: set('users'),
  USER_SET_CUSTOMER_TYPES: set('customerTypes'),
  USER_SET_PAYROLL: set('payrolls'),
  USER_SET_PREVIOUS_CHECKINS: set('previousCheckins'),
  USER_SET_MY_ISSUES: set('myIssues'),
  USER_SET_NOTIFICATION_PREFERENCES: set('notificationPreferences'),
  USER_SET_INBOX: set('inbox'),
  USER_SET_MUNICIPALITIES: set('municipalities'),
  SET_USER_DEPARTMENT_CUSTOMER: set('customers'),
  SET_VERBIAGES: set('verbiages'),
  USER_SET_KALMEO_FIELDS: set('kalmeoFields'),
  USER_SET_USER_EMPLOYEMENT_STATUS: set('userEmploymentStatus'),
  USER_RESET_USER_EMPLOYEMENT_STATUS: (state) => {
    state.userEmploymentStatus = null;
  },
  USER_SET_TRANSLATOR_BADGE: (state, { payload }) => {
    state.translatorBadge = payload.data;
  },
  USER_SET_TRAININGS: (state, { payload }) => {
    state.trainings = payload.trainings ?? state.trainings;
  },
};

export const slice = defineSlice({
  name: 'user',
  state,
  actions,
  reducers,
  keepOnSignOut: deviceFields,
  keepOnTenantChange: accountFields,
});

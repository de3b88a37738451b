import type { Action } from '@/core/appStore';
import { carrying, plain } from '../kit/shapes';
import type { Attachments, Id, IssueReply, Picture, Tenant, Ticket } from './records';

type Callback<Value = void> = (value: Value) => void;

type Settings = {
  settings?: Record<string, unknown>;
  notification_preferences?: Record<string, any>;
  onFinish?: Callback;
};

declare module '@/core/appStore' {
  interface Fields {
    UPDATE_PROFILE: { payload: Record<string, unknown> };
    USER_SET_SETTINGS: { payload: Settings };
    USER_GET_NOTIFICATION_PREFERENCES: { payload: { id: Id; onFinish?: Callback } };
    USER_SAVE_NOTIFICATION_SOUND: { payload: Record<string, unknown> };
    USER_SET_AVAILABILITY: {
      payload: { availability: Record<string, unknown>; onFinished?: Callback };
    };
    USER_BLOCK_TRANSLATOR: { payload: Record<string, unknown> };
    USER_UNBLOCK_TRANSLATOR: { payload: Id };
    USER_SET_PREFERRED_LANGUAGE: { payload: string };
    USER_ON_SELECT_TENANT: { payload: Tenant };
    USER_ACTIVATE_USER: { payload: Id };
    USER_REMOVE_USER: { payload: Id };
    USER_ADD_USER: { payload: { email: string; password: string } };
    USER_SET_BOOKING_USER_VIEW_PREFERENCE: { payload: Record<string, any> | null };
    USER_SET_LOADING: { payload: boolean };
    GET_BOOKING_ISSUE_BY_ID: { payload: { id: Id; comment: string } };
    GET_INBOX_BY_ID: { payload: Id };
    USER_SEND_INBOX_COMMENT: {
      payload: {
        id: Id;
        body: string;
        attachments: Attachments;
        onFinish?: Callback;
      };
    };
    USER_UNREAD_INBOX: { payload: Id };
    USER_SET_CHAT_SESSION_STATUS: { payload: string | false };
    USER_UPLOAD_BADGE: { payload: Picture };
    USER_GET_PAYROLL_PDF: { payload: { id: Id } };
    USER_GET_AND_SAVE_CURRENT_COORDINATES: { payload: { booking_id: Id; manualSave?: boolean } };
    USER_DELETE_CHECKIN: { payload: { location_id: Id } };
    USER_SUBMIT_KALMEO_FORM: { payload: Record<string, unknown> };
    USER_GET_USER_DETAILS: { payload?: { onLoadFinished?: Callback } };
    USER_CHANGE_PASSWORD: { payload: Record<string, unknown>; cb?: Callback };
    USER_GET_USER_EMPLOYEMENT_STATUS: { id: Id };
    USER_GET_MY_ISSUES: { payload?: Callback };
    USER_SEND_REPLY_TO_ISSUE: { payload: IssueReply; inboxPayload: Ticket };
    GET_SENDBOX_ATTACHMENTS: { id: Id; cb: Callback<string | undefined> };
    USER_GET_STATISTICS: { payload?: string };
    GET_FEEDBACKS: { payload?: object };
    USER_GET_TRAININGS: { payload?: object };
    GET_VERBIAGES: { payload?: string };
    GET_USER_DEPARTMENT_CUSTUMER: { payload: Id; cb?: Callback<any[]> };
  }
}

export const actions = {
  getUserDetails: carrying('USER_GET_USER_DETAILS'),
  initProfile: plain('USER_INIT_PROFILE'),
  getCustomerTypes: plain('USER_GET_CUSTOMER_TYPES'),
  updateProfileSetting: carrying('UPDATE_PROFILE'),
  setSettings: carrying('USER_SET_SETTINGS'),
  getNotificationPreferences: carrying('USER_GET_NOTIFICATION_PREFERENCES'),
  saveNotificationSound: carrying('USER_SAVE_NOTIFICATION_SOUND'),
  setAvailability: carrying('USER_SET_AVAILABILITY'),
  blockTranslator: carrying('USER_BLOCK_TRANSLATOR'),
  unBlockTranslator: carrying('USER_UNBLOCK_TRANSLATOR'),
  changePassword: (
    payload: Record<string, unknown>,
    cb?: Callback,
  ): Action<'USER_CHANGE_PASSWORD'> => ({
    type: 'USER_CHANGE_PASSWORD',
    payload,
    cb,
  }),
  preferredLanguage: plain('USER_GET_PREFERRED_LANGUAGE'),
  setPreferredLanguage: carrying('USER_SET_PREFERRED_LANGUAGE'),
  selectTenant: carrying('USER_ON_SELECT_TENANT'),
  getUsers: plain('USER_GET_ALL_USERS'),
  activateUser: carrying('USER_ACTIVATE_USER'),
  removeUser: carrying('USER_REMOVE_USER'),
  addUser: carrying('USER_ADD_USER'),
  getUserEmploymentPlaning: (id: Id): Action<'USER_GET_USER_EMPLOYEMENT_STATUS'> => ({
    type: 'USER_GET_USER_EMPLOYEMENT_STATUS',
    id,
  }),
  resetUserEmploymentPlaning: plain('USER_RESET_USER_EMPLOYEMENT_STATUS'),
  setBookingUserViewPreference: carrying('USER_SET_BOOKING_USER_VIEW_PREFERENCE'),
  setLoading: carrying('USER_SET_LOADING'),
  logout: plain('USER_LOGOUT'),
  getMyIssues: carrying('USER_GET_MY_ISSUES'),
  replyToIssue: (reply: IssueReply, ticket: Ticket): Action<'USER_SEND_REPLY_TO_ISSUE'> => ({
    type: 'USER_SEND_REPLY_TO_ISSUE',
    payload: reply,
    inboxPayload: ticket,
  }),
  getBookingIssueById: carrying('GET_BOOKING_ISSUE_BY_ID'),
  getInbox: plain('USER_GET_INBOX'),
  getInboxByID: carrying('GET_INBOX_BY_ID'),
  sendInboxComment: carrying('USER_SEND_INBOX_COMMENT'),
  unreadInbox: carrying('USER_UNREAD_INBOX'),
  getSendboxAttachments: (
    id: Id,
    cb: Callback<string | undefined>,
  ): Action<'GET_SENDBOX_ATTACHMENTS'> => ({
    type: 'GET_SENDBOX_ATTACHMENTS',
    id,
    cb,
  }),
  setChatSessionStatus: carrying('USER_SET_CHAT_SESSION_STATUS'),
  getUserBadge: plain('USER_GET_USER_BADGE'),
  uploadBadge: carrying('USER_UPLOAD_BADGE'),
  getPayroll: plain('USER_GET_PAYROLL'),
  getPayrollPDF: carrying('USER_GET_PAYROLL_PDF'),
  saveCurrentCoordinates: carrying('USER_GET_AND_SAVE_CURRENT_COORDINATES'),
  getPreviousCheckins: plain('USER_GET_PREVIOUS_CHECKINS'),
  deleteCheckin: carrying('USER_DELETE_CHECKIN'),
  getStatistics: carrying('USER_GET_STATISTICS'),
  getFeedbacks: carrying('GET_FEEDBACKS'),
  getTrainings: carrying('USER_GET_TRAININGS'),
  getVerbiages: carrying('GET_VERBIAGES'),
  getKalmeoFields: plain('USER_GET_KALMEO_FIELDS'),
  submitKalmeoForm: carrying('USER_SUBMIT_KALMEO_FORM'),
  getMunicipalites: plain('USER_GET_MUNICIPALITIES'),
  getUserDeptCustomers: (
    departmentId: Id,
    cb?: Callback<any[]>,
  ): Action<'GET_USER_DEPARTMENT_CUSTUMER'> => ({
    type: 'GET_USER_DEPARTMENT_CUSTUMER',
    payload: departmentId,
    cb,
  }),
};

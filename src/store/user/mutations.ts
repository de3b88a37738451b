/*
 * Holds the changes that actions make to the user state. Most handlers just copy the payload to
 * one field with `set`; the others derive several fields, or also write to the device without
 * waiting for it. The profile has to be set before the tenants, because these are stored under the
 * user's id. Logging out clears the sign-in, role and tenant fields but keeps the profile, which
 * is later compared with the next one to arrive.
 */
import { AccountStore, unwatched } from '@/core/storage';
import { setDateLocale } from '@/core/dateLocale';
import type { Mutations } from '../kit';
import { set } from '../kit/shapes';
import { ChatSessionStorage } from './chatSessionStorage';
import { coarseLanguage, storeLanguage } from './language';
import type { User } from './records';
import { defaultTenant, ownState, type UserState } from './state';

declare module '@/core/appStore' {
  interface Fields {
    USER_SET_USER_DETAILS: { userDetails: User };
    USER_SET_USER_TYPE: { userType: number };
    USER_SET_CUSTOMER: { userType: number };
    USER_SET_TRANSLATOR: { userType: number };
    USER_SET_NOAUTH: { userType: number };
    USER_SET_TENANTS: { payload: UserState['tenants'] };
    USER_SET_TENANT: { payload: UserState['tenant'] };
    USER_SET_LOADING_PROFILE: { payload: boolean };
    USER_SET_IS_FETCHING: { payload: boolean };
    USER_SET_IS_FETCHING_MY_ISSUES: { payload: boolean };
    USER_SET_STATISTICS: { payload: UserState['statistics'] };
    SET_RATINGS: { payload: number };
    USER_SET_ALL_USERS: { payload: UserState['users'] };
    USER_SET_CUSTOMER_TYPES: { payload: UserState['customerTypes'] };
    USER_SET_PAYROLL: { payload: UserState['payrolls'] };
    USER_SET_PREVIOUS_CHECKINS: { payload: UserState['previousCheckins'] };
    USER_SET_MY_ISSUES: { payload: UserState['myIssues'] };
    USER_SET_NOTIFICATION_PREFERENCES: { payload: UserState['notificationPreferences'] };
    USER_SET_INBOX: { payload: UserState['inbox'] };
    USER_SET_MUNICIPALITIES: { payload: UserState['municipalities'] };
    SET_USER_DEPARTMENT_CUSTOMER: { payload: UserState['customers'] };
    SET_VERBIAGES: { payload: UserState['verbiages'] };
    USER_SET_KALMEO_FIELDS: { payload: UserState['kalmeoFields'] };
    USER_SET_USER_EMPLOYEMENT_STATUS: { payload: boolean };
    USER_SET_TRANSLATOR_BADGE: { payload: { data: string | null } };
    /**
     * The list may be missing from the payload; the handler then keeps the trainings it has.
     */
    USER_SET_TRAININGS: { payload: { trainings?: UserState['trainings'] } };
  }
}

// Some of these also write to the device, which nobody waits for.
export const mutations: Mutations<UserState> = {
  USER_SET_USER_DETAILS: (state, { userDetails }) => {
    // Runs when another account comes in, and also when there was no profile yet. Since
    // `USER_LOGOUT` leaves `userDetails` in place, an account that signs in again keeps its
    // remaining data. The reset has to come before the new profile is assigned, or it could
    // overwrite it.
    if (userDetails.id !== state.userDetails?.id) Object.assign(state, ownState());
    state.userDetails = userDetails;
    unwatched(AccountStore.refreshUserDetails(userDetails));
  },
  // Sets both role flags, so that a change of role can't leave the two true at once. `void` keeps
  // the handler from returning the state that `Object.assign` gives back.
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
  // Marks the user as signed in with this type, but leaves `isCustomer` and `isTranslator` as they
  // were.
  USER_SET_NOAUTH: (state, { userType }) =>
    void Object.assign(state, { isSignedIn: true, userType }),

  USER_SET_TENANTS: (state, { payload }) => {
    state.tenants = payload;
    // Requires a profile in the state: without `userDetails`, reading the id throws.
    unwatched(AccountStore.setUserTenants(payload, state.userDetails!.id));
  },
  USER_SET_TENANT: (state, { payload }) => {
    state.tenant = payload;
    unwatched(AccountStore.setUserTenant(payload, state.userDetails!.id));
  },
  USER_SET_PREFERRED_LANGUAGE: (state, { payload }) => {
    state.language = payload;
    // Dates get the coarse form of the language, while the state and the device keep the exact
    // code.
    setDateLocale(coarseLanguage(payload));
    storeLanguage(payload);
  },
  USER_SET_CHAT_SESSION_STATUS: (state, { payload }) => {
    // The status is a string, as it is stored on the device. Nothing but "true" opens the session:
    // "false" and a missing value both close it.
    state.isChatSessionOpen = payload === 'true';
    ChatSessionStorage.setChatSession(payload);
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
  // Null stands apart from false: the status is unknown until it is loaded again.
  USER_RESET_USER_EMPLOYEMENT_STATUS: (state) => {
    state.userEmploymentStatus = null;
  },
  USER_SET_TRANSLATOR_BADGE: (state, { payload }) => {
    state.translatorBadge = payload.data;
  },
  USER_SET_TRAININGS: (state, { payload }) => {
    // An empty list does replace the old one, because `??` falls back just for null and undefined.
    state.trainings = payload.trainings ?? state.trainings;
  },

  // What is left belongs to an account that may come back; another one clears it as it comes in.
  USER_LOGOUT: (state) =>
    void Object.assign(state, {
      loading: false,
      isSignedIn: false,
      isTranslator: false,
      isCustomer: false,
      translatorBadge: null,
      bookingViewPreference: null,
      payrolls: {},
      tenants: [],
      tenant: defaultTenant(),
    }),
};

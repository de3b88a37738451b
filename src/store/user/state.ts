import { Config } from '@/core/config';
import { getCurrentLanguage } from '@/i18n';
import type { IssueGroups, Statistics, StoredUser, Tenant, Ticket, User } from './records';

export const defaultTenant = (): Tenant => ({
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

/** What belongs to one account alone, and must never be shown to the next. */
export const ownState = () => ({
  /** The profile picture as base64 text. */
  translatorBadge: null as string | null,
  /** The filter of the booking lists; null shows them whole. */
  bookingViewPreference: null as Record<string, any> | null,
  /** The payroll answer as it came. */
  payrolls: {} as Record<string, any>,
  inbox: [] as Ticket[],
  myIssues: {} as IssueGroups,
  statistics: noStatistics,
  /** The mean rating of the user's feedback. */
  ratings: 0,
  previousCheckins: [] as Record<string, any>[],
  notificationPreferences: {} as Record<string, any>,
  /** Customers of the user's department. */
  customers: [] as Record<string, any>[],
  tenants: [] as Tenant[],
  tenant: defaultTenant(),
});

export const initialLanguage = (): string =>
  Config.MULTI_TENANCY === 'true' ? getCurrentLanguage() : 'sv';

export const state = {
  ...ownState(),
  userDetails: null as User | null,
  /** Somebody works in the app, also where the app doesn't know their role. */
  isSignedIn: false,
  /** The role's id, and the two roles that the app knows. */
  userType: 0,
  isCustomer: false,
  isTranslator: false,
  /** Every text is looked up in it: "sv", "en", "da", "nor" or "ger", perhaps with a region. */
  language: initialLanguage(),
  /** The accounts on this device, as last read. */
  users: [] as StoredUser[],
  loading: false,
  loadingProfPic: false,
  isFetching: false,
  isFetchingMyIssues: false,
  isChatSessionOpen: false,
  customerTypes: [] as Record<string, any>[],
  municipalities: [] as Record<string, any>[],
  trainings: [] as Record<string, any>[],
  /** Notification texts by language code, in which Swedish is "se". */
  verbiages: {} as Record<string, Record<string, string>>,
  /** What the partner's job application asks for. */
  kalmeoFields: [] as Record<string, any>[],
  /** Whether the agency employs the interpreter; null while that is being asked. */
  userEmploymentStatus: false as boolean | null,
};

export type UserState = typeof state;

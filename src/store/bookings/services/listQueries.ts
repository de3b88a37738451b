import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { BookingStatus } from '@/core/constants';
import { type Dayjs, dayjs } from '@/core/dates';
import type { Id } from '@/core/http/endpoints';
import type { UserState } from '../../user/slice';
import type { BookingPreference, ListOptions } from '../forms';

const { pending, assigned, started, temporaryPending, toBePlanned, planned } = BookingStatus;
const { inReview, declined } = BookingStatus;

const getUser = (): UserState => AppStore.getState().user;

export const filter = (field: string, value: string | number) => `&filter[${field}]=${value}`;

export const statusFilter = (...statuses: number[]) => filter('status_id', statuses.join(','));

export const openStatuses = [pending, assigned, started, temporaryPending, toBePlanned, planned];

export const myBookingsStatuses = () => [
  ...(getUser().isCustomer ? openStatuses : [assigned, started, planned]),
  inReview,
  declined,
];

export const immediateStatuses = () => (getUser().isCustomer ? openStatuses : [assigned, started]);

const ALL_TYPES = 'physical,phone,video,video_physical,video_skype,convey,text_translation';

export const allTypesFilter = filter('type', ALL_TYPES);

export const dueBetween = (from: Dayjs, to: Dayjs) =>
  filter('date_range', `due,${from.format('YYYY-MM-DD')},${to.format('YYYY-MM-DD')}`);

export const dueThisMonth = () => dueBetween(dayjs().startOf('month'), dayjs().endOf('month'));

/** Customers see only their own bookings, unless they choose those of the department. */
const isOwnOnly = ({ isDepartmentBooking }: ListOptions) =>
  getUser().isCustomer && isDepartmentBooking !== true;

export const ownFilter = (userId: Id, options: ListOptions = {}) =>
  isOwnOnly(options) ? filter('customer_id', userId) : '';

const getPreference = () => getUser().bookingViewPreference as Partial<BookingPreference> | null;

/** The value of the option "all customers" in the filter of the user. */
const ALL_CUSTOMERS = 99;

const customerFilter = ({ customers = [] }: Partial<BookingPreference>) => {
  const ids = customers.map(({ value }) => value);
  return ids.length && !ids.includes(ALL_CUSTOMERS) ? filter('customer_id', ids.join(',')) : '';
};

const idAndLanguageFilter = ({ bookingNumber, language }: Partial<BookingPreference>) => {
  const id = String(bookingNumber ?? '').trim();
  const languageIds = (language ?? []).map((each) => each.id);
  return (
    (id && filter('id', encodeURIComponent(id))) +
    (languageIds.length ? filter('from_language_id', languageIds.join(',')) : '')
  );
};

export const myBookingsFilter = (userId: Id, options: ListOptions, isImmediate = false) => {
  const preference = getPreference();
  const urgency = filter('is_immediate', isImmediate ? 'true' : 0);
  if (!preference) return allTypesFilter + urgency + ownFilter(userId, options);
  return (
    (isOwnOnly(options) ? customerFilter(preference) : '') +
    idAndLanguageFilter(preference) +
    filter('type', preference.bookingTypes?.join(',') || ALL_TYPES) +
    (isImmediate ? urgency : '')
  );
};

export const historyFilter = (userId: Id, options: ListOptions) => {
  const preference = getPreference();
  const types = preference?.bookingTypes?.join(',');
  return (
    ownFilter(userId, options) +
    (preference ? idAndLanguageFilter(preference) : '') +
    (types ? filter('type', types) : '')
  );
};

export const listInclude = 'video_booking,municipality_name,customer_type,booking_time_slots';

export const withSalary = (include: string) =>
  Config.SHOW_SALARY === 'true' ? `${include},direct_salary` : include;

export const appendDueFields = () => {
  const more = Config.TWENTY_FOUR_HOUR_SETTING === 'true' ? ',24_hour_email_setting' : '';
  return `&append=is_booking_due_greater_than_10_minutes${more}`;
};

import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { BOOKING_STATUS, BookingType } from '@/core/constants';
import { type Dayjs, dayjs } from '@/core/dates';
import { hasFields } from '@/core/hasFields';
import { ApiEndpoints, type Id } from '@/core/http/endpoints';
import type { CacheRecord, Stored } from '@/core/storage';
import type { BookingPreference, ListOptions, WithoutFiles } from '../forms';
import type { Booking, BookingHistory, MyBookings, OfferedBookings } from '../records';
import { authorised, appendPage, asSinglePages, pageInfoOf, parsed } from '../../kit';
import { storedAccount } from '../../session/profiles';
import type { UserState } from '../../user/slice';
import { bookingsIn, listOf } from './requests';

const { bookings, plannedBookings, bookingsNeedFeedback } = ApiEndpoints;

const ALL_TYPES = 'physical,phone,video,video_physical,video_skype,convey,text_translation';
/** The value of the entry "all customers" in the filter. */
const ALL_CUSTOMERS = 99;

const listFields = 'video_booking,municipality_name,customer_type,booking_time_slots';
const myBookingFields =
  'video_booking,municipality_name,customer_type,translator_levels,countries,booking_time_slots,language_pair_levels';
const historyFields =
  'video_booking,municipality_name,customer_type,translator_levels,booking_time_slots';

const withSalary = (include: string) =>
  Config.SHOW_SALARY === 'true' ? `${include},direct_salary` : include;

const hasGroups = () => Config.MULTIPLE_BOOKINGS === 'true';

const dueAppend = () => {
  const more = Config.TWENTY_FOUR_HOUR_SETTING === 'true' ? ',24_hour_email_setting' : '';
  return `&append=is_booking_due_greater_than_10_minutes${more}`;
};

const filter = (name: string, value: string | number) => `&filter[${name}]=${value}`;

const dueBetween = (from: Dayjs, to: Dayjs) =>
  filter('date_range', `due,${from.format('YYYY-MM-DD')},${to.format('YYYY-MM-DD')}`);

const dueThisMonth = () => dueBetween(dayjs().startOf('month'), dayjs().endOf('month'));

const me = (): UserState => AppStore.getState().user;

/** Customers see only their own bookings, unless they choose those of the department. */
const seesOwn = ({ isDepartmentBooking }: ListOptions) =>
  me().isCustomer && isDepartmentBooking !== true;

const preference = () => me().bookingViewPreference as Partial<BookingPreference> | null;

const customerFilter = ({ customers = [] }: Partial<BookingPreference>) => {
  const ids = customers.map(({ value }) => value);
  return ids.length && !ids.includes(ALL_CUSTOMERS) ? filter('customer_id', ids.join(',')) : '';
};

const idAndLanguageFilter = ({ bookingNumber, language }: Partial<BookingPreference>) => {
  const number = String(bookingNumber ?? '').trim();
  const languages = (language ?? []).map(({ id }) => id);
  return (
    (number && filter('id', encodeURIComponent(number))) +
    (languages.length ? filter('from_language_id', languages.join(',')) : '')
  );
};

/** The user's filter or, if none is set, a filter for all of their bookings. */
const currentFilter = (id: Id, options: ListOptions, isEmergency = false) => {
  const isOwn = seesOwn(options);
  const chosen = preference();
  const immediate = filter('is_immediate', isEmergency ? 'true' : 0);
  if (!chosen)
    return filter('type', ALL_TYPES) + immediate + (isOwn ? filter('customer_id', id) : '');
  return (
    (isOwn ? customerFilter(chosen) : '') +
    idAndLanguageFilter(chosen) +
    filter('type', chosen.bookingTypes?.join(',') || ALL_TYPES) +
    (isEmergency ? immediate : '')
  );
};

const historyFilter = (id: Id, options: ListOptions) => {
  const chosen = preference();
  const types = chosen?.bookingTypes?.join(',');
  return (
    (seesOwn(options) ? filter('customer_id', id) : '') +
    (chosen ? idAndLanguageFilter(chosen) : '') +
    (types ? filter('type', types) : '')
  );
};

/** Shows a planned booking as assigned. `status_id` keeps the real status. */
export const asAssigned = (booking: Booking): Booking => {
  const { status } = booking;
  if (status?.code !== BOOKING_STATUS.CODE.PLANNED) return booking;
  const { CODE, NAME } = BOOKING_STATUS;
  return { ...booking, status: { ...status, code: CODE.ASSIGNED, name: NAME.ASSIGNED } };
};

const immediateFirst = (found: Booking[]): Booking[] => {
  const { emergency, normal } = split(found);
  return [...emergency, ...normal];
};

const withValidBookings = (response: Partial<BookingHistory>): BookingHistory => ({
  ...response,
  meta: pageInfoOf(response),
  data: { ...response.data, bookings: bookingsIn(response) },
});

const PAGE_SIZE = 50;

/**
 * The number of pages of upcoming bookings that the app has loaded. An automatic reload requests
 * all of them at once.
 */
const openPages = (): number =>
  AppStore.getState().bookings.myBookings.meta?.pagination.current_page ?? 1;

const pastBookings = (): BookingHistory => AppStore.getState().bookings.historyBookings;

/** Requests upcoming and running bookings. */
const requestMyBookings = (filters: string, paging: string) => {
  const statuses = me().isCustomer ? '1,2,3,11,14,15,23,24' : '2,3,15,23,24';
  const query = `sort=due${dueAppend()}&include=${withSalary(myBookingFields)}${filters}`;
  return authorised.get(`${bookings}?${query}${filter('status_id', statuses)}${paging}`);
};

/** Loading the lists of bookings, for customers and interpreters. */
export const lists = {
  myBooking: parsed(async (options: ListOptions | void): Promise<MyBookings> => {
    const { page = 0, ...rest } = options ?? {};
    const { id } = await storedAccount();
    const pages = options ? 1 : openPages();
    const response = await requestMyBookings(
      `${currentFilter(id, rest)}&page=${page > 0 ? page : 1}`,
      `&per_page=${pages * PAGE_SIZE}`,
    );
    const found = bookingsIn(response);
    const { emergency, normal } = split(found);
    const info = pageInfoOf(response);
    const meta = pages > 1 ? asSinglePages(info, found.length, PAGE_SIZE) : info;
    const shown = { emergency, normal: normal.map(asAssigned), meta };
    const current: MyBookings = AppStore.getState().bookings.myBookings;
    if (page <= 1 || !current.emergency || !current.normal) return shown;
    return {
      emergency: appendPage(current.emergency, shown.emergency),
      normal: appendPage(current.normal, shown.normal),
      meta,
    };
  }),

  /** All bookings, immediate ones first, without the user's filter and without pages. */
  allMyBookings: parsed(async (): Promise<Booking[]> => {
    const { id } = await storedAccount();
    const own = me().isCustomer ? filter('customer_id', id) : '';
    const response = await requestMyBookings(filter('type', ALL_TYPES) + own, '&all=true');
    return immediateFirst(bookingsIn(response)).map(asAssigned);
  }),

  /**
   * All open bookings with the customer and the language of an order, without the user's filter.
   */
  openBookings: parsed(
    async ({ customer_id, from_language_id }: WithoutFiles): Promise<Booking[]> =>
      listOf(
        authorised.get(
          `${bookings}?sort=due${filter('customer_id', customer_id ?? (await storedAccount()).id)}` +
            `${filter('from_language_id', from_language_id)}${filter('type', ALL_TYPES)}` +
            `&all=true${filter('status_id', '1,2,3,11,14,15')}`,
        ),
      ),
  ),

  async getMyEmergencyBooking(options: ListOptions | void): Promise<Booking[]> {
    const filters = currentFilter((await storedAccount()).id, options ?? {}, true);
    const statuses = me().isCustomer ? '1,2,3,11,14,15' : '2,3';
    const query =
      `sort=due${dueAppend()}&include=${withSalary(listFields)}${filters}` +
      `&all=true${filter('status_id', statuses)}`;
    return listOf(authorised.get(`${bookings}?${query}`));
  },

  potentialBooking: parsed(async (): Promise<Booking[]> => {
    const include = `${hasGroups() ? 'booking_group' : ''},specific_translators,video_booking,customer_type,municipality_name,booking_time_slots`;
    const append = hasGroups()
      ? '&append=is_exclusive,exclusive_until,acceptable_booking_dates'
      : '';
    const path = `${bookings}/potential?all=true&sort=due&include=${include}${append}`;
    return immediateFirst(await listOf(authorised.get(path)));
  }),

  missedBookings: parsed(async (): Promise<Booking[]> => {
    const path = `${bookings}/missed?all=true&sort=due&include=${listFields}&append=reserved,acceptable_booking_dates`;
    return immediateFirst(await listOf(authorised.get(path)));
  }),

  history: parsed(async (options: ListOptions | void): Promise<BookingHistory> => {
    const { page = 0, ...rest } = options ?? {};
    const { id } = await storedAccount();
    // An automatic reload requests all loaded pages at once. The server decides how long a page is.
    const { current_page: read = 1, per_page } = pastBookings().meta?.pagination ?? {};
    const size = per_page ?? 0;
    const allRows = !options && read > 1 ? read * size : 0;
    const query = `sort=-due&include=${withSalary(historyFields)}${historyFilter(id, rest)}`;
    const paged = (page > 0 ? `&page=${page}` : '') + (allRows ? `&per_page=${allRows}` : '');
    const path = `${bookings}/historic?${query}${paged}`;
    const response = withValidBookings(await authorised.get(path));
    const found = response.data.bookings;
    if (page > 0)
      return { ...response, data: { bookings: appendPage(pastBookings().data.bookings, found) } };
    const isComplete = allRows > 0 && response.meta?.pagination.per_page === allRows;
    return isComplete
      ? { ...response, meta: asSinglePages(response.meta, found.length, size) }
      : response;
  }),

  /** Past bookings of the last month, which the calendar shows. */
  historyForCalendar: parsed(async (): Promise<BookingHistory> => {
    await storedAccount();
    const within = dueBetween(dayjs().subtract(1, 'month'), dayjs());
    const path = `${bookings}/historic?all=true&sort=-due&include=${listFields}${within}`;
    return withValidBookings(await authorised.get(path));
  }),

  plannedBookings: parsed(async (): Promise<Booking[]> => {
    const query = 'with=salary_settings&include=customer,video_booking,convey.files,messages.files';
    return listOf(authorised.get(`${plannedBookings}?${query}`));
  }),

  /**
   * Completed bookings of this month. For interpreters also those that were cancelled at the last
   * moment, since the journey is paid.
   */
  bookingsTorReport: parsed(async (): Promise<Booking[]> => {
    const { id } = await storedAccount();
    const own = me().isCustomer ? filter('customer_id', id) : '';
    const statuses = filter('status_id', me().isCustomer ? 4 : '4,10,13');
    const query = `all=true&sort=-due&include=${listFields}${dueThisMonth()}${own}${statuses}`;
    return listOf(authorised.get(`${bookings}/historic?${query}`));
  }),

  needFeedback: parsed(async (): Promise<Booking[]> => {
    await storedAccount();
    const include =
      'customer,feedback,assigned_translator,video_booking,convey,convey.files,text_translation.files,messages.files,translator_trainings';
    const query = `with=travel_time,salary_settings&include=${include}&sort=-created_at`;
    return listOf(authorised.get(`${bookingsNeedFeedback}?${query}`));
  }),

  bookingsSinceStarted: parsed(() =>
    authorised.get(`${bookings}/?fields[bookings]=id${filter('status_id', '4,6')}`),
  ),

  bookingsCurrentMonth: parsed(() => {
    const query = `fields[bookings]=id${filter('status_id', '4,10,13')}${dueThisMonth()}`;
    return authorised.get(`${bookings}/?${query}`);
  }),
};

/**
 * `customer_type: null` marks bookings that must not be shown. If the field is missing, they are
 * shown.
 */
export const removeNullCustomerType = (bookings: Booking[]) =>
  bookings.filter(({ customer_type }) => customer_type !== null);

/** Removes text translations if the brand doesn't offer them. */
export const removeTextTranslations = (bookings: Booking[]) =>
  Config.TEXT_TRANSLATION === 'false'
    ? bookings.filter(({ type }) => type !== BookingType.textTranslations)
    : bookings;

/**
 * Splits bookings into immediate and other ones. Leaves out corrupt bookings, which lack the flag
 * `is_immediate`.
 */
export const split = (bookings: Booking[]): OfferedBookings => ({
  emergency: bookings.filter(({ is_immediate }) => is_immediate === true),
  normal: bookings.filter(({ is_immediate }) => is_immediate === false),
});

/** The list in a cache record, or undefined if nothing is cached. */
export const cachedList = <List = Booking[]>(record: Stored<CacheRecord>): List | undefined =>
  hasFields(record) ? JSON.parse(record.data) : undefined;

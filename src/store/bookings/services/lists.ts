import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { BOOKING_STATUS, BookingType } from '@/core/constants';
import { type Dayjs, dayjs } from '@/core/dates';
import { hasFields } from '@/core/hasFields';
import { ApiEndpoints, type Id } from '@/core/http/endpoints';
import type { CacheRecord, Stored } from '@/core/storage';
import type { BookingPreference, ListOptions, WithoutFiles } from '../forms';
import type { Booking, BookingHistory, MyBookings, OfferedBookings } from '../records';
import { authorised, appendPage, parsed } from '../../kit';
import { storedAccount } from '../../session/profiles';
import type { UserState } from '../../user/slice';
import { bodyOf, bookingsIn, listOf } from './requests';

const { bookings, plannedBookings, bookingsNeedFeedback } = ApiEndpoints;

const ALL_TYPES = 'physical,phone,video,video_physical,video_skype,convey,text_translation';
/** The preference's entry that stands for all customers. */
const ALL_CUSTOMERS = 99;

const inLists = 'video_booking,municipality_name,customer_type,booking_time_slots';
const inMine =
  'video_booking,municipality_name,customer_type,translator_levels,countries,booking_time_slots,language_pair_levels';
const inHistory =
  'video_booking,municipality_name,customer_type,translator_levels,booking_time_slots';

const withSalary = (include: string) =>
  Config.SHOW_SALARY === 'true' ? `${include},direct_salary` : include;

const areGrouped = () => Config.MULTIPLE_BOOKINGS === 'true';

const dueAppend = () => {
  const more = Config.TWENTY_FOUR_HOUR_SETTING === 'true' ? ',24_hour_email_setting' : '';
  return `&append=is_booking_due_greater_than_10_minutes${more}`;
};

const filter = (name: string, value: string | number) => `&filter[${name}]=${value}`;

const dueBetween = (from: Dayjs, to: Dayjs) =>
  filter('date_range', `due,${from.format('YYYY-MM-DD')},${to.format('YYYY-MM-DD')}`);

const dueThisMonth = () => dueBetween(dayjs().startOf('month'), dayjs().endOf('month'));

const me = (): UserState => AppStore.getState().user;

/** Customers see their own bookings, unless they ask for those of the department. */
const seesOwn = ({ isDepartmentBooking }: ListOptions) =>
  me().isCustomer && isDepartmentBooking !== true;

const preference = () => me().bookingViewPreference as Partial<BookingPreference> | null;

const ofCustomers = ({ customers = [] }: Partial<BookingPreference>) => {
  const ids = customers.map(({ value }) => value);
  return ids.length && !ids.includes(ALL_CUSTOMERS) ? filter('customer_id', ids.join(',')) : '';
};

const ofNumberAndLanguage = ({ bookingNumber, language }: Partial<BookingPreference>) => {
  const number = String(bookingNumber ?? '').trim();
  const languages = (language ?? []).map(({ id }) => id);
  return (
    (number && filter('id', encodeURIComponent(number))) +
    (languages.length ? filter('from_language_id', languages.join(',')) : '')
  );
};

const filterOfMine = (id: Id, options: ListOptions) => {
  const isOwn = seesOwn(options);
  const preferred = preference();
  if (!preferred)
    return (
      filter('type', ALL_TYPES) +
      filter('is_immediate', 0) +
      (isOwn ? filter('customer_id', id) : '')
    );
  return (
    (isOwn ? ofCustomers(preferred) : '') +
    ofNumberAndLanguage(preferred) +
    filter('type', preferred.bookingTypes?.join(',') || ALL_TYPES)
  );
};

const filterOfHistory = (id: Id, options: ListOptions) => {
  const preferred = preference();
  const types = preferred?.bookingTypes?.join(',');
  return (
    (seesOwn(options) ? filter('customer_id', id) : '') +
    (preferred ? ofNumberAndLanguage(preferred) : '') +
    (types ? filter('type', types) : '')
  );
};

/** To its customer a planned booking is as good as assigned; `status_id` still tells them apart. */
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

const withReadable = (answer: Partial<BookingHistory>): BookingHistory => ({
  ...answer,
  data: { ...answer.data, bookings: bookingsIn(answer) },
});

const PAGE = 50;

/** How far somebody has read: a reload that they didn't ask for brings all of it at once. */
const pagesRead = (): number =>
  AppStore.getState().bookings.myBookings.meta?.pagination.current_page ?? 1;

/** As if the pages had come one by one. */
const inPages = (meta: MyBookings['meta'], count: number, per_page = PAGE) =>
  meta && {
    pagination: { ...meta.pagination, per_page, current_page: Math.ceil(count / per_page) || 1 },
  };

const pastBookings = (): BookingHistory => AppStore.getState().bookings.historyBookings;

/** What is ahead of somebody, or under way. */
const askForMine = (narrowing: string, paging: string) => {
  const statuses = me().isCustomer ? '1,2,3,11,14,15,23,24' : '2,3,15,23,24';
  const query = `sort=due${dueAppend()}&include=${withSalary(inMine)}${narrowing}`;
  return bodyOf(authorised.get(`${bookings}?${query}${filter('status_id', statuses)}${paging}`));
};

/** The lists of bookings, for both roles. */
export const lists = {
  myBooking: parsed(async (options: ListOptions | void): Promise<MyBookings> => {
    const { page = 0, ...rest } = options ?? {};
    const { id } = await storedAccount();
    const pages = options ? 1 : pagesRead();
    const answer = await askForMine(
      `${filterOfMine(id, rest)}&page=${page > 0 ? page : 1}`,
      `&per_page=${pages * PAGE}`,
    );
    const found = bookingsIn(answer);
    const { emergency, normal } = split(found);
    const meta = pages > 1 ? inPages(answer.meta, found.length) : answer.meta;
    const shown = { emergency, normal: normal.map(asAssigned), meta };
    const held: MyBookings = AppStore.getState().bookings.myBookings;
    if (page <= 1 || !held.emergency || !held.normal) return shown;
    return {
      emergency: appendPage(held.emergency, shown.emergency),
      normal: appendPage(held.normal, shown.normal),
      meta,
    };
  }),

  /** All of them, immediate ones first, whatever the list in sight is narrowed or cut to. */
  allMyBookings: parsed(async (): Promise<Booking[]> => {
    const { id } = await storedAccount();
    const own = me().isCustomer ? filter('customer_id', id) : '';
    const answer = await askForMine(filter('type', ALL_TYPES) + own, '&all=true');
    return immediateFirst(bookingsIn(answer)).map(asAssigned);
  }),

  /** All open ones of the order's customer and language, whatever the lists are narrowed to. */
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
    const { id } = await storedAccount();
    const own = seesOwn(options ?? {}) ? filter('customer_id', id) : '';
    const statuses = me().isCustomer ? '1,2,3,11,14,15' : '2,3';
    const query =
      `sort=due${dueAppend()}&include=${withSalary(inLists)}${filter('type', ALL_TYPES)}` +
      `${filter('is_immediate', 'true')}${own}&all=true${filter('status_id', statuses)}`;
    return listOf(authorised.get(`${bookings}?${query}`));
  },

  potentialBooking: parsed(async (): Promise<Booking[]> => {
    const include = `${areGrouped() ? 'booking_group' : ''},specific_translators,video_booking,customer_type,municipality_name,booking_time_slots`;
    const append = areGrouped()
      ? '&append=is_exclusive,exclusive_until,acceptable_booking_dates'
      : '';
    const path = `${bookings}/potential?all=true&sort=due&include=${include}${append}`;
    return immediateFirst(await listOf(authorised.get(path)));
  }),

  missedBookings: parsed(async (): Promise<Booking[]> => {
    const path = `${bookings}/missed?all=true&sort=due&include=${inLists}&append=reserved,acceptable_booking_dates`;
    return immediateFirst(await listOf(authorised.get(path)));
  }),

  history: parsed(async (options: ListOptions | void): Promise<BookingHistory> => {
    const { page = 0, ...rest } = options ?? {};
    const { id } = await storedAccount();
    // A reload that nobody asked for brings all pages that were read. The back-end says how long they are.
    const { current_page: read = 1, per_page } = pastBookings().meta?.pagination ?? {};
    const size = per_page ?? 0;
    const asMany = !options && read > 1 ? read * size : 0;
    const query = `sort=-due&include=${withSalary(inHistory)}${filterOfHistory(id, rest)}`;
    const paged = (page > 0 ? `&page=${page}` : '') + (asMany ? `&per_page=${asMany}` : '');
    const path = `${bookings}/historic?${query}${paged}`;
    const answer = withReadable(await bodyOf(authorised.get(path)));
    const found = answer.data.bookings;
    if (page > 0)
      return { ...answer, data: { bookings: appendPage(pastBookings().data.bookings, found) } };
    const isWhole = asMany > 0 && answer.meta?.pagination.per_page === asMany;
    return isWhole ? { ...answer, meta: inPages(answer.meta, found.length, size) } : answer;
  }),

  /** What was over within the last month. */
  historyForCalendar: parsed(async (): Promise<BookingHistory> => {
    await storedAccount();
    const within = dueBetween(dayjs().subtract(1, 'month'), dayjs());
    const path = `${bookings}/historic?all=true&sort=-due&include=${inLists}${within}`;
    return withReadable(await bodyOf(authorised.get(path)));
  }),

  plannedBookings: parsed(async (): Promise<Booking[]> => {
    const query = 'with=salary_settings&include=customer,video_booking,convey.files,messages.files';
    return listOf(authorised.get(`${plannedBookings}?${query}`));
  }),

  /** This month's completed ones; for interpreters also those that came to nothing, whose journey is paid. */
  bookingsTorReport: parsed(async (): Promise<Booking[]> => {
    const { id } = await storedAccount();
    const own = me().isCustomer ? filter('customer_id', id) : '';
    const statuses = filter('status_id', me().isCustomer ? 4 : '4,10,13');
    const query = `all=true&sort=-due&include=${inLists}${dueThisMonth()}${own}${statuses}`;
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
    bodyOf(authorised.get(`${bookings}/?fields[bookings]=id${filter('status_id', '4,6')}`)),
  ),

  bookingsCurrentMonth: parsed(() => {
    const query = `fields[bookings]=id${filter('status_id', '4,10,13')}${dueThisMonth()}`;
    return bodyOf(authorised.get(`${bookings}/?${query}`));
  }),
};

/** A null there marks what isn't to be shown; answers that leave the field out say nothing of it. */
export const removeNullCustomerType = (bookings: Booking[]) =>
  bookings.filter(({ customer_type }) => customer_type !== null);

/** Some editions translate no texts. */
export const removeTextTranslations = (bookings: Booking[]) =>
  Config.TEXT_TRANSLATION === 'false'
    ? bookings.filter(({ type }) => type !== BookingType.textTranslations)
    : bookings;

/** Immediate bookings and the others. What says neither is damaged, and in neither list. */
export const split = (bookings: Booking[]): OfferedBookings => ({
  emergency: bookings.filter(({ is_immediate }) => is_immediate === true),
  normal: bookings.filter(({ is_immediate }) => is_immediate === false),
});

/** The list in what the device keeps of it; nothing when none was kept. */
export const cachedList = <List = Booking[]>(record: Stored<CacheRecord>): List | undefined =>
  hasFields(record) ? JSON.parse(record.data) : undefined;

import { AppStore } from '@/core/appStore';
import { BookingStatus } from '@/core/constants';
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { ApiEndpoints } from '@/core/http/endpoints';
import { appendPage, asSinglePages, authorised, pageInfoOf, parsed } from '../../kit';
import { storedAccount } from '../../session/profiles';
import type { ListOptions, WithoutFiles } from '../forms';
import { asAssigned, sortByUrgency, splitByUrgency } from '../listHelpers';
import type { Booking, BookingHistory, MyBookings } from '../records';
import {
  allTypesFilter,
  appendDueFields,
  dueBetween,
  dueThisMonth,
  filter,
  historyFilter,
  immediateStatuses,
  listInclude,
  myBookingsFilter,
  myBookingsStatuses,
  openStatuses,
  ownFilter,
  statusFilter,
  withSalary,
} from './listQueries';
import { bookingsIn, listOf } from './requests';

const { bookings, plannedBookings, bookingsNeedFeedback } = ApiEndpoints;
const { completed, lateCanceled, notCarriedOutCustomer, lateCancelledCustomerTranslator } =
  BookingStatus;

/** Statuses in which an interpreter is paid for the journey, even if no session took place. */
const paidJourneyStatuses = [completed, notCarriedOutCustomer, lateCancelledCustomerTranslator];

const PAGE_SIZE = 50;

const requestMyBookings = (filters: string, paging: string) => {
  const include =
    'video_booking,municipality_name,customer_type,translator_levels,countries,booking_time_slots,language_pair_levels';
  const query = `sort=due${appendDueFields()}&include=${withSalary(include)}${filters}`;
  return authorised.get(`${bookings}?${query}${statusFilter(...myBookingsStatuses())}${paging}`);
};

const withValidBookings = (response: Partial<BookingHistory>): BookingHistory => ({
  ...response,
  meta: pageInfoOf(response),
  data: { ...response.data, bookings: bookingsIn(response) },
});

const loadedBookings = (): MyBookings => AppStore.getState().bookings.myBookings;
const loadedHistory = (): BookingHistory => AppStore.getState().bookings.historyBookings;

const totalOf = (info: MyBookings['meta']) => info?.pagination.total ?? 0;

const ensureSignedIn = async () => void (await storedAccount());

export const lists = {
  /**
   * Loads a page of the user's upcoming and running bookings, and appends it to the previous pages.
   * Without options, reloads all pages that the app has loaded, in one request.
   */
  myBooking: parsed(async (options: ListOptions | void): Promise<MyBookings> => {
    const { id } = await storedAccount();
    const page = options?.page || 1;
    const loadedCount = loadedBookings().meta?.pagination.current_page;
    const pageCount = (options ? options.pageCount : loadedCount) ?? 1;
    const response = await requestMyBookings(
      `${myBookingsFilter(id, options ?? {})}&page=${page}`,
      `&per_page=${pageCount * PAGE_SIZE}`,
    );

    const found = bookingsIn(response);
    const { emergency, normal: listed } = splitByUrgency(found);
    const normal = listed.map(asAssigned);
    const pageInfo = pageInfoOf(response);
    const meta = pageCount > 1 ? asSinglePages(pageInfo, found.length, PAGE_SIZE) : pageInfo;
    if (page === 1) return { emergency, normal, meta };
    const previous = loadedBookings();
    // If bookings were removed since the previous page was loaded, the others have moved up, and
    // this page lacks some of them: reload all pages.
    if (totalOf(meta) < totalOf(previous.meta))
      return lists.myBooking({ ...options, page: 1, pageCount: page });
    return {
      emergency: appendPage(previous.emergency, emergency),
      normal: appendPage(previous.normal, normal),
      meta,
    };
  }),

  /**
   * Loads all of the user's upcoming and running bookings, including immediate ones. Ignores the
   * filter that the user has set for the lists.
   */
  allMyBookings: parsed(async (): Promise<Booking[]> => {
    const { id } = await storedAccount();
    const response = await requestMyBookings(allTypesFilter + ownFilter(id), '&all=true');
    return sortByUrgency(bookingsIn(response)).map(asAssigned);
  }),

  openBookings: parsed(
    async ({ customer_id, from_language_id }: WithoutFiles): Promise<Booking[]> => {
      const customerId = customer_id ?? (await storedAccount()).id;
      const filters =
        filter('customer_id', customerId) +
        filter('from_language_id', from_language_id) +
        allTypesFilter;
      const query = `sort=due${filters}&all=true${statusFilter(...openStatuses)}`;
      return listOf(authorised.get(`${bookings}?${query}`));
    },
  ),

  async getMyEmergencyBooking(options: ListOptions | void): Promise<Booking[]> {
    const filters = myBookingsFilter((await storedAccount()).id, options ?? {}, true);
    const query = `sort=due${appendDueFields()}&include=${withSalary(listInclude)}${filters}`;
    const statuses = statusFilter(...immediateStatuses());
    return listOf(authorised.get(`${bookings}?${query}&all=true${statuses}`));
  },

  potentialBooking: parsed(async (): Promise<Booking[]> => {
    const hasGroups = Config.MULTIPLE_BOOKINGS === 'true';
    const include = `${hasGroups ? 'booking_group' : ''},specific_translators,video_booking,customer_type,municipality_name,booking_time_slots`;
    const append = hasGroups ? '&append=is_exclusive,exclusive_until,acceptable_booking_dates' : '';
    const path = `${bookings}/potential?all=true&sort=due&include=${include}${append}`;
    return sortByUrgency(await listOf(authorised.get(path)));
  }),

  missedBookings: parsed(async (): Promise<Booking[]> => {
    const path = `${bookings}/missed?all=true&sort=due&include=${listInclude}&append=reserved,acceptable_booking_dates`;
    return sortByUrgency(await listOf(authorised.get(path)));
  }),

  /**
   * Loads a page of the past bookings. Without options, reloads all pages that the app has loaded,
   * in one request.
   */
  history: parsed(async (options: ListOptions | void): Promise<BookingHistory> => {
    const { id } = await storedAccount();
    const page = options?.page ?? 0;
    // The server decides how many bookings a page has: read it from the previous response.
    const { current_page: pageCount = 1, per_page: pageSize = 0 } =
      loadedHistory().meta?.pagination ?? {};
    const rowCount = !options && pageCount > 1 ? pageCount * pageSize : 0;
    const include = withSalary(
      'video_booking,municipality_name,customer_type,translator_levels,booking_time_slots',
    );
    const query =
      `sort=-due&include=${include}${historyFilter(id, options ?? {})}` +
      (page > 0 ? `&page=${page}` : '') +
      (rowCount ? `&per_page=${rowCount}` : '');
    const response = withValidBookings(await authorised.get(`${bookings}/historic?${query}`));

    const found = response.data.bookings;
    if (page > 0) {
      const previous = loadedHistory().data.bookings;
      return { ...response, data: { bookings: appendPage(previous, found) } };
    }
    const hasAllRows = rowCount > 0 && response.meta?.pagination.per_page === rowCount;
    return hasAllRows
      ? { ...response, meta: asSinglePages(response.meta, found.length, pageSize) }
      : response;
  }),

  historyForCalendar: parsed(async (): Promise<BookingHistory> => {
    await ensureSignedIn();
    const lastMonth = dueBetween(dayjs().subtract(1, 'month'), dayjs());
    const path = `${bookings}/historic?all=true&sort=-due&include=${listInclude}${lastMonth}`;
    return withValidBookings(await authorised.get(path));
  }),

  plannedBookings: parsed(async (): Promise<Booking[]> => {
    const query = 'with=salary_settings&include=customer,video_booking,convey.files,messages.files';
    return listOf(authorised.get(`${plannedBookings}?${query}`));
  }),

  bookingsTorReport: parsed(async (): Promise<Booking[]> => {
    const { id } = await storedAccount();
    const { isCustomer } = AppStore.getState().user;
    const statuses = isCustomer ? [completed] : paidJourneyStatuses;
    const filters = dueThisMonth() + ownFilter(id) + statusFilter(...statuses);
    const query = `all=true&sort=-due&include=${listInclude}${filters}`;
    return listOf(authorised.get(`${bookings}/historic?${query}`));
  }),

  needFeedback: parsed(async (): Promise<Booking[]> => {
    await ensureSignedIn();
    const include =
      'customer,feedback,assigned_translator,video_booking,convey,convey.files,text_translation.files,messages.files,translator_trainings';
    const query = `with=travel_time,salary_settings&include=${include}&sort=-created_at`;
    return listOf(authorised.get(`${bookingsNeedFeedback}?${query}`));
  }),

  bookingsSinceStarted: parsed(() => {
    const query = `fields[bookings]=id${statusFilter(completed, lateCanceled)}`;
    return authorised.get(`${bookings}/?${query}`);
  }),

  bookingsCurrentMonth: parsed(() => {
    const query = `fields[bookings]=id${statusFilter(...paidJourneyStatuses)}${dueThisMonth()}`;
    return authorised.get(`${bookings}/?${query}`);
  }),
};

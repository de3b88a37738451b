import { AppStore } from '@/core/appStore';
import { bookingInterpreter } from '@/core/bookingPeople';
import { Config, type Settings } from '@/core/config';
import { BookingStatus, BookingType, cancelledStatuses } from '@/core/constants';
import { dayjs, timeUntil } from '@/core/dates';
import { hasFields } from '@/core/hasFields';
import { firstRecord } from '@/core/serverValues';
import { get } from '@/i18n';
import type { Booking, InvoiceSetting, SalarySetting, TextTranslation } from './records';

const {
  pending,
  assigned,
  started,
  completed,
  lateCanceled,
  notCarriedOutCustomer,
  lateCancelledCustomer,
  lateCancelledCustomerTranslator,
  toBePlanned,
  planned,
  offered,
} = BookingStatus;
const { phone, physical, videoJitsi, videoSkype, videoPhysical, convey, textTranslations } =
  BookingType;

const upcoming = [pending, assigned, toBePlanned, planned, offered];
const paidStatuses = [
  completed,
  lateCanceled,
  lateCancelledCustomer,
  lateCancelledCustomerTranslator,
];
const travelStatuses = [completed, notCarriedOutCustomer, lateCancelledCustomerTranslator];

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;

/** Interpreters can review a booking until this many days after its start. */
const REVIEW_DAYS = 45;

const currentUser = () => AppStore.getState().user;

const isOn = (setting: keyof Settings) => Config[setting] !== 'false';

const isOneOf = (values: readonly (string | number)[], value: string | number) =>
  values.includes(value);

/** Unlike `isOffer`, false for bookings with the status `offered`. */
export const isPending = ({ status_id }: Booking) => status_id === pending;

/** Whether interpreters can still accept the booking. */
export const isOffer = ({ status_id }: Pick<Booking, 'status_id'>) =>
  isOneOf([pending, offered], status_id);

/** Whether an interpreter has accepted the booking, and it wasn't cancelled. */
export const isTaken = ({ status_id }: Partial<Booking>) =>
  !!status_id && isOneOf([assigned, started, completed], status_id);

export const isCancelled = ({ status_id = 0 }: Partial<Booking>) =>
  cancelledStatuses.includes(status_id);

export const isCompleted = ({ status_id }: Booking) => status_id === completed;

/**
 * Whether the user attended the session. For interpreters, also true for meetings on site that the
 * customer missed or cancelled late, because the journey is paid all the same.
 */
export const wasAttended = ({ type, status_id }: Booking) =>
  isOneOf(
    currentUser().isTranslator && type === physical ? travelStatuses : [completed],
    status_id,
  );

/**
 * Whether there can be reports or payments for the booking: not while it is open, accepted or
 * running.
 */
export const mayHaveReports = ({ status_id }: Booking) =>
  !isOneOf([pending, assigned, started], status_id);

/** The interpreter who has accepted the booking or is planned for it, or null. */
export const holderOf = (booking: Booking) => {
  if (isOffer(booking)) return null;
  const holder = bookingInterpreter(booking) ?? firstRecord(booking.planned_translator);
  return holder && { id: holder.translator_id ?? holder.translator?.id };
};

/** Whether the signed-in interpreter has accepted the booking, or is planned for it. */
export const isMine = (booking: Booking): boolean => {
  const id = holderOf(booking)?.id;
  // Some ids are sent as text.
  return !!id && String(id) === String(currentUser().userDetails?.id);
};

/** Whether another interpreter has the booking. False if the record doesn't say who has it. */
export const hasOtherInterpreter = (booking: Booking): boolean =>
  !!holderOf(booking)?.id && !isMine(booking);

export const isReviewed = ({ feedback }: Booking) =>
  Array.isArray(feedback) &&
  feedback.some(({ review_from_id }) => review_from_id === currentUser().userDetails?.id);

export const isReviewOver = ({ due }: Booking) =>
  dayjs(due).isBefore(dayjs().subtract(REVIEW_DAYS, 'days'), 'day');

const isOnSite = ({ type }: Booking) => type === physical || type === videoPhysical;

/**
 * Whether the booking is in the current month. Later, expenses can't be reported any more, and
 * travel reports can't be changed.
 */
export const isThisMonth = ({ due }: Booking) => !!due && dayjs(due).isSame(dayjs(), 'month');

const isEmptyRecord = (setting: object | null | undefined) => !!setting && !hasFields(setting);

const settingOf = ({ salary_settings }: Booking) => firstRecord(salary_settings)?.salary_setting;

const hasReportedTravel = ({ travel_time }: Booking) => hasFields(firstRecord(travel_time));

const isTravelPaid = (booking: Booking, setting: SalarySetting | null | undefined) =>
  !currentUser().isCustomer &&
  isOn('TRAVEL_TIME_REPORT') &&
  setting?.travel_setting?.pay_travel_time === true &&
  isOnSite(booking) &&
  isOneOf(travelStatuses, booking.status_id);

/** Whether the session started long enough ago to report that the other person is missing. */
const isOverdue = ({ type, status, due, duration }: Booking) => {
  const waitMinutes = type === physical ? 3 : (duration ?? 0);
  return status?.status_id === started && timeUntil(due) < -waitMinutes * MINUTE;
};

const canSeeInvoices = () => currentUser().userDetails?.customer_data?.allow_show_invoices === true;

export const wordCount = ({ words_amount, files }: TextTranslation): string => {
  const inFiles = (files ?? []).reduce((sum, { pivot }) => sum + (pivot?.words_count ?? 0), 0);
  return String(words_amount && words_amount > 0 ? words_amount : inFiles);
};

const typeKeys: Record<string, string> = {
  [phone]: 'TELEPHONE',
  [physical]: 'PHYSICAL',
  [videoJitsi]: 'JITSI',
  [videoSkype]: 'OTHER_VIDEO_PLATFORMS',
  [convey]: 'CONVEYING_SERVICE',
};

/**
 * What the signed-in user can do with a booking. Screens use these rules instead of their own
 * conditions.
 */
export const BookingRules = {
  /**
   * The name of a type of booking; empty for corrupt records, so that the rest of a list still
   * renders.
   */
  bookingType(type: string | null | undefined): string {
    if (!type) return '';
    if (type === videoPhysical)
      return get(
        currentUser().isCustomer ? 'VIDEO_PHYSICAL_CUSTOMER' : 'VIDEO_PHYSICAL_INTERPRETER',
      );
    return get(typeKeys[type] ?? type.toUpperCase());
  },

  isCancellable: ({ due }: Booking) => timeUntil(due) >= DAY,
  isBookingMoreThan72hours: (start: string | Date) =>
    Math.trunc(timeUntil(start) / MINUTE) > 72 * 60,
  isCustomerEscaped: (booking: Booking) => !currentUser().isCustomer && isOverdue(booking),
  isTranslatorEscaped: (booking: Booking) => !currentUser().isTranslator && isOverdue(booking),

  showCloneBooking: ({ type }: Booking) =>
    isOn('DUPLICATE_BOOKING') &&
    !currentUser().isTranslator &&
    !isOneOf([textTranslations, convey], type),
  showEditBooking: ({ status_id }: Booking) =>
    !currentUser().isTranslator && isOneOf(upcoming, status_id),
  showCancelBooking: ({ type, status_id }: Booking) =>
    currentUser().isTranslator
      ? status_id === assigned && type !== textTranslations
      : isOneOf(upcoming, status_id),
  showAcceptBooking: (booking: Booking) => currentUser().isTranslator && isOffer(booking),
  showRejectBooking: (booking?: Booking | null) =>
    currentUser().isTranslator && booking?.status_id === pending,
  showRejectPlannedBooking: ({ status_id }: Booking) =>
    currentUser().isTranslator && status_id === planned,
  showEndSession({ status_id, customer_id }: Booking) {
    const { isCustomer, userDetails } = currentUser();
    return status_id === started && (!isCustomer || customer_id === userDetails?.id);
  },

  showFeedback(booking: Booking) {
    const { feedback, assigned_translator, customer, status_id } = booking;
    const { isCustomer, isTranslator } = currentUser();
    if ((isTranslator && (isReviewOver(booking) || !customer)) || !Array.isArray(feedback))
      return false;
    if (isCustomer && !hasFields(assigned_translator)) return false;
    return status_id === completed && !isReviewed(booking);
  },

  showSessionTime: ({ type, status_id }: Booking) =>
    type !== textTranslations && status_id === completed,
  showTravelTime: (booking: Booking) => BookingRules.showTravelTime2(booking, settingOf(booking)),
  /** Like `showTravelTime`, but takes the salary setting as a parameter. */
  showTravelTime2: (booking: Booking, setting?: SalarySetting | null) =>
    isTravelPaid(booking, setting) && !hasReportedTravel(booking),
  showEditTravelTime: (booking: Booking) =>
    BookingRules.showEditTravelTime2(booking, settingOf(booking)) && hasReportedTravel(booking),
  /**
   * Like `showEditTravelTime`, but takes the salary setting as a parameter, and is also true if no
   * travel was reported.
   */
  showEditTravelTime2: (booking: Booking, setting?: SalarySetting | null) =>
    isTravelPaid(booking, setting) && isThisMonth(booking),

  showCosting: (booking: Booking, setting?: InvoiceSetting | null) =>
    isOn('COST_PDF') &&
    isThisMonth(booking) &&
    !isEmptyRecord(setting) &&
    currentUser().isCustomer &&
    canSeeInvoices() &&
    isOneOf(paidStatuses, booking.status_id),
  showTextBookingCosting: ({ text_translation, status_id }: Booking) =>
    !!text_translation &&
    canSeeInvoices() &&
    isOneOf([...paidStatuses, notCarriedOutCustomer], status_id),
  showExpense(booking: Booking, setting?: InvoiceSetting | null) {
    const { isTranslator, userDetails } = currentUser();
    const expenses = setting?.expense_setting;
    return (
      isTranslator &&
      userDetails?.translator_data !== null &&
      !!expenses &&
      expenses.pay_expenses !== false &&
      isThisMonth(booking) &&
      isOnSite(booking) &&
      isOneOf([...paidStatuses, notCarriedOutCustomer], booking.status_id)
    );
  },

  showCustomerDidNotCall(booking: Booking) {
    const { type, status_id, is_booking_due_greater_than_10_minutes: isLate } = booking;
    if (currentUser().isCustomer || !isOn('SHOW_CUSTOMER_DID_NOT_CALL') || !isThisMonth(booking))
      return false;
    if (isOnSite(booking))
      return status_id === completed || (status_id === started && isLate === true);
    return status_id === completed && isOneOf([phone, videoJitsi, videoSkype], type);
  },

  /** Whether the interpreter can submit a translation, or submit it again. */
  checkTranslatedFile({ text_translation, status_id }: Booking) {
    if (!currentUser().isTranslator || !text_translation || isCancelled({ status_id }))
      return false;
    const { translator_resubmit_attempt: attempts, status } = text_translation;
    return (status_id === completed && (attempts ?? 0) <= 5) || isOneOf([1, 2, 9], status ?? 0);
  },
  showSubmitFile: (booking: Booking) => BookingRules.checkTranslatedFile(booking),
  showResubmitFile: ({ type, status_id }: Booking) =>
    currentUser().isCustomer && type === textTranslations && status_id === completed,
};

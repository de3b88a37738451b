import { AppStore } from '@/core/appStore';
import { Config, type Settings } from '@/core/config';
import { BookingStatus, BookingType, cancelledStatuses } from '@/core/constants';
import { dayjs } from '@/core/dates';
import { hasFields } from '@/core/hasFields';
import { bookingInterpreter, firstRecord } from '@/core/sharedHelpers';
import { get } from '@/i18n';
import type { Booking, InvoiceSetting, SalarySetting } from './records';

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

const ahead = [pending, assigned, toBePlanned, planned, offered];
const paidFor = [completed, lateCanceled, lateCancelledCustomer, lateCancelledCustomerTranslator];
const withTravel = [completed, notCarriedOutCustomer, lateCancelledCustomerTranslator];

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;

/** Days in which an interpreter can still review a booking. */
const REVIEW_DAYS = 45;

const me = () => AppStore.getState().user;

const isOn = (setting: keyof Settings) => Config[setting] !== 'false';

const isOneOf = (values: readonly (string | number)[], value: string | number) =>
  values.includes(value);

/** It waits for whoever takes it first. */
export const isPending = ({ status_id }: Booking) => status_id === pending;

/** Interpreters can still answer it. */
export const isOffer = ({ status_id }: Booking) => isOneOf([pending, offered], status_id);

/** Some interpreter has accepted it, and it wasn't called off. */
export const isTaken = ({ status_id }: Partial<Booking>) =>
  !!status_id && isOneOf([assigned, started, completed], status_id);

/** Called off, by whomever and however late. */
export const isCancelled = ({ status_id = 0 }: Partial<Booking>) =>
  cancelledStatuses.includes(status_id);

/** The session is over, and there was one. */
export const isCompleted = ({ status_id }: Booking) => status_id === completed;

/** Interpreters have also come to a meeting that came to nothing. */
export const wasAttended = ({ type, status_id }: Booking) =>
  isOneOf(me().isTranslator && type === physical ? withTravel : [completed], status_id);

/** Whether anything may have been reported of it, or paid. */
export const mayHaveReports = ({ status_id }: Booking) =>
  !isOneOf([pending, assigned, started], status_id);

/** The interpreter who has it, or is meant to; null where nobody is. */
export const holderOf = (booking: Booking) => {
  if (isOffer(booking)) return null;
  const holder = bookingInterpreter(booking) ?? firstRecord(booking.planned_translator);
  return holder && { id: holder.translator_id ?? holder.translator?.id };
};

/** Whether that is the interpreter who is signed in. */
export const isMine = (booking: Booking): boolean => {
  const id = holderOf(booking)?.id;
  return !!id && id === me().userDetails?.id;
};

/** Whether the user has reviewed it, which can be done once. */
export const isReviewed = ({ feedback }: Booking) =>
  Array.isArray(feedback) &&
  feedback.some(({ review_from_id }) => review_from_id === me().userDetails?.id);

/** Whether it is too late to review a booking. */
export const isReviewOver = ({ due }: Booking) =>
  dayjs(due).isBefore(dayjs().subtract(REVIEW_DAYS, 'days'), 'day');

const isOnSite = ({ type }: Booking) => type === physical || type === videoPhysical;

/** What is over can be reported and paid for until its month ends. */
export const isThisMonth = ({ due }: Booking) => !!due && dayjs(due).isSame(dayjs(), 'month');

const isEmptyRecord = (setting: object | null | undefined) => !!setting && !hasFields(setting);

const settingOf = ({ salary_settings }: Booking) => firstRecord(salary_settings)?.salary_setting;

const hasReportedTravel = ({ travel_time }: Booking) => hasFields(firstRecord(travel_time));

/** Whether the interpreter is paid for the way to this booking. */
const isTravelPaid = (booking: Booking, setting: SalarySetting | null | undefined) =>
  !me().isCustomer &&
  isOn('TRAVEL_TIME_REPORT') &&
  setting?.travel_setting?.pay_travel_time === true &&
  isOnSite(booking) &&
  isOneOf(withTravel, booking.status_id);

/** Whether a started session has gone on for so long that the other side can be reported missing. */
const isOverdue = ({ type, status, due, duration }: Booking) => {
  const patience = type === physical ? 3 : (duration ?? 0);
  return status?.status_id === started && dayjs().diff(due ?? null) > patience * MINUTE;
};

const seesInvoices = () => me().userDetails?.customer_data?.allow_show_invoices === true;

const typeKeys: Record<string, string> = {
  [phone]: 'TELEPHONE',
  [physical]: 'PHYSICAL',
  [videoJitsi]: 'JITSI',
  [videoSkype]: 'OTHER_VIDEO_PLATFORMS',
  [convey]: 'CONVEYING_SERVICE',
};

/** What a booking offers to the signed-in user: screens ask here, and decide nothing themselves. */
export const BookingRules = {
  /** The name of a type of booking; none for a damaged record, which must not take its list along. */
  bookingType(type: string | null | undefined): string {
    if (!type) return '';
    if (type === videoPhysical)
      return get(me().isCustomer ? 'VIDEO_PHYSICAL_CUSTOMER' : 'VIDEO_PHYSICAL_INTERPRETER');
    return get(typeKeys[type] ?? type.toUpperCase());
  },

  isCancellable: ({ due }: Booking) => dayjs(due ?? null).diff() >= DAY,
  isBookingMoreThan72hours: (start: string | Date) => dayjs(start).diff(dayjs(), 'minutes') > 4320,
  isCustomerEscaped: (booking: Booking) => !me().isCustomer && isOverdue(booking),
  isTranslatorEscaped: (booking: Booking) => !me().isTranslator && isOverdue(booking),

  showCloneBooking: ({ type }: Booking) =>
    isOn('DUPLICATE_BOOKING') && !me().isTranslator && !isOneOf([textTranslations, convey], type),
  showEditBooking: ({ status_id }: Booking) => !me().isTranslator && isOneOf(ahead, status_id),
  showCancelBooking: ({ type, status_id }: Booking) =>
    me().isTranslator
      ? status_id === assigned && type !== textTranslations
      : isOneOf(ahead, status_id),
  showAcceptBooking: (booking: Booking) => me().isTranslator && isOffer(booking),
  showRejectBooking: (booking?: Booking | null) =>
    me().isTranslator && booking?.status_id === pending,
  showRejectPlannedBooking: ({ status_id }: Booking) => me().isTranslator && status_id === planned,
  showEndSession({ status_id, customer_id }: Booking) {
    const { isCustomer, userDetails } = me();
    return status_id === started && (!isCustomer || customer_id === userDetails?.id);
  },

  showFeedback(booking: Booking) {
    const { feedback, assigned_translator, customer, status_id } = booking;
    const { isCustomer, isTranslator } = me();
    if ((isTranslator && (isReviewOver(booking) || !customer)) || !Array.isArray(feedback))
      return false;
    if (isCustomer && !hasFields(assigned_translator)) return false;
    return status_id === completed && !isReviewed(booking);
  },

  showSessionTime: ({ type, status_id }: Booking) =>
    type !== textTranslations && status_id === completed,
  showTravelTime: (booking: Booking) => BookingRules.showTravelTime2(booking, settingOf(booking)),
  /** The same by a setting that was loaded for the booking. */
  showTravelTime2: (booking: Booking, setting?: SalarySetting | null) =>
    isTravelPaid(booking, setting) && !hasReportedTravel(booking),
  showEditTravelTime: (booking: Booking) =>
    BookingRules.showEditTravelTime2(booking, settingOf(booking)) && hasReportedTravel(booking),
  /** By a setting that was loaded for the booking, whether or not travel was reported. */
  showEditTravelTime2: (booking: Booking, setting?: SalarySetting | null) =>
    isTravelPaid(booking, setting) && isThisMonth(booking),

  showCosting: (booking: Booking, setting?: InvoiceSetting | null) =>
    isOn('COST_PDF') &&
    isThisMonth(booking) &&
    !isEmptyRecord(setting) &&
    me().isCustomer &&
    seesInvoices() &&
    isOneOf(paidFor, booking.status_id),
  showTextBookingCosting: ({ text_translation, status_id }: Booking) =>
    !!text_translation && seesInvoices() && isOneOf([...paidFor, notCarriedOutCustomer], status_id),
  showExpense(booking: Booking, setting?: InvoiceSetting | null) {
    const { isTranslator, userDetails } = me();
    const expenses = setting?.expense_setting;
    return (
      isTranslator &&
      userDetails?.translator_data !== null &&
      !!expenses &&
      expenses.pay_expenses !== false &&
      isThisMonth(booking) &&
      isOnSite(booking) &&
      isOneOf([...paidFor, notCarriedOutCustomer], booking.status_id)
    );
  },

  showCustomerDidNotCall(booking: Booking) {
    const { type, status_id, is_booking_due_greater_than_10_minutes: isLate } = booking;
    if (me().isCustomer || !isOn('SHOW_CUSTOMER_DID_NOT_CALL') || !isThisMonth(booking))
      return false;
    if (isOnSite(booking))
      return status_id === completed || (status_id === started && isLate === true);
    return status_id === completed && isOneOf([phone, videoJitsi, videoSkype], type);
  },

  /** Whether the interpreter can hand in a translation, or hand it in anew. */
  checkTranslatedFile({ text_translation, status_id }: Booking) {
    if (!me().isTranslator || !text_translation) return false;
    const { translator_resubmit_attempt: attempts, status } = text_translation;
    return (status_id === completed && (attempts ?? 0) <= 5) || isOneOf([1, 2, 9], status ?? 0);
  },
  showSubmitFile: (booking: Booking) => BookingRules.checkTranslatedFile(booking),
  showResubmitFile: ({ type, status_id }: Booking) =>
    me().isCustomer && type === textTranslations && status_id === completed,
};

import equal from 'fast-deep-equal';
import { clockTime, withoutSeconds } from '@/core/clockTimes';
import { BreakTimeOptions, TravelMode } from '@/core/constants';
import { clientName } from '@/core/http/api';
import type { Id } from '@/core/http/endpoints';
import { firstRecord } from '@/core/serverValues';
import type { CombinedReport, TravelReport } from '@/store/bookings/forms';
import type { Booking, SalaryItem } from '@/store/bookings/records';
import type { BreakOption } from './fields';
import { journeyReport, type Journey } from './travel';

/** The values of the form. The comment is `undefined` until the user edits it. */
export type ReportValues = Journey & {
  /** The length of the session, "HH:mm". */
  sessionTime: string;
  /** The break, if the user has chosen one. A suggested break isn't sent. */
  breakTime?: BreakOption;
};

/** The values with which the form opens: what has already been reported, or defaults. */
export const initialReport = (booking: Booking, suggestedTime = ''): ReportValues => {
  const saved = firstRecord(booking.travel_time);
  return {
    sessionTime: withoutSeconds(suggestedTime),
    breakTime: BreakTimeOptions.find(({ value }) => value === booking.break_minutes),
    mode: saved?.traveled_by ?? TravelMode.bus,
    travelTime: clockTime(Number(saved?.travel_time ?? 0)),
    distance: String(saved?.travel_distance ?? 0),
  };
};

/** How often a journey can be changed in the app. After that, customer service has to do it. */
const MAX_CHANGES = 3;

export const isTravelLocked = ({ travel_time }: Booking) =>
  (firstRecord(travel_time)?.travel_time_update_counter ?? 0) >= MAX_CHANGES;

/**
 * The report of the journey. Empty if the user has changed nothing since `start`, or can't change
 * the journey any more.
 */
export function travelReport(
  booking: Booking,
  entered: ReportValues,
  start: ReportValues | undefined,
  userId: Id,
  inconvenience?: SalaryItem,
): Partial<TravelReport> {
  const saved = firstRecord(booking.travel_time);
  const reportOf = ({ comment = saved?.comment ?? '', ...journey }: ReportValues) => {
    const distance = journey.mode === TravelMode.car ? journey.distance : '0';
    return journeyReport(booking, { ...journey, comment, distance }, userId, saved, inconvenience);
  };
  const report = reportOf(entered);
  if (isTravelLocked(booking) || (start && equal(report, reportOf(start)))) return {};
  return { ...report, travelTime: { ...report.travelTime, created_via: clientName } };
}

type ReportForm = {
  booking: Booking;
  isSessionTime?: boolean;
  isTravelTime?: boolean;
  /**
   * The session time to send if the user doesn't change it, "HH:mm:ss". The form only shows hours
   * and minutes.
   */
  suggestedTime: string;
  initial: ReportValues;
  entered: ReportValues;
  /**
   * The report that was sent last. If its response was lost, the server may have saved it. So its
   * parts are sent again, even if the user has restored the original values.
   */
  sent: Partial<CombinedReport>;
  userId: Id;
  /** The fee for travel at inconvenient hours, if it is paid. */
  inconvenience?: SalaryItem;
};

/** Whether the server already has the session time and the break that the form shows. */
const isSessionReported = ({ booking, initial, entered, sent }: ReportForm) =>
  !!booking.translator_reported_session_time &&
  !sent.sessionTime &&
  entered.sessionTime === initial.sessionTime &&
  (entered.breakTime?.value ?? 0) === (initial.breakTime?.value ?? 0);

function journeyToSend(form: ReportForm): Partial<TravelReport> {
  const { booking, isSessionTime, isTravelTime, initial, entered, sent } = form;
  if (!isTravelTime) return {};
  const isFirst = !firstRecord(booking.travel_time);
  // If only the journey is reported, its first report is always sent, even without a change.
  const isRequired = !!sent.travelTime || (isFirst && !isSessionTime);
  // If the session is reported as well, the comment belongs to it: don't send the journey for a
  // comment alone.
  const isAboutSession = isSessionTime && (isFirst || !isSessionReported(form));
  const start = isAboutSession ? { ...initial, comment: entered.comment } : initial;
  const base = isRequired ? undefined : start;
  return travelReport(booking, entered, base, form.userId, form.inconvenience);
}

/** The parts of the report that the server doesn't have yet. */
export function reportToSend(form: ReportForm): Omit<CombinedReport, 'booking'> {
  const { booking, isSessionTime, suggestedTime, initial, entered } = form;
  const journey = journeyToSend(form);
  // Leave out an unchanged session: an interpreter can correct it only once.
  if (!isSessionTime || (journey.travelTime && isSessionReported(form))) return journey;
  const isSameTime = entered.sessionTime === initial.sessionTime;
  const sessionTime = {
    bookingId: booking.id,
    session_time: isSameTime ? suggestedTime : `${entered.sessionTime}:00`,
    break_minutes: entered.breakTime?.value ?? null,
    comment: entered.comment ?? '',
  };
  return { ...journey, sessionTime };
}

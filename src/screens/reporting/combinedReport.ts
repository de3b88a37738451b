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

/** The values of the report form. `comment` is undefined until the user edits it. */
export type ReportValues = Journey & {
  /** The length of the session, "HH:mm". */
  sessionTime: string;
  /**
   * Missing until the user chooses a break. Meanwhile, the form shows a suggestion, but doesn't
   * send it.
   */
  breakTime?: BreakOption;
};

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

/** After this many changes of a journey, only the customer service can change it. */
const MAX_CHANGES = 3;

export const isTravelLocked = ({ travel_time }: Booking) =>
  (firstRecord(travel_time)?.travel_time_update_counter ?? 0) >= MAX_CHANGES;

type ReportForm = {
  booking: Booking;
  isSessionTime?: boolean;
  isTravelTime?: boolean;
  /**
   * The session time to send if the user doesn't change it, "HH:mm:ss". The form shows no seconds.
   */
  suggestedTime: string;
  initial: ReportValues;
  entered: ReportValues;
  /**
   * The last report that was sent from this form. The server may have saved it although the
   * response was lost: a retry sends the same parts, even if the user has changed them back.
   */
  sent: Partial<CombinedReport>;
  userId: Id;
  /** Missing if there is no extra pay for travel at inconvenient hours. */
  inconvenienceFee?: SalaryItem;
};

export function reportToSend(form: ReportForm): Omit<CombinedReport, 'booking'> {
  const journey = form.isTravelTime ? changedJourney(form) : {};
  // An interpreter can correct the session only once: leave it out if only the journey has changed.
  const isJourneyEnough = !!journey.travelTime && isSessionReported(form);
  if (!form.isSessionTime || isJourneyEnough) return journey;
  return { ...journey, sessionTime: sessionReport(form) };
}

const isSessionReported = ({ booking, initial, entered, sent }: ReportForm) =>
  !!booking.translator_reported_session_time &&
  !sent.sessionTime &&
  entered.sessionTime === initial.sessionTime &&
  (entered.breakTime?.value ?? 0) === (initial.breakTime?.value ?? 0);

function sessionReport({ booking, suggestedTime, initial, entered }: ReportForm) {
  const isSameTime = entered.sessionTime === initial.sessionTime;
  return {
    bookingId: booking.id,
    session_time: isSameTime ? suggestedTime : `${entered.sessionTime}:00`,
    break_minutes: entered.breakTime?.value ?? null,
    comment: entered.comment ?? '',
  };
}

/** Returns an empty record if the journey is unchanged, or can't be changed any more. */
function changedJourney(form: ReportForm): Partial<TravelReport> {
  const { booking, isSessionTime, initial, entered, sent } = form;
  if (isTravelLocked(booking)) return {};

  const report = reportOfJourney(entered, form);
  const isFirst = !firstRecord(booking.travel_time);
  // If no journey was reported yet, send it even with unchanged values. But if the form also asks
  // for the session time, only send a journey that the interpreter has changed.
  const isRequired = !!sent.travelTime || (isFirst && !isSessionTime);
  // Session and journey share one comment field. If the session time is sent, it includes the
  // comment: a new comment alone doesn't change the journey.
  const isCommentOnSession = isSessionTime && (isFirst || !isSessionReported(form));
  const unchanged = isCommentOnSession ? { ...initial, comment: entered.comment } : initial;
  if (!isRequired && equal(report, reportOfJourney(unchanged, form))) return {};
  return { ...report, travelTime: { ...report.travelTime, created_via: clientName } };
}

function reportOfJourney(values: ReportValues, { booking, userId, inconvenienceFee }: ReportForm) {
  const saved = firstRecord(booking.travel_time);
  const journey = {
    ...values,
    comment: values.comment ?? saved?.comment ?? '',
    distance: values.mode === TravelMode.car ? values.distance : '0',
  };
  return journeyReport(journey, { booking, userId, saved, inconvenienceFee });
}

import type { BookingIssueComment } from '@/store/user/records';
import { deadlineText } from './deadline';

/**
 * Reads the first assigned user: the deadline and the allowed actions are the same for all of them.
 */
export const firstAssignment = ({ assigned_users }: BookingIssueComment) =>
  assigned_users?.[0]?.pivot;
export const deadlineOf = (issue: BookingIssueComment) =>
  deadlineText(firstAssignment(issue)?.deadline_date, 'D MMM YYYY', '[at] HH.mm');

export const bookingOf = ({ booking_issue }: BookingIssueComment) => booking_issue?.booking_id;

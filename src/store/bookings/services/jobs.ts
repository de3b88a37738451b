import { AppStore } from '@/core/appStore';
import { authHeaders, origin } from '@/core/http/backend';
import { ApiEndpoints, type Id, pathSegment } from '@/core/http/endpoints';
import { ensureDocument, safeName, saveDownload } from '@/core/http/files';
import { HttpClient } from '@/core/http/httpClient';
import { authorised, locale, parsed, retryWrite, settled } from '../../kit';
import type {
  Acceptance,
  Cancellation,
  ConveyEnd,
  ExpenseAttachmentRemoval,
  ExpenseAttachments,
  ExpenseChange,
  ExpenseForm,
  ExpenseReport,
  InconvenienceFee,
  LateArrival,
  SessionTimeReport,
  TravelTimeReport,
} from '../forms';
import type { Booking } from '../records';
import { bodyOf, dataOf, pathOf, type WithId } from './requests';
import { forgetUploadsIfRejected, uploadOnce } from './uploads';

const formOf = (fields: [name: string, value: string][]) =>
  fields.map((field) => field.map(encodeURIComponent).join('=')).join('&');

/** What people make of a booking: taken, wanted, refused, given up. */
export const decisions = {
  accept: parsed((acceptance: Acceptance): Promise<{ booking?: Booking }> => {
    const { id, withdraw_other_bookings, is_flexible_booking, time_slot, translator_id } =
      acceptance;
    return dataOf(
      authorised.post(`${pathOf(id)}/accept?locale=${locale()}`, {
        created_via: origin,
        accepted_via: origin,
        ...(withdraw_other_bookings && { withdraw_other_bookings }),
        ...(is_flexible_booking && { time_slot, translator_id }),
      }),
    );
  }),

  reserve: parsed(({ id }: WithId) =>
    dataOf(authorised.post(`${pathOf(id)}/reserve?locale=${locale()}`)),
  ),
  unreserve: parsed(({ id }: WithId) =>
    dataOf(authorised.delete(`${pathOf(id)}/unreserve?locale=${locale()}`)),
  ),

  reject: parsed(({ id }: WithId) => bodyOf(authorised.post(`${pathOf(id)}/reject`))),
  rejectPlannedBooking: parsed(({ id }: WithId) =>
    bodyOf(authorised.post(`${pathOf(id)}/reject-planning`)),
  ),

  /** An interpreter gives an accepted booking up. */
  widthraw: parsed(({ id }: WithId) =>
    dataOf(authorised.post(`${pathOf(id)}/withdraw?locale=${locale()}`, { created_via: origin })),
  ),

  /** The one request that is no JSON: the back-end takes a form here. */
  cancel: parsed(async ({ id, emails = [] }: Pick<Cancellation, 'id' | 'emails'>) => {
    const form = formOf([
      ['created_via', 'qm-desktop'],
      ['cancellation', 'false'],
      ...emails.map((email, index): [string, string] => [`emails[${index}]`, email]),
    ]);
    const headers = {
      ...(await authHeaders()),
      'Content-Type': 'application/x-www-form-urlencoded',
    };
    return dataOf(HttpClient.post(`${pathOf(id)}/cancel`, form, { headers }));
  }),

  /** Leaves the booking to the partner's interpreters. */
  lockBookingToLanguageLine: settled(({ id }: WithId) =>
    dataOf(retryWrite(() => authorised.post(`${pathOf(id)}/lock-to-language-partner`))),
  ),
  /** The partner's interpreter has taken the call. */
  assignToLanguageLine: settled(
    async ({ id }: WithId): Promise<Booking> =>
      (await dataOf(retryWrite(() => authorised.post(`${pathOf(id)}/assign-to-language-partner`))))
        .booking,
  ),
};

const { booking: bookingPath, travelCalculation } = ApiEndpoints;

type OfExpense = Pick<ExpenseAttachments, 'booking' | 'expense'>;

const expensePath = ({ booking, expense }: OfExpense) =>
  `${ApiEndpoints.expenses(booking.id)}/${pathSegment(expense.id)}`;

/** An expense without its receipts would never be paid: it is sent once they are uploaded. */
const withReceipts = async <Answer>(
  { attachments = [], ...param }: ExpenseForm,
  send: (expense: object) => Promise<Answer>,
) => {
  const uploads = await Promise.all(attachments.map(uploadOnce));
  const attachments_keys = uploads.map(({ key }) => key);
  return forgetUploadsIfRejected(attachments, () => send({ ...param, attachments_keys }));
};

/** Carrying a booking out, and what is reported of it. */
export const reporting = {
  startConvey: parsed(({ id }: WithId) => dataOf(authorised.post(`${pathOf(id)}/job-started`))),
  endConvey: parsed(({ id, type, job_done, comment }: ConveyEnd) =>
    dataOf(authorised.post(`${pathOf(id)}/job-done`, { type, job_done, comment })),
  ),

  updateSessionTime: parsed(async (report: SessionTimeReport): Promise<Booking> => {
    const { bookingId, session_time, break_minutes, comment } = report;
    const { isCustomer } = AppStore.getState().user;
    const answer = await dataOf(
      authorised.post(`${pathOf(bookingId)}/end?locale=${locale()}`, {
        session_time,
        break_minutes,
        created_via: origin,
        [isCustomer ? 'session_comment' : 'session_comment_translator']: comment,
      }),
    );
    return answer.booking;
  }),
  acceptSessionTime: parsed(({ id }: WithId) =>
    bodyOf(authorised.post(`${pathOf(id)}/confirm-session-time`)),
  ),

  /** The customer did not need the interpreter. */
  customerEscaped: parsed(({ id }: WithId) =>
    dataOf(authorised.post(`${pathOf(id)}/invalidate?locale=${locale()}`)),
  ),
  /** The interpreter did not come, or did not answer. */
  translatorEscaped: parsed(({ id }: WithId) =>
    bodyOf(authorised.post(`${pathOf(id)}/no-show?locale=${locale()}`)),
  ),
  reportLate: parsed(({ id, mins, translatorId }: LateArrival) =>
    bodyOf(
      authorised.post(`${bookingPath}/${pathSegment(id)}/translator/late`, {
        is_late: true,
        delay_time: mins,
        translator_id: translatorId,
      }),
    ),
  ),

  sendTravelTime: parsed((report: TravelTimeReport) =>
    bodyOf(authorised.post(travelCalculation, report)),
  ),
  editTravelTime: parsed((report: TravelTimeReport & { id: Id }) =>
    bodyOf(authorised.put(`${travelCalculation}/${pathSegment(report.id)}`, report)),
  ),
  saveInconvenienceTime: parsed((fee: InconvenienceFee) =>
    bodyOf(authorised.post(ApiEndpoints.prefillSalaryItems(fee.bookingId), fee)),
  ),

  addExpense: parsed(({ booking, param }: ExpenseReport) =>
    withReceipts(param, (expense) =>
      bodyOf(authorised.post(`${ApiEndpoints.expenses(booking.id)}?locale=${locale()}`, expense)),
    ),
  ),
  editExpense: parsed(({ param, ...change }: ExpenseChange) =>
    withReceipts(param, (expense) => bodyOf(authorised.put(expensePath(change), expense))),
  ),
  addExpenseAttachment: parsed(({ attachments, ...change }: ExpenseAttachments) =>
    bodyOf(authorised.post(`${expensePath(change)}/attachments`, { attachments })),
  ),
  deleteExpenseAttachment: parsed(
    ({ attachmentId, ...change }: Omit<ExpenseAttachmentRemoval, 'onFinished'>) =>
      bodyOf(authorised.delete(`${expensePath(change)}/attachments/${pathSegment(attachmentId)}`)),
  ),

  /** Gives the path of the invoice on the device. */
  costing: parsed(async ({ id }: WithId): Promise<string> => {
    const answer = await HttpClient.download(
      `${ApiEndpoints.invoicePDF(id)}?path=invoice_${pathSegment(id)}.pdf`,
      await authHeaders(),
    );
    const { bytes } = ensureDocument(answer);
    return saveDownload(`invoice ${safeName(String(id))}.pdf`, bytes);
  }),
};

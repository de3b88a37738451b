import { AppStore } from '@/core/appStore';
import { authHeaders, clientName } from '@/core/http/api';
import { ApiEndpoints, type Id, pathSegment } from '@/core/http/endpoints';
import { safeName } from '@/core/http/fileNames';
import { ensureDocument } from '@/core/http/fileResponses';
import { saveDownload } from '@/core/http/fileTransfer';
import { HttpClient } from '@/core/http/httpClient';
import { authorised, locale, parsed } from '../../kit';
import type {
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
import { dataOf, bookingPath, type WithId } from './requests';
import { forgetUploadsIfRejected, uploadOnce } from './uploads';

const { travelCalculation } = ApiEndpoints;

type OfExpense = Pick<ExpenseAttachments, 'booking' | 'expense'>;

const expensePath = ({ booking, expense }: OfExpense) =>
  `${ApiEndpoints.expenses(booking.id)}/${pathSegment(expense.id)}`;

/**
 * Uploads the receipts before the expense is sent: an expense without its receipts would never be
 * paid.
 */
const withReceipts = async <Result>(
  { attachments = [], ...param }: ExpenseForm,
  send: (expense: object) => Promise<Result>,
) => {
  const uploads = await Promise.all(attachments.map(uploadOnce));
  const attachments_keys = uploads.map(({ key }) => key);
  return forgetUploadsIfRejected(attachments, () => send({ ...param, attachments_keys }));
};

export const reporting = {
  startConvey: parsed(({ id }: WithId) =>
    dataOf(authorised.post(`${bookingPath(id)}/job-started`)),
  ),
  endConvey: parsed(({ id, type, job_done, comment }: ConveyEnd) =>
    dataOf(authorised.post(`${bookingPath(id)}/job-done`, { type, job_done, comment })),
  ),

  updateSessionTime: parsed(async (report: SessionTimeReport): Promise<Booking> => {
    const { bookingId, session_time, break_minutes, comment } = report;
    const { isCustomer } = AppStore.getState().user;
    const response = await dataOf(
      authorised.post(`${bookingPath(bookingId)}/end?locale=${locale()}`, {
        session_time,
        break_minutes,
        created_via: clientName,
        // An empty comment would delete the one from the end of the session.
        ...(comment && {
          [isCustomer ? 'session_comment' : 'session_comment_translator']: comment,
        }),
      }),
    );
    return response.booking;
  }),
  acceptSessionTime: parsed(({ id }: WithId) =>
    authorised.post(`${bookingPath(id)}/confirm-session-time`),
  ),

  /** Reports that the customer didn't show up, or didn't need the interpreter. */
  customerEscaped: parsed(({ id }: WithId) =>
    dataOf(authorised.post(`${bookingPath(id)}/invalidate?locale=${locale()}`)),
  ),
  /** Reports that the interpreter didn't come, or didn't answer the call. */
  translatorEscaped: parsed(({ id }: WithId) =>
    authorised.post(`${bookingPath(id)}/no-show?locale=${locale()}`),
  ),
  reportLate: parsed(({ id, mins, translatorId }: LateArrival) =>
    authorised.post(`${ApiEndpoints.booking}/${pathSegment(id)}/translator/late`, {
      is_late: true,
      delay_time: mins,
      translator_id: translatorId,
    }),
  ),

  sendTravelTime: parsed((report: TravelTimeReport) => authorised.post(travelCalculation, report)),
  editTravelTime: parsed((report: TravelTimeReport & { id: Id }) =>
    authorised.put(`${travelCalculation}/${pathSegment(report.id)}`, report),
  ),
  saveInconvenienceTime: parsed((fee: InconvenienceFee) =>
    authorised.post(ApiEndpoints.prefillSalaryItems(fee.bookingId), fee),
  ),

  addExpense: parsed(({ booking, param }: ExpenseReport) =>
    withReceipts(param, (expense) =>
      authorised.post(`${ApiEndpoints.expenses(booking.id)}?locale=${locale()}`, expense),
    ),
  ),
  editExpense: parsed(({ param, ...change }: ExpenseChange) =>
    withReceipts(param, (expense) => authorised.put(expensePath(change), expense)),
  ),
  addExpenseAttachment: parsed(({ attachments, ...change }: ExpenseAttachments) =>
    authorised.post(`${expensePath(change)}/attachments`, { attachments }),
  ),
  deleteExpenseAttachment: parsed(
    ({ attachmentId, ...change }: Omit<ExpenseAttachmentRemoval, 'onFinished'>) =>
      authorised.delete(`${expensePath(change)}/attachments/${pathSegment(attachmentId)}`),
  ),

  costing: parsed(async ({ id }: WithId): Promise<string> => {
    const response = await HttpClient.download(
      `${ApiEndpoints.invoicePDF(id)}?path=invoice_${pathSegment(id)}.pdf`,
      await authHeaders(),
    );
    const { bytes } = ensureDocument(response);
    return saveDownload(`invoice ${safeName(String(id))}.pdf`, bytes);
  }),
};

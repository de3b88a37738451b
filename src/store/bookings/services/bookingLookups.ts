import { Config } from '@/core/config';
import { ApiEndpoints, type Id } from '@/core/http/endpoints';
import { HttpClient } from '@/core/http/httpClient';
import { documentCacheFolder, writeFile } from '@/platform/files';
import { authorised, requireRecord, parsed, settled } from '../../kit';
import type {
  Booking,
  ConfirmationFill,
  Expense,
  ExpenseType,
  InvoiceSetting,
  LateCancellationRules,
  SalaryItem,
  SalarySetting,
  SipRecord,
  StoredFile,
} from '../records';
import { normalizeBooking } from '../normalizeBooking';
import { dataOf, bookingPath, type WithId } from './requests';

const appendedFields = () =>
  Config.TWENTY_FOUR_HOUR_SETTING === 'true'
    ? 'acceptable_booking_dates,24_hour_email_setting'
    : 'acceptable_booking_dates';

const includedRecords = () =>
  [
    Config.MULTIPLE_BOOKINGS === 'true' ? 'booking_group' : '',
    'countries',
    'travel_time',
    'feedback',
    'alternativeLanguages',
    'customer',
    'assigned_translator',
    'specific_translators',
    'video_booking',
    'convey.files',
    'text_translation.files',
    'messages.files',
    'issues.type',
    'translator_trainings',
    'notificationTypes',
    'translator_levels',
    'planned_translator.translator.translator_data',
    'language_pair_levels',
  ].join(',');

type Sum = { sum?: number | string | null };

export const bookingLookups = {
  getBookingById: parsed(async (id: Id): Promise<Booking> => {
    const query = `&append=${appendedFields()}&include=${includedRecords()}`;
    const { booking } = await dataOf(authorised.get(`${bookingPath(id)}?${query}`));
    return normalizeBooking(requireRecord(booking));
  }),

  lastSession: parsed((): Promise<{ booking?: Booking }> =>
    dataOf(
      authorised.get(`${ApiEndpoints.bookings}/last-session?include=customer,assigned_translator`),
    ),
  ),

  bookingConflictWith: (id: Id): Promise<{ conflicted_bookings?: Booking[] } | null> =>
    dataOf(authorised.get(`${bookingPath(id)}/conflicts`)),

  /** The duration of the running session, "HH:mm:ss". */
  sessionTime: parsed(({ id }: WithId): Promise<{ data: string | null }> =>
    authorised.get(`${bookingPath(id)}/current-session-time`),
  ),

  getInvoiceLcr: (id: Id): Promise<LateCancellationRules> =>
    dataOf(authorised.get(ApiEndpoints.financialBookingInvoiceLcr(id))),

  getBookingConfirmationFills: (): Promise<{ 'confirmation-fills': ConfirmationFill[] } | null> =>
    dataOf(authorised.get(ApiEndpoints.getConfirmationFills)),

  /** The account and extension for calling the interpreters of the partner LanguageLine. */
  generateSipRecord: settled(({ id }: WithId): Promise<SipRecord> =>
    dataOf(authorised.get(`${bookingPath(id)}/sip-record`)),
  ),

  bookingIssueFiles: parsed(({ id }: WithId): Promise<StoredFile[]> =>
    dataOf(authorised.get(`${bookingPath(id)}/issue-files`)),
  ),

  downloadIssueFile: parsed(async (storagePath: string): Promise<string> => {
    const { bytes } = await HttpClient.downloadFromS3(storagePath);
    const path = `${documentCacheFolder}/issue.pdf`;
    await writeFile(path, bytes);
    return path;
  }),

  expenseTypes: parsed(
    async (): Promise<ExpenseType[]> =>
      (await dataOf(authorised.get(ApiEndpoints.expenseTypes))).expense_types,
  ),

  expenses: parsed((id: Id): Promise<{ data: { expenses: Expense[] } }> =>
    authorised.get(`${ApiEndpoints.expenses(id)}?all=true&include=attachments`),
  ),

  /** The price that the customer pays for the booking. */
  invoicePreview: parsed((id: Id): Promise<Sum> =>
    dataOf(authorised.get(`${ApiEndpoints.invoicePreview(id)}?sum=1`)),
  ),
  /** What the interpreter earns with the booking. */
  salaryPreview: parsed((id: Id): Promise<Sum> =>
    dataOf(authorised.get(`${ApiEndpoints.salaryPreview(id)}?sum=1`)),
  ),
  salaryItems: parsed(
    async (id: Id): Promise<SalaryItem[]> =>
      (await dataOf(authorised.get(ApiEndpoints.salaryPreview(id)))).salaries_items,
  ),

  expenseSettings: parsed((id: Id): Promise<{ invoices_setting?: InvoiceSetting | null }> =>
    dataOf(authorised.get(`${ApiEndpoints.invoiceSettings(id)}?include=expense_setting`)),
  ),
  salarySettings: parsed((id: Id): Promise<{ salaries_setting?: SalarySetting | null }> =>
    dataOf(authorised.get(`${ApiEndpoints.salarySettings(id)}?include=travel_setting`)),
  ),
};

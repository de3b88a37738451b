import { hasFields } from '@/core/hasFields';
import { clientName } from '@/core/http/api';
import { ApiEndpoints, type Id, pathSegment } from '@/core/http/endpoints';
import { parsedError, userError } from '@/core/http/serviceError';
import { get } from '@/i18n';
import { authorised, requireData, locale, parsed, retryWrite } from '../../kit';
import type {
  BookingAttempt,
  BookingOrder,
  ChangedOrder,
  ChangeValidation,
  ConveyOrder,
  DocumentRemoval,
  OrderValidation,
  PricePreview,
  PriceQuestion,
  SentOrder,
  TranslationSubmission,
} from '../forms';
import type { Booking } from '../records';
import { dataOf, bookingPath } from './requests';

const { bookings, recurringBookings, multipleBookings, bookingAttempt } = ApiEndpoints;

type Draft = { data: BookingOrder | ConveyOrder };

const [NON_CERTIFIED, CERTIFIED] = [1, 2];

const levelIds = (levels: string[]) => [
  ...(levels.includes('certified') ? [CERTIFIED] : []),
  ...(levels.includes('non-certified') ? [NON_CERTIFIED] : []),
];

const fetchPrice = async ({ language, ...fields }: PriceQuestion): Promise<PricePreview> => {
  const { text_translation_invoice_preview: cost_estimation } = await dataOf(
    authorised.post(ApiEndpoints.getTextBookingInvoicePreview, {
      ...fields,
      created_via: clientName,
      type: 'text_json',
      translator_level_ids: levelIds(fields.language_pair_levels ?? []),
    }),
  );
  if (!hasFields(cost_estimation)) throw userError(get('SOMETHING_WENT_WRONG'));
  return { ...language, cost_estimation };
};

export const orders = {
  validate: parsed(({ data }: Draft): Promise<OrderValidation> =>
    authorised.post(`${bookings}/validate?locale=${locale()}`, data),
  ),
  async validateRecurringBooking({ data }: Draft): Promise<OrderValidation> {
    const response = await authorised.post(`${recurringBookings}validate`, data);
    const { recurring_dates: dates } = response;
    // Reject a series without dates: the server would accept it, but create no bookings.
    if (dates && !hasFields(dates)) throw userError(get('SERIES_WITHOUT_BOOKINGS'));
    return response;
  },
  validateEditBooking: parsed((change: ChangedOrder): Promise<ChangeValidation> =>
    authorised.put(`${bookingPath(change.id)}/validate-update`, change),
  ),

  createBooking: (order: SentOrder): Promise<{ booking: Booking }> =>
    dataOf(authorised.post(bookings, order)),

  createMultipleBooking: (order: {
    bookings: SentOrder[];
    same_translator?: boolean;
  }): Promise<{ bookings: Booking[] }> =>
    dataOf(authorised.post(multipleBookings, { ...order, created_via: clientName })),

  createRecurringBooking: async (order: SentOrder): Promise<unknown> =>
    requireData(await authorised.post(recurringBookings, { ...order, created_via: clientName })),

  async getTextBookingInvoicePreview(questions: PriceQuestion[]): Promise<PricePreview[]> {
    try {
      return await Promise.all(questions.map(fetchPrice));
    } catch (failure) {
      throw userError(parsedError(failure).message);
    }
  },

  storeBookingAttempt: parsed((attempt: BookingAttempt) =>
    authorised.post(bookingAttempt, { ...attempt, created_via: clientName }),
  ),

  updateBooking: parsed(({ id, ...change }: ChangedOrder) =>
    dataOf(authorised.put(bookingPath(id), change)),
  ),

  editPhysicalVideo: parsed((booking: { id: Id }) =>
    retryWrite(() => authorised.post(`${bookingPath(booking.id)}/update-video`, booking)),
  ),
};

const translationPath = (translationId: Id) =>
  `${ApiEndpoints.textTranslations}/${pathSegment(translationId)}`;

export const textTranslations = {
  acceptPrice: parsed((translationId: Id) =>
    authorised.post(`${translationPath(translationId)}/accept-price`, { created_via: clientName }),
  ),
  rejectPrice: parsed((translationId: Id) =>
    authorised.post(`${translationPath(translationId)}/reject-price`, {
      cancelled_via: clientName,
    }),
  ),

  submitFiles: parsed((submission: TranslationSubmission) =>
    authorised.post(`${translationPath(submission.id)}/translated-file`, submission),
  ),
  /** Asks the interpreter to submit the translated files again. */
  resubmitFileRequest: (id: Id) =>
    dataOf(
      authorised.post(ApiEndpoints.requestResubmitFiles(id), {
        created_via: clientName,
        can_resubmit_file: 1,
        id,
      }),
    ),

  deleteAttachment: parsed(({ booking_id: translationId, file_id }: DocumentRemoval) =>
    authorised.delete(`${translationPath(translationId)}/delete-file/${pathSegment(file_id)}`),
  ),
  deleteMessageAttachment: parsed(({ messageId, fileId }: { messageId: Id; fileId: Id }) =>
    authorised.post(
      `${ApiEndpoints.bookingMessages}/${pathSegment(messageId)}/delete-file/${pathSegment(fileId)}`,
    ),
  ),
};

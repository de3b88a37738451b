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
  OrderValidation,
  PricePreview,
  PriceQuestion,
  SentOrder,
  TranslationSubmission,
} from '../forms';
import type { Booking } from '../records';
import { dataOf, pathOf } from './requests';

const { bookings, recurringBookings, multipleBookings, bookingAttempt } = ApiEndpoints;

type Draft = { data: BookingOrder | ConveyOrder };

const levelIds = ({ language_pair_levels: levels = [] }: PriceQuestion) => [
  ...(levels.includes('certified') ? [2] : []),
  ...(levels.includes('non-certified') ? [1] : []),
];

const previewOf = async (question: PriceQuestion): Promise<PricePreview> => {
  const { language, ...fields } = question;
  const { text_translation_invoice_preview: cost_estimation } = await dataOf(
    authorised.post(ApiEndpoints.getTextBookingInvoicePreview, {
      ...fields,
      created_via: clientName,
      type: 'text_json',
      translator_level_ids: levelIds(question),
    }),
  );
  if (!hasFields(cost_estimation)) throw userError(get('SOMETHING_WENT_WRONG'));
  return { ...language, cost_estimation };
};

/** Placing and changing orders. */
export const orders = {
  validate: parsed(({ data }: Draft): Promise<OrderValidation> =>
    authorised.post(`${bookings}/validate?locale=${locale()}`, data),
  ),
  async validateRecurringBooking({ data }: Draft): Promise<OrderValidation> {
    const response = await authorised.post(`${recurringBookings}validate`, data);
    const { recurring_dates: dates } = response;
    // The server would accept a series without dates, but create no bookings.
    if (dates && !hasFields(dates)) throw userError(get('SERIES_WITHOUT_BOOKINGS'));
    return response;
  },
  validateEditBooking: parsed((change: ChangedOrder): Promise<ChangeValidation> =>
    authorised.put(`${pathOf(change.id)}/validate-update`, change),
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

  /** The price of a translation into each language. */
  async getTextBookingInvoicePreview(questions: PriceQuestion[]): Promise<PricePreview[]> {
    try {
      return await Promise.all(questions.map(previewOf));
    } catch (failure) {
      throw userError(parsedError(failure).message);
    }
  },

  storeBookingAttempt: parsed((attempt: BookingAttempt) =>
    authorised.post(bookingAttempt, { ...attempt, created_via: clientName }),
  ),

  updateBooking: parsed(({ id, ...change }: ChangedOrder) =>
    dataOf(authorised.put(pathOf(id), change)),
  ),

  editPhysicalVideo: parsed((booking: { id: Id }) =>
    retryWrite(() => authorised.post(`${pathOf(booking.id)}/update-video`, booking)),
  ),
};

/**
 * The path of requests about a text translation. `id` is the translation's own id, not that of its
 * booking.
 */
const translationPath = (id: Id) => `${ApiEndpoints.textTranslations}/${pathSegment(id)}`;

export const textTranslations = {
  acceptPrice: parsed((id: Id) =>
    authorised.post(`${translationPath(id)}/accept-price`, { created_via: clientName }),
  ),
  rejectPrice: parsed((id: Id) =>
    authorised.post(`${translationPath(id)}/reject-price`, { cancelled_via: clientName }),
  ),

  /** Submits the translated files. */
  submitFiles: parsed((submission: TranslationSubmission) =>
    authorised.post(`${translationPath(submission.id)}/translated-file`, submission),
  ),
  /** Asks the interpreter to submit the files again. */
  resubmitFileRequest: (id: Id) =>
    dataOf(
      authorised.post(ApiEndpoints.requestResubmitFiles(id), {
        created_via: clientName,
        can_resubmit_file: 1,
        id,
      }),
    ),

  /**
   * Deletes a document of a translation. `booking_id` is the id of the translation, not of the
   * booking.
   */
  deleteAttachment: parsed(({ booking_id, file_id }: { booking_id: Id; file_id: Id }) =>
    authorised.delete(`${translationPath(booking_id)}/delete-file/${pathSegment(file_id)}`),
  ),
  deleteMessageAttachment: parsed(({ messageId, fileId }: { messageId: Id; fileId: Id }) =>
    authorised.post(
      `${ApiEndpoints.bookingMessages}/${pathSegment(messageId)}/delete-file/${pathSegment(fileId)}`,
    ),
  ),
};

import { hasFields } from '@/core/hasFields';
import { origin } from '@/core/http/backend';
import { ApiEndpoints, type Id, pathSegment } from '@/core/http/endpoints';
import { extensionOf, FileTransferService } from '@/core/http/files';
import type { LocalFile } from '@/core/http/httpClient';
import { parsedError, userError } from '@/core/http/serviceError';
import { get } from '@/i18n';
import { authorised, requireData, locale, parsed, retryWrite } from '../../kit';
import type {
  Attachment,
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
  WithoutFiles,
} from '../forms';
import type { Booking, StoredFile } from '../records';
import { dataOf, pathOf } from './requests';

const { bookings, recurringBookings, multipleBookings, bookingAttempt } = ApiEndpoints;

type Draft = { data: BookingOrder | ConveyOrder };

const createBooking = (order: SentOrder): Promise<{ booking: Booking }> =>
  dataOf(authorised.post(bookings, order));

const levelIds = ({ language_pair_levels: levels = [] }: PriceQuestion) => [
  ...(levels.includes('certified') ? [2] : []),
  ...(levels.includes('non-certified') ? [1] : []),
];

const previewOf = async (question: PriceQuestion): Promise<PricePreview> => {
  const { language, ...fields } = question;
  const { text_translation_invoice_preview: cost_estimation } = await dataOf(
    authorised.post(ApiEndpoints.getTextBookingInvoicePreview, {
      ...fields,
      created_via: origin,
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

  createBooking: createBooking,

  createMultipleBooking: (order: {
    bookings: SentOrder[];
    same_translator?: boolean;
  }): Promise<{ bookings: Booking[] }> =>
    dataOf(authorised.post(multipleBookings, { ...order, created_via: origin })),

  createRecurringBooking: async (order: SentOrder): Promise<unknown> =>
    requireData(await authorised.post(recurringBookings, { ...order, created_via: origin })),

  /** The price of a translation into each language. */
  async getTextBookingInvoicePreview(questions: PriceQuestion[]): Promise<PricePreview[]> {
    try {
      return await Promise.all(questions.map(previewOf));
    } catch (failure) {
      throw userError(parsedError(failure).message);
    }
  },

  storeBookingAttempt: parsed((attempt: BookingAttempt) =>
    authorised.post(bookingAttempt, { ...attempt, created_via: origin }),
  ),

  updateBooking: parsed(({ id, ...change }: ChangedOrder) =>
    dataOf(authorised.put(pathOf(id), change)),
  ),

  editPhysicalVideo: parsed((booking: { id: Id }) =>
    retryWrite(() => authorised.post(`${pathOf(booking.id)}/update-video`, booking)),
  ),
};

/** A translation's id differs from that of its booking. */
const translationPath = (id: Id) => `${ApiEndpoints.textTranslations}/${pathSegment(id)}`;

export const textTranslations = {
  acceptPrice: parsed((id: Id) =>
    authorised.post(`${translationPath(id)}/accept-price`, { created_via: origin }),
  ),
  rejectPrice: parsed((id: Id) =>
    authorised.post(`${translationPath(id)}/reject-price`, { cancelled_via: origin }),
  ),

  /** Submits the translated files. */
  submitFiles: parsed((submission: TranslationSubmission) =>
    authorised.post(`${translationPath(submission.id)}/translated-file`, submission),
  ),
  /** Asks the interpreter to submit the files again. */
  resubmitFileRequest: (id: Id) =>
    dataOf(
      authorised.post(ApiEndpoints.requestResubmitFiles(id), {
        created_via: origin,
        can_resubmit_file: 1,
        id,
      }),
    ),

  /** `booking_id` is the id of the translation, not of the booking. */
  deleteAttachment: parsed(({ booking_id, file_id }: { booking_id: Id; file_id: Id }) =>
    authorised.delete(`${translationPath(booking_id)}/delete-file/${pathSegment(file_id)}`),
  ),
  deleteMessageAttachment: parsed(({ messageId, fileId }: { messageId: Id; fileId: Id }) =>
    authorised.post(
      `${ApiEndpoints.bookingMessages}/${pathSegment(messageId)}/delete-file/${pathSegment(fileId)}`,
    ),
  ),
};

type Attached = LocalFile | Attachment | StoredFile;

/** Documents with a `uuid` were already uploaded when the user picked them. */
const isLocal = (file: Attached): file is LocalFile =>
  'uri' in file && !!file.uri && !('uuid' in file);

const fileName = ({ name }: LocalFile) => name || 'attachment';

/**
 * Uploads local files, and returns the records to send. Files that are already stored are returned
 * unchanged.
 */
export const uploadFiles = async (
  files?: readonly Attached[],
  nameOf = fileName,
  upload = FileTransferService.upload,
) =>
  files &&
  Promise.all(
    files.map(async (attached) => {
      if (!isLocal(attached)) return attached;
      const { rawFile, file } = await upload(attached);
      const name = nameOf(rawFile);
      return { ...file, extension: extensionOf(rawFile), file_name: name, name };
    }),
  );

/** For an immediate booking: if an upload fails, the order is placed without files. */
export const uploadMessageFiles = async ({
  message_files,
}: Pick<BookingOrder, 'message_files'>) => {
  if (!message_files?.length) return undefined;
  try {
    return await uploadFiles(message_files);
  } catch {
    return undefined;
  }
};

/**
 * The server's reason for rejecting an order. Translates the one that the server only sends in
 * English.
 */
export const refusalText = (failure: unknown): string => {
  const { message } = parsedError(failure);
  return message.toLowerCase() === 'the booking time in the past.'
    ? get('CANT_CREATE_BOOKING_IN_PAST')
    : message;
};

/** The reasons for a rejected order: a line for each wrong field, or a general one. */
export const errorText = (failure: any): string => {
  const data = failure?.response?.data?.data;
  if (typeof data !== 'object' || data === null || Array.isArray(data)) return refusalText(failure);
  // `reasons` comes with `reason_keys`, which aren't texts.
  const lines = 'reasons' in data ? [data.reasons].flat() : Object.values(data);
  return lines.filter(Boolean).map(String).join('\n') || refusalText(failure);
};

/** Whether two orders are for the same customer, language and time. Other fields may differ. */
export const isSameOrder = (one: WithoutFiles, other: WithoutFiles | null) =>
  !!other &&
  (['customer_id', 'from_language_id', 'date', 'time', 'duration'] as const).every(
    (field) => one[field] === other[field],
  );

import { ApiEndpoints, type Id } from '@/core/http/endpoints';
import { origin } from '@/core/http/origin';
import { parsedError, refusal } from '@/core/http/serviceError';
import { authorised, locale, parsed } from '../../kit';
import { errorText } from '../errorText';
import type {
  BookingAttempt,
  BookingChange,
  BookingOrder,
  ChangeValidation,
  ConveyOrder,
  OrderValidation,
  PricePreview,
  PriceQuestion,
  SentOrder,
} from '../forms';
import type { Booking } from '../records';
import { bodyOf, dataOf, orAnswer, pathOf } from './requests';

const { bookings, recurringBookings, multipleBookings, bookingAttempt } = ApiEndpoints;

type Draft = { data: BookingOrder | ConveyOrder };

/** Some languages of an order were taken and others weren't: ordering anew would double the former. */
export class PartlyCreated extends Error {
  constructor(
    /** The first one. */
    readonly failure: unknown,
    readonly created: Booking[],
  ) {
    super(errorText(failure));
  }
}

const create = (order: SentOrder): Promise<{ booking: Booking }> =>
  orAnswer(dataOf(authorised.post(bookings, order)));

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
  return { cost_estimation, ...language };
};

/** New bookings, and changes of what was ordered. */
export const orders = {
  validate: parsed(({ data }: Draft): Promise<OrderValidation> =>
    bodyOf(authorised.post(`${bookings}/validate?locale=${locale()}`, data)),
  ),
  validateRecurringBooking: ({ data }: Draft): Promise<OrderValidation> =>
    bodyOf(authorised.post(`${recurringBookings}validate`, data)),
  validateEditBooking: parsed((change: BookingChange): Promise<ChangeValidation> =>
    bodyOf(authorised.put(`${pathOf(change.id)}/validate-update`, change)),
  ),

  /** Fails with what the back-end says, whose `data` has a message for each wrong field. */
  createBooking: create,

  createMultipleBooking: (order: {
    bookings: SentOrder[];
    same_translator?: boolean;
  }): Promise<{ bookings: Booking[] }> =>
    dataOf(authorised.post(multipleBookings, { ...order, created_via: origin })),

  createRecurringBooking: (order: SentOrder): Promise<unknown> =>
    dataOf(authorised.post(recurringBookings, { ...order, created_via: origin })),

  /** One for each language. When only some are created it fails with `PartlyCreated`. */
  async createTextBooking(list: SentOrder[]): Promise<Booking[]> {
    const outcomes = await Promise.allSettled(list.map(create));
    const created = outcomes.flatMap((outcome) =>
      outcome.status === 'fulfilled' ? [outcome.value.booking] : [],
    );
    const failed = outcomes.find((outcome) => outcome.status === 'rejected');
    if (!failed) return created;
    throw created.length ? new PartlyCreated(failed.reason, created) : failed.reason;
  },

  /** What a translation into each language would cost. */
  async getTextBookingInvoicePreview(questions: PriceQuestion[]): Promise<PricePreview[]> {
    try {
      return await Promise.all(questions.map(previewOf));
    } catch (failure) {
      throw refusal(parsedError(failure).message);
    }
  },

  storeBookingAttempt: parsed((attempt: BookingAttempt) =>
    bodyOf(authorised.post(bookingAttempt, { ...attempt, created_via: origin })),
  ),

  updateBooking: parsed(({ id, ...change }: SentOrder & { id: Id }) =>
    dataOf(authorised.put(pathOf(id), change)),
  ),

  editPhysicalVideo: parsed((booking: { id: Id }) =>
    bodyOf(authorised.post(`${pathOf(booking.id)}/update-video`, booking)),
  ),
};

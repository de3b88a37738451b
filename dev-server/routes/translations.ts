import { type RequestContext, type Api, ok } from '../api.ts';
import { type Booking, findStatusCode, Status, type TextTranslation } from '../seed/booking.ts';
import { setStatus, cancelBooking, changeAndReoffer, sendUpdate } from '../bookingLifecycle.ts';
import { minutesFromNow, formatDateTime } from '../clock.ts';
import { HttpError, bookingRejection } from '../errors.ts';
import { findById, getById, remove } from '../lists.ts';
import { notify } from '../notify.ts';
import { toAttachments } from '../order/parse.ts';
import type { Person } from '../seed/people.ts';
import { bookingResponse, canSee } from './bookings.ts';

export type TranslationBooking = Booking & { text_translation: TextTranslation };

function findTranslation({ data, me, params }: RequestContext): TranslationBooking {
  const booking = data.bookings.find((each) => each.text_translation?.id === Number(params.id));
  if (!booking) throw new HttpError(404, `There is no text translation #${params.id}`);
  if (!canSee(data, me, booking)) throw new HttpError(403, 'Not your text translation');
  return booking as TranslationBooking;
}

const PRICE_PER_WORD = 1.9;

function estimatePrice({ total_words, language_pair_levels, ...order }: Record<string, any>) {
  const isCertified = language_pair_levels?.length === 1 && language_pair_levels[0] === 'certified';
  const text_translation_fee = Math.ceil(total_words * PRICE_PER_WORD * (isCertified ? 1.4 : 1));
  const isExpress = order.customer_deadline < formatDateTime(minutesFromNow(3 * 24 * 60));
  const express_surcharge = isExpress ? 50 : 0;
  const express_fee = Math.ceil((text_translation_fee * express_surcharge) / 100);
  const fees = {
    text_translation_fee,
    express_fee,
    verification_fee: Number(order.is_stamped) ? 250 : 0,
    postage_fee: order.deliver_with === 'mail' ? 65 : 0,
    transaction_fee: 0,
    formatting_fee: 0,
  };
  const total_price = Object.values(fees).reduce((sum, fee) => sum + fee, 0);
  return { ...fees, express_surcharge, total_price };
}

type Submission = {
  submission_type: string;
  words_amount: unknown;
  files: Record<string, any>[];
  translated_text?: string;
};

/** Interpreters can submit the first version in these states of `text_translation`. */
const SUBMITTABLE_STATUSES = [1, 2, 9];
const MAXIMUM_NEW_VERSIONS = 6;

/** Submits a translation, from the app's form or from the web page /scribonyx. */
export function submitTranslation(
  api: Api,
  booking: TranslationBooking,
  me: Person | undefined,
  submission: Submission,
) {
  const { text_translation } = booking;
  const isCancelled = findStatusCode(booking.status_id).includes('cancelled');
  const isNewVersion = booking.status_id === Status.completed;
  const canSubmit = isNewVersion
    ? text_translation.translator_resubmit_attempt < MAXIMUM_NEW_VERSIONS
    : !isCancelled && SUBMITTABLE_STATUSES.includes(text_translation.status);
  if (!me || booking.translator_id !== me.id || !canSubmit) throw bookingRejection('wrong_status');

  const { submission_type, translated_text } = submission;
  const words_count = Number(submission.words_amount);
  const files = toAttachments(api.data, submission.files).map((file) => ({
    ...file,
    pivot: { submission_type, words_count },
  }));
  Object.assign(text_translation, {
    files: [...text_translation.files, ...files],
    translated_text,
    words_amount: words_count,
    can_resubmit_file: false,
    status: 5,
    status_code: 'in_review',
  });
  if (isNewVersion) text_translation.translator_resubmit_attempt += 1;
  else setStatus(booking, 'in_review');
  sendUpdate(api, booking, me);
}

export function addTranslationRoutes(api: Api) {
  const path = '/api/v3/core/text-translations/:id';

  api.on(
    'POST',
    '/api/v3/financial/potential-text-booking-invoice-preview',
    {
      body: [
        'from_language_id',
        'to_language_id',
        'total_words',
        'customer_deadline',
        'is_express',
        'is_stamped',
        'language_pair_levels',
        'deliver_with',
        'customer_id',
        'hours_by_translator',
        'created_via',
        'type',
        'translator_level_ids',
      ],
      required: ['from_language_id', 'to_language_id', 'total_words', 'customer_deadline', 'type'],
    },
    ({ body }) => ok({ text_translation_invoice_preview: estimatePrice(body) }),
  );

  /** Finds a translation whose price the customer can accept or reject. */
  const findPriced = (context: RequestContext) => {
    const booking = findTranslation(context);
    const { is_asking_price, cost } = booking.text_translation;
    if (!context.me.customer_data || !is_asking_price || cost === '0.00')
      throw bookingRejection('wrong_status');
    return booking;
  };
  api.on('POST', `${path}/accept-price`, { body: ['created_via'] }, (context) => {
    const booking = findPriced(context);
    const agreed = { is_asking_price: false, status: 2, status_code: 'being_translated' };
    changeAndReoffer(api, booking, () => Object.assign(booking.text_translation, agreed));
    return bookingResponse(context, booking);
  });
  api.on('POST', `${path}/reject-price`, { body: ['cancelled_via'] }, (context) => {
    const booking = findPriced(context);
    booking.text_translation.is_asking_price = false;
    cancelBooking(api, booking, 'cancelled', context.me);
    return bookingResponse(context, booking);
  });

  api.on(
    'POST',
    `${path}/translated-file`,
    {
      body: [
        'id',
        'booking',
        'uploaded_by',
        'submission_type',
        'hours_by_translator',
        'words_amount',
        'files',
        'translated_text',
      ],
      required: ['submission_type', 'words_amount', 'files'],
    },
    (context) => {
      const booking = findTranslation(context);
      submitTranslation(api, booking, context.me, context.body as Submission);
      return bookingResponse(context, booking);
    },
  );
  api.on(
    'POST',
    `${path}/request-resubmit-file`,
    { body: ['created_via', 'can_resubmit_file', 'id'], required: ['can_resubmit_file'] },
    (context) => {
      const booking = findTranslation(context);
      if (booking.status_id !== Status.completed) throw bookingRejection('wrong_status');
      booking.text_translation.can_resubmit_file = true;
      const interpreter = findById(api.data.people, booking.translator_id);
      if (interpreter) {
        notify(api, interpreter, booking, {
          event: 'booking.updated',
          notification: 'text-translation.can.resubmit',
          push: 're-submit-text-translation',
        });
      }
      return bookingResponse(context, booking);
    },
  );

  const removeFile = <File extends { id: number }>(files: File[], id: string) => {
    remove(files, getById(files, Number(id), 'file'));
    return ok({});
  };
  api.on('DELETE', `${path}/delete-file/:file`, {}, (context) =>
    removeFile(findTranslation(context).text_translation.files, context.params.file),
  );
  api.on('POST', '/api/v3/core/booking-messages/:id/delete-file/:file', {}, (context) => {
    const { data, me, params } = context;
    const booking = data.bookings.find((each) => each.messages?.id === Number(params.id));
    if (!booking || !canSee(data, me, booking)) throw new HttpError(404, 'Unknown message');
    return removeFile(booking.messages!.files, params.file);
  });
}

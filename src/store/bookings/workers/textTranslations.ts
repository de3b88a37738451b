/*
 * Does the work on a booking's text translation: answers its price, hands in translated files,
 * counts words and fetches the preview of an invoice. An answer to a price is held against the
 * booking as the user saw it before it is sent, and the details in front are refreshed after it.
 * Files are uploaded first, since the hand-in and the look at what has arrived both go by the
 * uploads. Callbacks in the payload bring results back to whoever dispatched the action.
 */
import { call } from '@redux-saga/core/effects';
import { BookingStatus, TextTranslationStatus } from '@/core/constants';
import type { Id } from '@/core/http/endpoints';
import { FileTransferService } from '@/core/http/files';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import {
  withSpinner,
  closeFormsOf,
  fetchForAccount,
  WRITE_ONLY,
  LATER,
  fetchWithSpinner,
  reconcile,
  put,
  ignoreErrors,
  showSuccess,
  alertErrors,
} from '../../kit';
import type { Attachment, PriceDecision, TranslationSubmission, WordCountRequest } from '../forms';
import { changesOf, changesText } from '../differences';
import type { Booking } from '../records';
import { isCancelled } from '../rules';
import { BookingApi } from '../services';
import { uploadFiles } from '../services/orders';
import { holdsUpload, forgetUploadsIfRejected, uploadOnce } from '../services/uploads';
import { changeStatus, ensureUnchanged } from './changeStatus';
import { isInFront, tryFetchBooking } from './details';
import { withListReload } from './reloadLists';

const { acceptPrice, getTextBookingInvoicePreview, rejectPrice } = BookingApi;
const { resubmitFileRequest, submitFiles } = BookingApi;

/** A colleague may have decided otherwise meanwhile. */
const isAccepted = (booking: Booking) =>
  !isCancelled(booking) && !booking.text_translation?.is_asking_price;

/** A price that was answered asks no more, also where the booking can't be read again. */
const answered = (booking: Booking): Booking => ({
  ...booking,
  text_translation: booking.text_translation && {
    ...booking.text_translation,
    is_asking_price: false,
  },
});

/** The answer to a price, which the details then show. */
const decide = (request: (id: Id) => Promise<unknown>, isDone: (now: Booking) => boolean) =>
  withListReload(['BOOKING_GET_MY_BOOKING'], function* ({ payload }: { payload: PriceDecision }) {
    // Two ids are at work: the booking's for checking and reading it, the translation's for the
    // request itself.
    const { booking_id: id, text_translation_id, seen } = payload;
    // The check comes first, so that nothing is sent when it throws. If the booking can't be read
    // afterwards, the copy that the user saw is shown, with its question about the price taken
    // out.
    function* steps(): Generator<any, void, any> {
      const changesIn = (now: Booking) => changesText(changesOf(seen, now));
      yield* ensureUnchanged(seen, changesIn, isDone);
      yield* changeStatus(id, () => request(text_translation_id), isDone);
      const now = yield* tryFetchBooking(id);
      if (isInFront({ id })) Router.refresh({ booking: now ?? answered(seen) });
    }
    yield* withSpinner('BOOKING_SET_LOADING', steps());
  });

/** All files go under the name of the first. */
const nameOf = ([first]: TranslationSubmission['files']) => {
  const { fileName, name, file_name }: { fileName?: string; name?: string; file_name?: string } =
    first ?? {};
  // An empty string is passed over like a missing name, and an empty list ends at the fixed one.
  return fileName || name || file_name || 'translatedFile';
};

/**
 * `onFinish` is taken out so that the callback doesn't go along when the submission is spread into
 * the request.
 */
function* handIn({ onFinish: _told, ...submission }: TranslationSubmission): Generator<any> {
  const { id, booking, files: picked } = submission;
  const { hours_by_translator: hours, words_amount: words, translated_text: text } = submission;
  const files: Attachment[] = yield call(uploadFiles, picked, () => nameOf(picked), uploadOnce);
  const uuids = files.map(({ uuid }) => uuid!);
  const submit = () => forgetUploadsIfRejected(picked, () => submitFiles({ ...submission, files }));
  yield* reconcile({
    key: ['translation', id],
    desired: { uuids, words: Number(words), work: { hours, text } },
    async fetchCurrent({ uuids: named }) {
      const { files: kept, words_amount } =
        (await BookingApi.getBookingById(booking.id)).text_translation ?? {};
      // Only the uploads of this submission count. With a and b sent and only a kept, the result
      // names a and the words that the booking has now; with neither kept it is null.
      const held = named.filter((uuid) => holdsUpload(kept, uuid));
      return held.length ? { uuids: held, words: Number(words_amount), work: WRITE_ONLY } : null;
    },
    send: submit,
    isFinal: booking.status_id !== BookingStatus.completed,
    describeConflict: (now) => `${get('WORDS_AMOUNT')}: ${now.words}`,
  });
}

const inReview = (booking: Booking): Booking => ({
  ...booking,
  text_translation: booking.text_translation && {
    ...booking.text_translation,
    status_code: TextTranslationStatus.inReview,
  },
});

function* countWords(request: WordCountRequest): Generator<any, void, any> {
  const documents = yield call(uploadFiles, request.message_files);
  // Where no count is due it is 0 and the service isn't asked, though the files are uploaded all
  // the same.
  const counts = request.is_eligible_for_word_count
    ? yield* fetchForAccount(FileTransferService.multipleFilesWordCount, documents)
    : 0;
  // Of several documents only the first goes back, beside the counts for them all. A failed upload
  // or count throws before this, and the callback hears nothing.
  request.callback(counts, documents[0]);
}

export const textTranslationSagas = [
  ...alertErrors({
    'BOOKING_ACCEPT_PRICE_TEXT_BOOKING.every': decide(acceptPrice, isAccepted),
    *'BOOKING_REJECT_PRICE_TEXT_BOOKING.every'(action) {
      yield* decide(rejectPrice, isCancelled)(action);
      // Comes only after a rejection that went through: a failure leaves the worker at the line
      // before.
      yield put({ type: 'BOOKING_GET_BOOKING_HISTORY' });
    },

    // Each of several is handed in: one more must not cancel the one before.
    'BOOKING_SUBMIT_FILES_TEXT_BOOKING.every': withListReload(
      ['BOOKING_GET_MY_BOOKING'],
      function* ({ payload: submission }) {
        const { booking, onFinish } = submission;
        // Stays false unless the hand-in returns, so `finally` reports a failed or cancelled one
        // as not taken. An error then goes on, past the closing of the form and the message of
        // success.
        let isTaken = false;
        try {
          yield* withSpinner('BOOKING_SET_LOADING', handIn(submission));
          isTaken = true;
        } finally {
          onFinish?.(isTaken);
        }
        closeFormsOf(booking, 'submitTextTranslation');
        if (isInFront(booking)) Router.refresh({ booking: inReview(booking) });
        showSuccess('SUCCESS', { wait: LATER });
        // There it would still ask for what was handed in once more.
        if (booking.status_id === BookingStatus.completed)
          yield put({ type: 'BOOKING_GET_BOOKING_HISTORY' });
      },
    ),

    *'REQUEST_RESUBMIT_FILE.every'({ payload: id }) {
      yield* fetchWithSpinner('BOOKING_SET_LOADING', resubmitFileRequest, id);
      showSuccess('SUCCESS', { wait: LATER });
    },

    // Each document counts: one more must not cancel the one before.
    *'GET_WORD_COUNT.every'({ payload: request }) {
      try {
        yield* withSpinner('BOOKING_SET_LOADING', countWords(request));
      } finally {
        // Runs after a failure too, when `callback` was never called.
        request.onFinish?.();
      }
    },
  }),

  ...ignoreErrors({
    *GET_TEXT_BOOKING_INVOICE_PREVIEW({ payload: { data, callback } }) {
      callback(yield* fetchWithSpinner('BOOKING_SET_LOADING', getTextBookingInvoicePreview, data));
    },
  }),
];

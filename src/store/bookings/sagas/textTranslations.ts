/*
 * Handles the actions around text translations: price decisions, submitted files, requests for new
 * files, word counts and price previews. A decision is sent only after the booking was compared
 * with what the user saw, and the open details are refreshed afterwards. A submission uploads its
 * files first and then uses their uuids to find out whether it has arrived, even if a response was
 * lost. The handlers share one loading flag and are grouped by what happens to their errors: an
 * alert, an alert that names the booking, or none.
 */
import { call } from '@redux-saga/core/effects';
import { BookingStatus, TextTranslationStatus } from '@/core/constants';
import type { Id } from '@/core/http/endpoints';
import { FileTransferService } from '@/core/http/fileTransfer';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import {
  withSpinner,
  closeScenesOf,
  fetchForAccount,
  WRITE_ONLY,
  LATER,
  fetchWithSpinner,
  reconcile,
  put,
  ignoreErrors,
  showSuccess,
  alertErrors,
  type Saga,
} from '../../kit';
import type { Attachment, PriceDecision, TranslationSubmission, WordCountRequest } from '../forms';
import { changesText } from '../changeTexts';
import { changesOf } from '../differences';
import type { Booking } from '../records';
import { isCancelled } from '../rules';
import { BookingApi } from '../services';
import { holdsUpload, forgetUploadsIfRejected, uploadFiles, uploadOnce } from '../services/uploads';
import { alertBookingErrors } from './alertBookingErrors';
import { changeStatus, ensureUnchanged } from './changeStatus';
import { isInFront, tryFetchBooking } from './details';
import { withListReload } from './reloadLists';

const { acceptPrice, getTextBookingInvoicePreview, rejectPrice } = BookingApi;
const { resubmitFileRequest, submitFiles } = BookingApi;

/**
 * A cancelled booking has to be ruled out, as a rejected price isn't an accepted one. A booking
 * without a translation counts as accepted, since the missing flag reads as false.
 */
const isPriceAccepted = (booking: Booking) =>
  !isCancelled(booking) && !booking.text_translation?.is_asking_price;

/** The booking after the decision about its price, to show if the booking can't be reloaded. */
const withDecidedPrice = (booking: Booking): Booking => ({
  ...booking,
  text_translation: booking.text_translation && {
    ...booking.text_translation,
    is_asking_price: false,
  },
});

/**
 * Accepts or rejects the price of a translation, and updates the details of its booking if they are
 * open.
 */
const decidePrice = (request: (id: Id) => Promise<unknown>, isDone: (now: Booking) => boolean) =>
  withListReload(['BOOKING_GET_MY_BOOKING'], function* ({ payload }: { payload: PriceDecision }) {
    const { booking_id: id, text_translation_id, seen } = payload;
    yield* withSpinner('BOOKING_SET_LOADING', function* () {
      const changesIn = (now: Booking) => changesText(changesOf(seen, now));
      // Has to run before the request, or the user could accept a price that has changed since the
      // details were opened.
      yield* ensureUnchanged(seen, changesIn, isDone);
      yield* changeStatus(id, () => request(text_translation_id), isDone);
      // The decision is already made here, so a failed read must not look like a failed decision.
      // `now` is then empty, and the details show `seen` without the open price.
      const now = yield* tryFetchBooking(id);
      // The user may have moved on to another scene, whose params must not be replaced.
      if (isInFront({ id })) Router.refresh({ booking: now ?? withDecidedPrice(seen) });
    });
  });

/** All files of a translation get the name of the first one. */
const fileNameOf = ([first]: TranslationSubmission['files']) => {
  const { fileName, name, file_name }: { fileName?: string; name?: string; file_name?: string } =
    first ?? {};
  // `||` also skips empty strings, unlike `??`: a file with the name "" and no other name becomes
  // "translatedFile". The same holds for an empty list of files.
  return fileName || name || file_name || 'translatedFile';
};

/**
 * Takes `onFinish` out of the submission, so that the callback isn't passed on with the request.
 */
function* submitTranslation({ onFinish: _onFinish, ...submission }: TranslationSubmission): Saga {
  const { id, booking, files: picked } = submission;
  const { hours_by_translator: hours, words_amount: words, translated_text: text } = submission;
  const files: Attachment[] = yield call(uploadFiles, picked, () => fileNameOf(picked), uploadOnce);
  // The uuids identify this submission: `fetchCurrent` looks for them in the booking.
  const uuids = files.map(({ uuid }) => uuid!);
  yield* reconcile({
    key: ['translation', id],
    desired: { uuids, words: Number(words), work: { hours, text } },
    async fetchCurrent(desired, attempts) {
      const { text_translation } = await BookingApi.getBookingById(booking.id);
      // Includes the files of earlier attempts, as one of those may have arrived without a
      // response. If the user now sends c after an attempt with a and b, and the server holds a
      // and b, the result is [a, b] and not the desired [c].
      const sent = new Set([desired, ...attempts].flatMap((each) => each.uuids ?? []));
      const stored = [...sent].filter((uuid) => holdsUpload(text_translation?.files, uuid));
      if (!stored.length) return undefined;
      // The word count is converted on both sides, so that "120" and 120 are equal. The hours and
      // the text aren't read back from the booking.
      return { uuids: stored, words: Number(text_translation!.words_amount), work: WRITE_ONLY };
    },
    send: () => forgetUploadsIfRejected(picked, () => submitFiles({ ...submission, files })),
    // The server accepts another submission only after the translation was completed.
    isFinal: booking.status_id !== BookingStatus.completed,
    // `words` is the amount saved on the server here, not the one in the submission.
    describeConflict: ({ words }) => `${get('WORDS_AMOUNT')}: ${words}`,
  });
}

const withReviewStatus = (booking: Booking): Booking => ({
  ...booking,
  text_translation: booking.text_translation && {
    ...booking.text_translation,
    status_code: TextTranslationStatus.inReview,
  },
});

function* countWords(request: WordCountRequest): Saga {
  const documents = yield call(uploadFiles, request.message_files);
  // Without a request for a count, the server isn't asked and the count is 0.
  const counts = request.is_eligible_for_word_count
    ? yield* fetchForAccount(FileTransferService.multipleFilesWordCount, documents)
    : 0;
  // Reached only if the upload and the count succeeded, so the form never gets a document that
  // wasn't uploaded.
  request.callback(counts, documents[0]);
}

export const textTranslationSagas = [
  ...alertErrors({
    'BOOKING_ACCEPT_PRICE_TEXT_BOOKING.every': decidePrice(acceptPrice, isPriceAccepted),
    *'BOOKING_REJECT_PRICE_TEXT_BOOKING.every'(action) {
      // If the decision fails, the error leaves the generator here and the past bookings aren't
      // reloaded. After a success the booking is cancelled, so that list has to be updated.
      yield* decidePrice(rejectPrice, isCancelled)(action);
      yield put({ type: 'BOOKING_GET_BOOKING_HISTORY' });
    },

    *'REQUEST_RESUBMIT_FILE.every'({ payload: id }) {
      yield* fetchWithSpinner('BOOKING_SET_LOADING', resubmitFileRequest, id);
      showSuccess('SUCCESS', { wait: LATER });
    },

    // With `.every`, a count doesn't cancel the previous one: the form counts each document
    // separately.
    *'GET_WORD_COUNT.every'({ payload: request }) {
      try {
        yield* withSpinner('BOOKING_SET_LOADING', countWords(request));
      } finally {
        // Runs after a failure too, unlike `callback`, so the form learns that the count has
        // ended.
        request.onFinish?.();
      }
    },
  }),

  // Error messages name the booking, as the upload may fail after the user has left the form.
  ...alertBookingErrors({
    'BOOKING_SUBMIT_FILES_TEXT_BOOKING.every': withListReload(
      ['BOOKING_GET_MY_BOOKING'],
      function* ({ payload: submission }) {
        const { booking, onFinish } = submission;
        let isSubmitted = false;
        try {
          yield* withSpinner('BOOKING_SET_LOADING', submitTranslation(submission));
          isSubmitted = true;
        } finally {
          // The form gets false if the submission failed or was cancelled. An error then continues
          // to the alert, and the steps below are skipped.
          onFinish?.(isSubmitted);
        }
        // The form lies on top of the details, so it has to be closed before the check whether
        // they are in front.
        closeScenesOf(booking, 'submitTextTranslation');
        if (isInFront(booking)) Router.refresh({ booking: withReviewStatus(booking) });
        showSuccess('SUCCESS', { bookingIds: [booking.id], wait: LATER });
        // Reload the list of past bookings: it still shows that a new submission was requested.
        if (booking.status_id === BookingStatus.completed)
          yield put({ type: 'BOOKING_GET_BOOKING_HISTORY' });
      },
    ),
  }),

  ...ignoreErrors({
    // Without `.every`, a newer preview cancels the one before it, so the form doesn't get
    // outdated prices.
    *GET_TEXT_BOOKING_INVOICE_PREVIEW({ payload: { data, callback } }) {
      callback(yield* fetchWithSpinner('BOOKING_SET_LOADING', getTextBookingInvoicePreview, data));
    },
  }),
];

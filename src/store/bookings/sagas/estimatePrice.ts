/*
 * Uploads documents, counts their words on request, and fetches translation prices, handing each
 * result to the callback in the action's payload. When a step fails, its error skips the callback
 * and reaches the wrapper around the saga.
 */
import { call } from '@redux-saga/core/effects';
import { FileTransferService } from '@/core/http/fileTransfer';
import {
  alertErrors,
  fetchForAccount,
  fetchWithSpinner,
  ignoreErrors,
  inParallel,
  withSpinner,
  type Saga,
} from '../../kit';
import type { WordCountRequest } from '../forms';
import { BookingApi } from '../services';
import { uploadFiles } from '../services/uploads';

function* countWords(request: WordCountRequest): Saga {
  const documents = yield call(uploadFiles, request.message_files);
  const counts = request.is_eligible_for_word_count
    ? yield* fetchForAccount(FileTransferService.multipleFilesWordCount, documents)
    : 0;
  // Passes on just the first document, even if the request held several files.
  request.callback(counts, documents[0]);
}

export const estimateSagas = [
  ...alertErrors({
    // In parallel: the user can add a document while another one is still being uploaded.
    GET_WORD_COUNT: inParallel(function* ({ payload: request }) {
      try {
        yield* withSpinner('BOOKING_SET_LOADING', countWords(request));
      } finally {
        // Runs after a failure too, unlike callback, so the caller learns that the request has
        // ended.
        request.onFinish?.();
      }
    }),
  }),

  ...ignoreErrors({
    *GET_TEXT_BOOKING_INVOICE_PREVIEW({ payload: { data, callback } }) {
      const request = BookingApi.getTextBookingInvoicePreview;
      callback(yield* fetchWithSpinner('BOOKING_SET_LOADING', request, data));
    },
  }),
];

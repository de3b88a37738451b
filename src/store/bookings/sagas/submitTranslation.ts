import { call } from '@redux-saga/core/effects';
import { BookingStatus, TextTranslationStatus } from '@/core/constants';
import type { Id } from '@/core/http/endpoints';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import {
  alertErrors,
  closeScenesOf,
  inParallel,
  LATER,
  put,
  reconcile,
  showSuccess,
  withSpinner,
  WRITE_ONLY,
  type Saga,
} from '../../kit';
import type { Attachment, TranslationSubmission } from '../forms';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import { forgetUploadsIfRejected, holdsUpload, uploadFiles, uploadOnce } from '../services/uploads';
import { alertBookingErrors } from './alertBookingErrors';
import { isInFront } from './details';
import { withListReload } from './reloadLists';

/** Returns one name for all files of a submitted translation: that of the first file. */
const fileNameOf = ([first]: TranslationSubmission['files']) => {
  const { fileName, name, file_name }: { fileName?: string; name?: string; file_name?: string } =
    first ?? {};
  return fileName || name || file_name || 'translatedFile';
};

function* submitTranslation({ onFinish: _onFinish, ...submission }: TranslationSubmission): Saga {
  const { id, booking, files: picked } = submission;
  const { hours_by_translator: hours, words_amount: words, translated_text: text } = submission;
  const files: Attachment[] = yield call(uploadFiles, picked, () => fileNameOf(picked), uploadOnce);
  const send = () => BookingApi.submitFiles({ ...submission, files });
  yield* reconcile({
    key: ['translation', id],
    desired: {
      uuids: files.map(({ uuid }) => uuid!),
      words: Number(words),
      work: { hours, text },
    },
    async fetchCurrent(desired, attempts) {
      const { text_translation } = await BookingApi.getBookingById(booking.id);
      const sent = new Set([desired, ...attempts].flatMap(({ uuids }) => uuids ?? []));
      const stored = [...sent].filter((uuid) => holdsUpload(text_translation?.files, uuid));
      if (!stored.length) return undefined;
      return { uuids: stored, words: Number(text_translation!.words_amount), work: WRITE_ONLY };
    },
    send: () => forgetUploadsIfRejected(picked, send),
    // Before the translation is completed, the server accepts only one submission. Afterwards, the
    // interpreter can submit new versions.
    isFinal: booking.status_id !== BookingStatus.completed,
    describeConflict: (saved) =>
      [
        `${get('WORDS_AMOUNT')}: ${saved.words}`,
        ...(saved.work ? [`${get('HOURS_BY_INTERPRETER')}: ${saved.work.hours}`] : []),
      ].join('\n'),
  });
}

/** Sends the request again only if it hasn't arrived: each one notifies the interpreter. */
const requestNewFiles = (translationId: Id, bookingId: Id) =>
  reconcile({
    key: ['new files', translationId],
    desired: { isRequested: true },
    async fetchCurrent() {
      const { text_translation } = await BookingApi.getBookingById(bookingId);
      return { isRequested: !!text_translation?.can_resubmit_file };
    },
    send: () => BookingApi.resubmitFileRequest(translationId),
  });

const withReviewStatus = (booking: Booking): Booking => ({
  ...booking,
  text_translation: booking.text_translation && {
    ...booking.text_translation,
    status_code: TextTranslationStatus.inReview,
  },
});

export const translationSagas = [
  // Error messages name the booking, as the upload may fail after the user has left the form.
  ...alertBookingErrors({
    BOOKING_SUBMIT_FILES_TEXT_BOOKING: inParallel(
      withListReload(['BOOKING_GET_MY_BOOKING'], function* ({ payload: submission }) {
        const { booking, onFinish } = submission;
        let isSubmitted = false;
        try {
          yield* withSpinner('BOOKING_SET_LOADING', submitTranslation(submission));
          isSubmitted = true;
        } finally {
          onFinish?.(isSubmitted);
        }
        closeScenesOf(booking, 'submitTextTranslation');
        if (isInFront(booking)) Router.refresh({ booking: withReviewStatus(booking) });
        showSuccess('SUCCESS', { bookingIds: [booking.id], wait: LATER });
        // The interpreter has submitted new files for a completed translation. Reload the past
        // bookings: they still show the button to submit files.
        if (booking.status_id === BookingStatus.completed)
          yield put({ type: 'BOOKING_GET_BOOKING_HISTORY' });
      }),
    ),
  }),

  ...alertErrors({
    REQUEST_RESUBMIT_FILE: inParallel(function* ({ payload: translationId, bookingId }) {
      const steps = requestNewFiles(translationId, bookingId);
      yield* withSpinner('BOOKING_SET_LOADING', steps);
      showSuccess('SUCCESS', { wait: LATER });
    }),
  }),
];

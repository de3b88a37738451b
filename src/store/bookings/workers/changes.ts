import { call } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { BookingStatus } from '@/core/constants';
import type { LocalFile } from '@/core/http/httpClient';
import { Router } from '@/core/router';
import { logAction } from '@/core/logAction';
import type { SceneKey } from '@/core/sceneKeys';
import { showToast } from '@/core/toast';
import { get } from '@/i18n';
import type { Attachment, BookingChange } from '../forms';
import type { Booking, StoredFile } from '../records';
import { BookingApi } from '../services';
import { addedFiles, refusalText, uploadFiles } from '../services/orders';
import {
  arrivals,
  busy,
  closeForm,
  fetchOwn,
  loading,
  openLater,
  put,
  sendOrFind,
  settled,
  showSuccess,
  warning,
} from '../../kit';
import { reloaded } from './single';

/** With fewer interpreters than this an order may well find nobody. */
const MANY = 50;

const { canceled, pending } = BookingStatus;
const { editPhysicalVideo, getBookingById, updateBooking, validateEditBooking } = BookingApi;

/** Milliseconds after the return to the list: until the details open over it, and the message over those. */
const [DETAILS, MESSAGE] = [500, 2000];

const WRONG_ADDRESS = 'Vänligen ange en giltig mailadress.';

/** Uploads that an earlier try has sent: that they are there says nothing of the next one. */
const tried = new Set<string>();

const areIn = (booking: Booking, files: string[]) => {
  const text = JSON.stringify(booking);
  return files.every((uuid) => text.includes(uuid));
};

/** Documents go one after the other. What fails is told, and stays for the next try. */
function* removeDocuments({ id, attachmentsToRemove = [], onRemoved }: BookingChange) {
  if (attachmentsToRemove.length) logAction('Delete Attachments Permenantly', { id });
  for (const document of attachmentsToRemove) {
    const outcome = yield* fetchOwn(settled(BookingApi.deleteAttachment), document);
    // An earlier try may have come as far as that.
    if (outcome.ok || outcome.failure.status === 404) onRemoved?.(document);
    else showToast(`${get('ATTACHMENT')}: ${outcome.failure.message}`);
  }
}

/** Files join those that the booking has: one that came although the answer was lost would stand there twice. */
function* save(wish: BookingChange): Generator<any, Booking | undefined, any> {
  yield* removeDocuments(wish);
  const {
    message_files: picked = [],
    attachmentsToRemove: _gone,
    onRemoved: _told,
    ...change
  } = wish;
  const { id } = change;
  const attached = (file: LocalFile | StoredFile) => [
    'attached to',
    id,
    'uri' in file ? file.uri : file.id,
  ];
  const missing: typeof picked = [];
  for (const file of picked) if (!(yield* arrivals.earlier(attached(file)))) missing.push(file);
  const message_files: Attachment[] = yield call(uploadFiles, missing, () => 'attachment');
  message_files.forEach(({ uuid }, place) =>
    arrivals.expect(attached(missing[place]), undefined, async () =>
      JSON.stringify(await getBookingById(id)).includes(uuid!),
    ),
  );
  const added = addedFiles({ ...change, message_files }).filter((uuid) => !tried.has(uuid));
  for (const uuid of added) tried.add(uuid);
  yield* sendOrFind<unknown>(
    () => updateBooking({ ...change, message_files }),
    // Somebody else may have changed the booking meanwhile: only new files tell whether this came.
    async () => added.length > 0 && areIn(await getBookingById(id), added),
  );
  for (const file of picked) arrivals.forget(attached(file));
  return yield* reloaded(id);
}

/** Where bookings are changed. */
const forms: SceneKey[] = ['editBooking', 'editConveyingService', 'editTextTranslation'];

const returnToList = (booking?: Booking) => {
  Router.popTo('subCustomerMyBooking');
  if (booking) openLater('bookingDetails', { booking }, DETAILS);
};

/** A wrong recipient is the usual reason of a refusal that gives none. */
const whyKept = (failure: { status: number }) => {
  const reason = refusalText(failure);
  return failure.status === 422 && reason === get('SOMETHING_WENT_WRONG') ? WRONG_ADDRESS : reason;
};

/** Somebody may have accepted it while its form was open: then a change has consequences. */
function* isStillPending(id: Booking['id']): Generator<any, boolean, any> {
  return ((yield* reloaded(id))?.status_id ?? pending) === pending;
}

export const changeSagas = [
  ...warning(
    {
      *BOOKING_VALIDATE_EDIT_BOOKING({ payload: change, bookingStatus }) {
        const answer = yield* loading('BOOKING_SET_LOADING', validateEditBooking, change);
        const consequences = {
          isPassedLateCancellation: answer.status_id !== canceled,
          isFewTranslatorsMatching: answer.total_translators < MANY,
        };
        const saving = { type: 'BOOKING_UPDATE_BOOKING', payload: change } as const;
        const isFree =
          !Object.values(consequences).includes(true) ||
          (bookingStatus === pending &&
            (yield* busy('BOOKING_SET_LOADING', isStillPending(change.id))));
        if (isFree) yield put(saving);
        else
          Router.open('editConfirmationModal', {
            ...consequences,
            proceed: () => AppStore.dispatch(saving),
          });
      },
    },
    (_change, failure) => ({ label: refusalText(failure) }),
  ),

  ...warning(
    {
      *'BOOKING_UPDATE_BOOKING.every'({ payload: change }) {
        const booking = yield* busy('BOOKING_SET_LOADING', save(change));
        // Whoever went on to something else while it was checked or saved stays there.
        if (forms.some((key) => closeForm({ key, booking: change }))) returnToList(booking);
        showSuccess('SUCCESS', { booking: booking ?? change, wait: MESSAGE });
        yield put({ type: 'BOOKING_GET_MY_BOOKING' });
      },
    },
    (_change, failure) => ({ label: whyKept(failure) }),
  ),

  ...warning({
    *BOOKING_UPDATE_PHYSICAL_VIDEO({ payload: booking }) {
      yield* loading('BOOKING_SET_LOADING', editPhysicalVideo, booking);
      yield put({ type: 'BOOKING_GET_MY_BOOKING' });
      showSuccess('SUCCESS', { wait: 0 });
    },
  }),
];

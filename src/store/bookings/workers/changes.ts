import equal from 'fast-deep-equal';
import { call } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { BookingStatus } from '@/core/constants';
import { userError } from '@/core/http/serviceError';
import { Router } from '@/core/router';
import { logAction } from '@/core/logAction';
import type { SceneKey } from '@/core/sceneKeys';
import { get } from '@/i18n';
import type { BookingChange, DocumentRemoval, NewFiles } from '../forms';
import type { Booking, StoredFile } from '../records';
import { isCancelled } from '../rules';
import { BookingApi } from '../services';
import { refusalText, uploadFiles } from '../services/orders';
import { holdsUpload, forgetUploadsIfRejected, uploadOnce } from '../services/uploads';
import {
  withSpinner,
  preview,
  closeFormsOf,
  fetchForAccount,
  fetchWithSpinner,
  reconcile,
  openLater,
  put,
  showSuccess,
  waitUntilInFront,
  alertErrors,
  type Change,
} from '../../kit';
import { tryFetchBooking } from './details';

/** With fewer interpreters than this an order may well find nobody. */
const MANY = 50;

const { assigned, canceled, pending } = BookingStatus;
const { deleteAttachment, deleteMessageAttachment, editPhysicalVideo } = BookingApi;
const { getBookingById, updateBooking, validateEditBooking } = BookingApi;

/** Milliseconds after the return to the list: until the details open over it, and the message over those. */
const [DETAILS, MESSAGE] = [500, 2000];

const WRONG_ADDRESS = 'Vänligen ange en giltig mailadress.';

type Files = { joining: NewFiles; leaving: DocumentRemoval[] };

const noFiles: Files = { joining: [], leaving: [] };

type Topics = BookingChange['topics'];
type Wanted = Topics & { files: Files };

const uploadsIn = (files: NewFiles) => files.flatMap((file) => ('uuid' in file && file.uuid) || []);

/** Those that the booking doesn't have yet. */
const missingFrom = (booking: Booking, { joining }: Files) =>
  joining.filter((file) => !uploadsIn([file]).some((uuid) => holdsUpload(booking, uuid)));

/**
 * Those that the booking has, and shouldn't: documents that were removed, and what an unheard try has
 * brought before it was taken out of the form.
 */
const unwantedIn = (
  { messages, text_translation }: Booking,
  { joining, leaving }: Files,
  said: Partial<Wanted>[],
) => {
  const takenBack = said
    .flatMap(({ files }) => uploadsIn(files?.joining ?? []))
    .filter((uuid) => !holdsUpload(joining, uuid));
  const isTakenBack = (file: StoredFile) => takenBack.some((uuid) => holdsUpload(file, uuid));
  const isRemoved = ({ id }: StoredFile) => leaving.some(({ file_id }) => file_id === id);
  return {
    documents: (text_translation?.files ?? []).filter(
      (file) => isRemoved(file) || isTakenBack(file),
    ),
    attachments: (messages?.files ?? []).filter(isTakenBack),
  };
};

const otherThan = (shown: Topics, topics: Topics): Topics =>
  Object.fromEntries(
    Object.entries(topics).filter(([title, topic]) => !equal(topic, shown[title])),
  );

/** Who accepts a booking agrees to it as it stands. What can still be changed of it, its form shows anew. */
const ensureFree = ({ booking, scene, topics, topicsOf, files }: BookingChange, now: Booking) => {
  if (now.status_id !== assigned || booking.status_id === assigned) return;
  const typed = { ...otherThan(topicsOf(booking), topics), ATTACHMENT: { newFiles: files } };
  if (Router.sceneId() === scene) Router.refresh({ booking: now, typed });
  throw userError(get('ACCEPTED_MEANWHILE'));
};

/** The whole order, made of the booking as it stands. */
const orderFor = (change: BookingChange, { files, ...topics }: Wanted, now: Booking) => {
  ensureFree(change, now);
  return change.orderOf(now, topics, missingFrom(now, files));
};

type Found = { now: Booking } & ReturnType<typeof unwantedIn>;

/** `joining` are the change's files once they are uploaded. */
const desiredStateOf = (change: BookingChange, joining = change.files): Change<Wanted> => {
  const { booking, topics, files: picked, documentsToRemove: leaving = [], topicsOf } = change;
  const shown = topicsOf(booking);
  const send = async (
    wanted: Wanted,
    { now = booking, documents = [], attachments = [] }: Partial<Found> = {},
  ) => {
    const order = orderFor(change, wanted, now);
    await forgetUploadsIfRejected(picked, () => updateBooking(order));
    // Not before the change is taken: else it would be refused, and they would be gone.
    for (const { id } of documents)
      await deleteAttachment({ booking_id: now.text_translation!.id, file_id: id });
    for (const { id } of attachments)
      await deleteMessageAttachment({ messageId: now.messages!.id, fileId: id });
  };
  return {
    // What was said before its form began anew counts no more, either.
    key: ['booking', booking.id, booking.status_id, change.scene],
    desired: { ...topics, files: { joining, leaving } },
    base: { ...shown, files: noFiles },
    async fetchCurrent({ files }, said) {
      const now = { ...booking, ...(await getBookingById(booking.id)) };
      // Nothing that is said of it, or was, will ever be so.
      if (isCancelled(now)) throw userError(get('BOOKING_NOT_AVAILABLE'));
      const { documents, attachments } = unwantedIn(now, files, said);
      const isDue = [...missingFrom(now, files), ...documents, ...attachments].length > 0;
      // In place of what is due stands none of the form's files, or what an earlier try has brought.
      const before = [noFiles, ...said.flatMap((each) => each.files ?? [])];
      return {
        ...topicsOf(now),
        files: isDue ? before.find((each) => !equal(each, files))! : files,
        record: { now, documents, attachments },
      };
    },
    send,
    describeConflict: ({ files: _files, ...now }) => change.tell(otherThan(shown, now as Topics)),
  };
};

function* save(change: BookingChange): Generator<any, Booking | undefined, any> {
  const { files, documentsToRemove, booking } = change;
  if (documentsToRemove?.length) logAction('Delete Attachments Permenantly', booking);
  const uploaded = yield call(uploadFiles, files, () => 'attachment', uploadOnce);
  yield* reconcile(desiredStateOf(change, uploaded));
  return yield* tryFetchBooking(booking.id);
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

/** What the customer has to agree to before it is saved, if there is anything. */
function* consequencesOf(change: BookingChange, shownStatus: Booking['status_id']) {
  const due = yield* preview(desiredStateOf(change));
  if (!due) return undefined;
  const order = orderFor(change, due.fields, due.record.now);
  const answer = yield* fetchForAccount(validateEditBooking, order);
  if (shownStatus === pending) return undefined;
  const consequences = {
    isPassedLateCancellation: answer.status_id !== canceled,
    isFewTranslatorsMatching: answer.total_translators < MANY,
  };
  return Object.values(consequences).includes(true) ? consequences : undefined;
}

export const changeSagas = [
  ...alertErrors(
    {
      *BOOKING_VALIDATE_EDIT_BOOKING({ payload: change, bookingStatus }) {
        const steps = consequencesOf(change, bookingStatus);
        const consequences = yield* withSpinner('BOOKING_SET_LOADING', steps);
        const saving = { type: 'BOOKING_UPDATE_BOOKING', payload: change } as const;
        if (consequences)
          Router.open('editConfirmationModal', {
            ...consequences,
            proceed: () => AppStore.dispatch(saving),
          });
        else yield put(saving);
      },
    },
    (_change, failure) => ({ label: refusalText(failure) }),
  ),

  ...alertErrors(
    {
      *'BOOKING_UPDATE_BOOKING.every'({ payload: change }) {
        const booking = yield* withSpinner('BOOKING_SET_LOADING', save(change));
        yield put({ type: 'BOOKING_GET_MY_BOOKING' });
        // Returning to the list closes all messages: let the user read them first.
        yield* waitUntilInFront(Router.uncoveredScene());
        if (closeFormsOf(change.booking, ...forms)) returnToList(booking);
        showSuccess('SUCCESS', { bookingIds: [change.booking.id], wait: MESSAGE });
      },
    },
    (_change, failure) => ({ label: whyKept(failure) }),
  ),

  ...alertErrors({
    *BOOKING_UPDATE_PHYSICAL_VIDEO({ payload: booking }) {
      yield* fetchWithSpinner('BOOKING_SET_LOADING', editPhysicalVideo, booking);
      yield put({ type: 'BOOKING_GET_MY_BOOKING' });
      showSuccess('SUCCESS', { wait: 0 });
    },
  }),
];

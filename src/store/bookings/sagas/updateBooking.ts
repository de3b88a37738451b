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
import { errorSummary } from '../services/errorTexts';
import { holdsUpload, forgetUploadsIfRejected, uploadFiles, uploadOnce } from '../services/uploads';
import {
  withSpinner,
  WRITE_ONLY,
  preview,
  closeForm,
  fetchForAccount,
  fetchWithSpinner,
  reconcile,
  openLater,
  put,
  showSuccess,
  waitUntilInFront,
  alertErrors,
  type Change,
  type Saga,
} from '../../kit';
import { isInFront, tryFetchBooking } from './details';

/**
 * Below this number of matching interpreters, the customer is warned that the booking may not be
 * accepted.
 */
const MANY_INTERPRETERS = 50;

const { assigned, canceled, pending } = BookingStatus;
const forms: SceneKey[] = ['editBooking', 'editConveyingService', 'editTextTranslation'];

const { deleteAttachment, deleteMessageAttachment, editPhysicalVideo } = BookingApi;
const { getBookingById, updateBooking, validateEditBooking } = BookingApi;

/**
 * Delays after the return to the list, in milliseconds: first the details open, then the message
 * over them.
 */
const [DETAILS_DELAY, MESSAGE_DELAY] = [500, 2000];

const INVALID_ADDRESS = 'Vänligen ange en giltig mailadress.';

type FileChanges = { added: NewFiles; removed: DocumentRemoval[] };
type Topics = BookingChange['topics'];
type Fields = Topics & { files: FileChanges };

const uploadIds = (files: NewFiles) => files.flatMap((file) => ('uuid' in file && file.uuid) || []);

/** Files that the user has added in the form, and that the booking doesn't have yet. */
const filesToAdd = (booking: Booking, { added }: FileChanges) =>
  added.filter((file) => !uploadIds([file]).some((uuid) => holdsUpload(booking, uuid)));

/**
 * Files that the booking still has, although the user has removed them: documents of a translation,
 * and files that an earlier attempt has added.
 */
const filesToRemove = (
  { messages, text_translation }: Booking,
  { added, removed }: FileChanges,
  attempts: Partial<Fields>[],
) => {
  const withdrawn = attempts
    .flatMap(({ files }) => uploadIds(files?.added ?? []))
    .filter((uuid) => !holdsUpload(added, uuid));
  const isWithdrawn = (file: StoredFile) => withdrawn.some((uuid) => holdsUpload(file, uuid));
  const isRemoved = ({ id }: StoredFile) => removed.some(({ file_id }) => file_id === id);
  return {
    documents: (text_translation?.files ?? []).filter(
      (file) => isRemoved(file) || isWithdrawn(file),
    ),
    attachments: (messages?.files ?? []).filter(isWithdrawn),
  };
};

const changedTopics = (before: Topics, after: Topics): Topics =>
  Object.fromEntries(
    Object.entries(after).filter(([title, values]) => !equal(values, before[title])),
  );

/**
 * Throws if an interpreter has accepted the booking while its form was open: they agreed to the
 * booking as it was. The form remounts, and keeps the edits that are still possible.
 */
const ensureNotAccepted = ({ booking }: BookingChange, current: Booking) => {
  if (current.status_id !== assigned || booking.status_id === assigned) return;
  if (isInFront(booking, ...forms)) Router.refresh({ booking: current, key: 'accepted' });
  throw userError(get('ACCEPTED_MEANWHILE'));
};

const buildOrder = (change: BookingChange, { files, ...topics }: Fields, current: Booking) => {
  ensureNotAccepted(change, current);
  return change.orderOf(current, topics, filesToAdd(current, files));
};

type CurrentRecord = { current: Booking } & ReturnType<typeof filesToRemove>;

/**
 * Prepares a change for `reconcile`, which merges it with other users' changes. `added` are the new
 * files: uploaded ones to save the change, picked ones to preview it.
 */
const bookingUpdate = (change: BookingChange, added = change.files): Change<Fields> => {
  const { booking, formId, topics, base, topicsOf, documentsToRemove: removed = [] } = change;
  return {
    key: ['booking', booking.id, formId],
    desired: { ...topics, files: { added, removed } },
    base: { ...base, files: { added: [], removed: [] } },
    async fetchCurrent({ files }, attempts) {
      const current = { ...booking, ...(await getBookingById(booking.id)) };
      if (isCancelled(current)) throw userError(get('BOOKING_NOT_AVAILABLE'));
      const { documents, attachments } = filesToRemove(current, files, attempts);
      const isSaved = ![...filesToAdd(current, files), ...documents, ...attachments].length;
      return {
        ...topicsOf(current),
        files: isSaved ? files : WRITE_ONLY,
        record: { current, documents, attachments },
      };
    },
    async send(fields, { current, documents, attachments }: CurrentRecord) {
      const order = buildOrder(change, fields, current);
      await forgetUploadsIfRejected(change.files, () => updateBooking(order));
      // Delete files last: if the server rejects the order, they must stay.
      for (const { id } of documents)
        await deleteAttachment({ booking_id: current.text_translation!.id, file_id: id });
      for (const { id } of attachments)
        await deleteMessageAttachment({ messageId: current.messages!.id, fileId: id });
    },
    describeConflict: ({ files: _files, ...theirs }) =>
      change.describe(changedTopics(base, theirs as Topics)),
  };
};

function* save(change: BookingChange): Saga<Booking | undefined> {
  const { files, documentsToRemove, booking } = change;
  if (documentsToRemove?.length) logAction('Delete Attachments Permenantly', booking);
  const uploaded = yield call(uploadFiles, files, () => 'attachment', uploadOnce);
  yield* reconcile(bookingUpdate(change, uploaded));
  return yield* tryFetchBooking(booking.id);
}

const returnToList = (booking?: Booking) => {
  Router.popTo('subCustomerMyBooking');
  if (booking) openLater('bookingDetails', { booking }, DETAILS_DELAY);
};

/**
 * The error text for a rejected change. If the server gives no reason, it is usually an invalid
 * e-mail address.
 */
const rejectionText = (failure: { status: number }) => {
  const text = errorSummary(failure);
  const hasReason = failure.status !== 422 || text !== get('SOMETHING_WENT_WRONG');
  return hasReason ? text : INVALID_ADDRESS;
};

/** Validates a change. Returns what the customer has to confirm before it is saved, if anything. */
function* findConsequences(change: BookingChange, shownStatus: Booking['status_id']) {
  const pendingUpdate = yield* preview(bookingUpdate(change));
  if (!pendingUpdate) return undefined;
  const order = buildOrder(change, pendingUpdate.fields, pendingUpdate.record.current);
  const validation = yield* fetchForAccount(validateEditBooking, order);
  if (shownStatus === pending) return undefined;
  const consequences = {
    isPassedLateCancellation: validation.status_id !== canceled,
    isFewTranslatorsMatching: validation.total_translators < MANY_INTERPRETERS,
  };
  return Object.values(consequences).includes(true) ? consequences : undefined;
}

export const updateSagas = [
  ...alertErrors(
    {
      *BOOKING_VALIDATE_EDIT_BOOKING({ payload: change, bookingStatus }) {
        const steps = findConsequences(change, bookingStatus);
        const consequences = yield* withSpinner('BOOKING_SET_LOADING', steps);
        const update = { type: 'BOOKING_UPDATE_BOOKING', payload: change } as const;
        if (consequences)
          Router.open('editConfirmationModal', {
            ...consequences,
            proceed: () => AppStore.dispatch(update),
          });
        else yield put(update);
      },
    },
    (_change, failure) => ({ label: errorSummary(failure) }),
  ),

  ...alertErrors(
    {
      *'BOOKING_UPDATE_BOOKING.every'({ payload: change }) {
        const booking = yield* withSpinner('BOOKING_SET_LOADING', save(change));
        yield put({ type: 'BOOKING_GET_MY_BOOKING' });
        showSuccess('SUCCESS', { bookingIds: [change.booking.id], wait: MESSAGE_DELAY });
        // Returning to the list closes all messages: let the user read them first.
        yield* waitUntilInFront(Router.uncoveredScene());
        if (closeForm(change.formId)) returnToList(booking);
      },
    },
    (_change, failure) => ({ label: rejectionText(failure) }),
  ),

  ...alertErrors({
    *BOOKING_UPDATE_PHYSICAL_VIDEO({ payload: booking }) {
      yield* fetchWithSpinner('BOOKING_SET_LOADING', editPhysicalVideo, booking);
      yield put({ type: 'BOOKING_GET_MY_BOOKING' });
      showSuccess('SUCCESS', { wait: 0 });
    },
  }),
];

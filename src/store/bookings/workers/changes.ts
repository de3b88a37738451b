import equal from 'fast-deep-equal';
import { call } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { BookingStatus } from '@/core/constants';
import { Router } from '@/core/router';
import { logAction } from '@/core/logAction';
import type { SceneKey } from '@/core/sceneKeys';
import { get } from '@/i18n';
import type { BookingChange, DocumentRemoval, NewFiles } from '../forms';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import { refusalText, uploadFiles } from '../services/orders';
import { holdsUpload, naming, uploadOnce } from '../services/uploads';
import {
  busy,
  closeForm,
  dueNow,
  fetchOwn,
  loading,
  makeSo,
  openLater,
  put,
  showSuccess,
  warning,
  type Wish,
} from '../../kit';
import { reloaded } from './single';

/** With fewer interpreters than this an order may well find nobody. */
const MANY = 50;

const { canceled, pending } = BookingStatus;
const { deleteAttachment, editPhysicalVideo, getBookingById, updateBooking, validateEditBooking } =
  BookingApi;

/** Milliseconds after the return to the list: until the details open over it, and the message over those. */
const [DETAILS, MESSAGE] = [500, 2000];

const WRONG_ADDRESS = 'Vänligen ange en giltig mailadress.';

/** Those that the booking doesn't have yet. */
const missingFrom = (booking: Booking, files: NewFiles) =>
  files.filter((file) => !('uuid' in file && file.uuid && holdsUpload(booking, file.uuid)));

/** Those that the booking still has. */
const leftIn = ({ text_translation: text }: Booking, documents: DocumentRemoval[]) =>
  documents.filter(({ file_id }) => text?.files?.some(({ id }) => id === file_id));

type Files = { joining: NewFiles; leaving: DocumentRemoval[] };

const noFiles: Files = { joining: [], leaving: [] };

type Wanted = BookingChange['facts'] & { files: Files };

/** The whole order, made of the booking as it stands. */
const orderFor = (change: BookingChange, { files, ...facts }: Wanted, booking: Booking) =>
  change.orderOf(booking, facts, missingFrom(booking, files.joining));

const wishOf = (change: BookingChange, picked = change.files): Wish<Wanted> => {
  const { booking, facts, files: joining, documentsToRemove: leaving = [], factsOf } = change;
  const shown = factsOf(booking);
  const save = async (wanted: Wanted, now = booking) => {
    await naming(picked, () => updateBooking(orderFor(change, wanted, now)));
    // Not before the change is taken: else it would be refused, and they would be gone.
    for (const document of leftIn(now, leaving)) await deleteAttachment(document);
  };
  return {
    about: ['booking', booking.id, change.scene],
    wanted: { ...facts, files: { joining, leaving } },
    shown: { ...shown, files: noFiles },
    async look({ files }) {
      const now = { ...booking, ...(await getBookingById(booking.id)) };
      const areSo = !missingFrom(now, files.joining).length && !leftIn(now, files.leaving).length;
      return { ...factsOf(now), files: areSo ? files : noFiles, record: now };
    },
    make: save,
    change: save,
    tell: ({ files: _files, ...now }) =>
      change.tell(
        Object.fromEntries(
          Object.entries(now as BookingChange['facts']).filter(
            ([title, fact]) => !equal(fact, shown[title]),
          ),
        ),
      ),
  };
};

function* save(change: BookingChange): Generator<any, Booking | undefined, any> {
  const { files, documentsToRemove, booking } = change;
  if (documentsToRemove?.length) logAction('Delete Attachments Permenantly', booking);
  const uploaded = yield call(uploadFiles, files, () => 'attachment', uploadOnce);
  yield* makeSo(wishOf({ ...change, files: uploaded }, files));
  return yield* reloaded(booking.id);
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
function* consequencesOf(
  change: BookingChange,
  shownStatus: Booking['status_id'],
): Generator<any, Record<string, boolean> | undefined, any> {
  const due = yield* dueNow(wishOf(change));
  if (!due) return undefined;
  const { fields, record: booking } = due;
  const answer = yield* fetchOwn(validateEditBooking, orderFor(change, fields, booking));
  // Somebody may have accepted it while its form was open.
  if (shownStatus === pending && booking.status_id === pending) return undefined;
  const consequences = {
    isPassedLateCancellation: answer.status_id !== canceled,
    isFewTranslatorsMatching: answer.total_translators < MANY,
  };
  return Object.values(consequences).includes(true) ? consequences : undefined;
}

export const changeSagas = [
  ...warning(
    {
      *BOOKING_VALIDATE_EDIT_BOOKING({ payload: change, bookingStatus }) {
        const steps = consequencesOf(change, bookingStatus);
        const consequences = yield* busy('BOOKING_SET_LOADING', steps);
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

  ...warning(
    {
      *'BOOKING_UPDATE_BOOKING.every'({ payload: change }) {
        const booking = yield* busy('BOOKING_SET_LOADING', save(change));
        // Whoever went on to something else while it was checked or saved stays there.
        if (forms.some((key) => closeForm({ key, booking: change.booking }))) returnToList(booking);
        showSuccess('SUCCESS', { booking: booking ?? change.booking, wait: MESSAGE });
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

/*
 * Saves changes to a booking that stands, and records attempts at an order. An ordinary change
 * uploads the files that the booking lacks, is sent with them, and then has the booking read again
 * for the details and the message. The uuids in the module's map outlive a failed save, so another
 * try can tell from the booking itself which files got there.
 */
import { call } from 'redux-saga/effects';
import { AppStore } from '@/core/appStore';
import type { LocalFile } from '@/core/http/httpClient';
import { Router } from '@/core/router';
import {
  busy,
  fetchOwn,
  loading,
  openLater,
  popFrom,
  put,
  quiet,
  sceneInFront,
  showSuccess,
  warning,
} from '../../kit';
import { refusalText } from '../errorText';
import type { Attachment, BookingAttempt, BookingChange, BookingOrder } from '../forms';
import type { Booking } from '../records';
import { uploadFiles } from '../messageFiles';
import { BookingApi } from '../services';
import { reloaded } from './reloaded';

const { editPhysicalVideo, getBookingById, storeBookingAttempt, updateBooking } = BookingApi;

/** Milliseconds after the return to the list: until the details open over it, and the message over those. */
const [DETAILS, MESSAGE] = [500, 2000];

const WRONG_ADDRESS = 'Vänligen ange en giltig mailadress.';

/** Under which uuid a picked file was uploaded last. */
const uploads = new WeakMap<LocalFile, string>();

/** The files that the booking still lacks: where only the answer to an earlier try was lost, it has them. */
function* missingFiles({
  id,
  message_files: picked = [],
}: BookingChange): Generator<any, LocalFile[], any> {
  if (!picked.some((file) => uploads.has(file))) return picked;
  const booking = JSON.stringify(yield* fetchOwn(getBookingById, id));
  // With a and b picked and only a's uuid in the booking, b alone is left, even if it was uploaded
  // before: it then goes up again under a new uuid.
  return picked.filter((file) => !uploads.has(file) || !booking.includes(uploads.get(file)!));
}

function* save(change: BookingChange): Generator<any, Booking | undefined, any> {
  const files = yield* missingFiles(change);
  const message_files: Attachment[] = yield call(uploadFiles, files, () => 'attachment');
  // Noted before the change is sent, because the answer to that may be lost. Files and attachments
  // pair by place, so the upload has to keep their order. The file object itself is the key: a
  // copy of it counts as new.
  files.forEach((file, place) => uploads.set(file, message_files[place].uuid!));
  yield* fetchOwn(updateBooking, { ...change, message_files });
  return yield* reloaded(change.id);
}

const returnToList = (booking?: Booking) => {
  Router.popTo('subCustomerMyBooking');
  if (booking) openLater('bookingDetails', { booking }, DETAILS);
};

/** A wrong recipient is the usual reason of a refusal; any other is told as well. */
const whyKept = (failure: { status: number }) => {
  const reason = refusalText(failure);
  // A 422 with another reason gives two lines, the address first; a 422 that names the address
  // already gives it once.
  return failure.status === 422 && reason !== WRONG_ADDRESS
    ? `${WRONG_ADDRESS}\n${reason}`
    : reason;
};

const attemptOf = ({
  from_language_id,
  phone,
  customer_id,
  ...order
}: BookingOrder): BookingAttempt => {
  // An empty to_languages still wins over toLanguages. Entries may be ids or objects: [{ id: 5 },
  // 7] becomes [5, 7].
  const languages = order.to_languages ?? order.toLanguages ?? [];
  return {
    from_language_id,
    to_language_ids: languages.map((each) => Number(typeof each === 'object' ? each.id : each)),
    phone,
    customer_id: customer_id ?? AppStore.getState().user.userDetails?.customer_data?.id,
  };
};

export const orderChangeSagas = [
  ...warning(
    {
      *'BOOKING_UPDATE_BOOKING.every'({ payload: change }) {
        // Taken before the save, as the customer may move on while it runs.
        const form = sceneInFront();
        const booking = yield* busy('BOOKING_SET_LOADING', save(change));
        if (popFrom(form)) returnToList(booking);
        // Without a booking read again, the message makes do with the change that was sent.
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

  ...quiet({
    *STORE_BOOKING_ATTEMPT({ payload: order }) {
      yield* fetchOwn(storeBookingAttempt, attemptOf(order));
    },
  }),
];

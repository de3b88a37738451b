import type { Id } from '@/core/http/endpoints';
import { Router } from '@/core/router';
import { alertErrors, inParallel, put, withSpinner } from '../../kit';
import { changesText } from '../changeTexts';
import { changesOf } from '../differences';
import type { PriceDecision } from '../forms';
import type { Booking } from '../records';
import { isCancelled } from '../rules';
import { BookingApi } from '../services';
import { changeStatusIfUnchanged } from './changeStatus';
import { isInFront, tryFetchBooking } from './details';
import { withListReload } from './reloadLists';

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

const decidePrice = (
  request: (translationId: Id) => Promise<unknown>,
  isDone: (current: Booking) => boolean,
) =>
  withListReload(['BOOKING_GET_MY_BOOKING'], function* ({ payload }: { payload: PriceDecision }) {
    const { booking_id: id, text_translation_id, seen } = payload;
    yield* withSpinner('BOOKING_SET_LOADING', function* () {
      const describeChanges = (current: Booking) => changesText(changesOf(seen, current));
      const send = () => request(text_translation_id);
      yield* changeStatusIfUnchanged(seen, describeChanges, send, isDone, {
        isCheckRequired: true,
      });
      const current = yield* tryFetchBooking(id);
      if (isInFront({ id })) Router.refresh({ booking: current ?? withDecidedPrice(seen) });
    });
  });

export const priceSagas = alertErrors(
  {
    BOOKING_ACCEPT_PRICE_TEXT_BOOKING: inParallel(
      decidePrice(BookingApi.acceptPrice, isPriceAccepted),
    ),
    BOOKING_REJECT_PRICE_TEXT_BOOKING: inParallel(function* (action) {
      yield* decidePrice(BookingApi.rejectPrice, isCancelled)(action);
      yield put({ type: 'BOOKING_GET_BOOKING_HISTORY' });
    }),
  },
  ({ payload }) => ({ bookingIds: [payload.seen.id] }),
);

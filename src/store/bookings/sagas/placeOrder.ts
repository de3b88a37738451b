import { all, call } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { SESSION_ENDED, userError } from '@/core/http/serviceError';
import { languageById } from '@/core/languageById';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import type { BookingOrder, PickedOrder } from '../forms';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import { errorDetails } from '../services/errorTexts';
import {
  callTyped,
  closeIfInFront,
  closeMessagesOf,
  fetchForAccount,
  LATER,
  showMessageDelayed,
  waitUntilInFront,
  withSpinner,
  withTimeout,
  type Saga,
} from '../../kit';
import { askUser } from './askUser';
import {
  findDuplicates,
  finishImmediateOrder,
  hasUnsentChanges,
  type Duplicate,
} from './duplicateOrders';
import type { CreateRequest } from './orderRequests';
import { duplicatesQuestion, listIds } from './orderTexts';
import { withListReload } from './reloadLists';
import {
  createOrFind,
  forgetUnconfirmed,
  rememberHighestId,
  rememberPlaced,
} from './unconfirmedOrders';

type Placement = {
  orders: BookingOrder[];
  /** Uploads the files, and returns the requests that create the bookings. */
  prepare: (orders: BookingOrder[]) => Promise<CreateRequest[]>;
  describe: (bookings: Booking[]) => string;
  /** Opens the list of bookings after the order, instead of the details of the new booking. */
  opensList?: boolean;
  onPlaced?: () => void;
  onFinish?: (isPlaced: boolean) => void;
};

export const placeOrder = withListReload(
  ['BOOKING_GET_MY_BOOKING'],
  function* ({ orders, prepare, describe, opensList, onPlaced, onFinish }: Placement) {
    const form = { id: Router.sceneId(), key: Router.currentScene() };
    let isPlaced = false;
    try {
      const duplicates = yield* withSpinner('BOOKING_SET_LOADING', findDuplicates(orders));
      const placedBefore = yield* selectPlaced(orders, duplicates);
      if (!placedBefore) return;

      // An earlier attempt has created an immediate booking, without the latest changes. Open the
      // screen that waits for its interpreter, but keep the form, which has these changes.
      const immediate = outdatedBookings(placedBefore).find(({ is_immediate }) => is_immediate);
      if (immediate && !opensList) {
        openImmediateWait(immediate);
        yield* finishImmediateOrder(orders[0], { booking: immediate, lacksChanges: true });
        return;
      }

      const missing = orders.filter((order) => !placedBefore.some((each) => each.order === order));
      const steps = createBookings(missing, prepare, placedBefore);
      const bookings = yield* withSpinner('BOOKING_SET_LOADING', steps);
      isPlaced = true;
      forgetUnconfirmed(duplicates.map(({ earlier }) => earlier));
      rememberHighestId(bookings);

      const opensDetails = !opensList && bookings.length === 1;
      const shown = opensDetails ? yield* fetchDetails(bookings[0]) : undefined;
      onPlaced?.();
      AppStore.dispatch({ type: 'BOOKING_SET_CREATE_BOOKING_RESULT', result: orders.at(-1)! });
      // Remove the list's filter: it could hide the new bookings.
      if (AppStore.getState().user.bookingViewPreference)
        AppStore.dispatch({ type: 'USER_SET_BOOKING_USER_VIEW_PREFERENCE', payload: null });
      showMessageDelayed('success', describe(bookings), { wait: LATER });
      yield* leaveForm(form, shown);
    } finally {
      onFinish?.(isPlaced);
    }
  },
);

/**
 * Returns the earlier orders that needn't be placed again. Asks the user about new orders that only
 * resemble an earlier one. Returns undefined if the form must stay open.
 */
function* selectPlaced(
  orders: BookingOrder[],
  duplicates: Duplicate[],
): Saga<Duplicate[] | undefined> {
  const identical = duplicates.filter(({ isIdentical }) => isIdentical);
  const similar = duplicates.filter(({ isIdentical }) => !isIdentical);
  if (!similar.length || identical.length === orders.length) return identical;
  const answer = yield* askUser(duplicatesQuestion(similar));
  const isKnown = similar.every(({ bookings }) => bookings);
  if (answer === 'yes') {
    if (isKnown) return identical;
    // The first check couldn't tell whether the earlier order was placed. Check again, so that it
    // isn't placed twice.
    const rechecked = yield* findDuplicates(orders);
    return rechecked.filter(({ isIdentical }) => isIdentical);
  }
  // Keep the form open if the user closed the question without an answer, or if it is still unknown
  // whether the earlier order was placed.
  return answer === 'no' && isKnown ? duplicates : undefined;
}

/** Returns the bookings from earlier attempts that lack the user's latest changes to the order. */
const outdatedBookings = (placedBefore: Duplicate[]): Booking[] =>
  placedBefore.filter(hasUnsentChanges).flatMap(({ bookings = [] }) => bookings);

type Outcome = { request: CreateRequest; bookings?: Booking[]; failure?: unknown };

function* send(request: CreateRequest): Saga<Outcome> {
  try {
    return { request, bookings: yield* createOrFind(request) };
  } catch (failure) {
    if (failure === SESSION_ENDED) throw failure;
    return { request, failure };
  }
}

/**
 * Sends the orders that no earlier attempt has placed, and returns all bookings. Throws if an order
 * fails, or if an earlier booking lacks the user's latest changes: the form then stays open.
 */
function* createBookings(
  missing: BookingOrder[],
  prepare: Placement['prepare'],
  placedBefore: Duplicate[],
): Saga<Booking[]> {
  const requests = missing.length ? yield* callTyped(prepare, missing) : [];
  const outcomes: Outcome[] = yield all(requests.map((request) => call(send, request)));
  const bookings = [...placedBefore, ...outcomes].flatMap((each) => each.bookings ?? []);
  const failed = outcomes.filter(({ failure }) => failure);
  const outdated = outdatedBookings(placedBefore);
  if (!failed.length && !outdated.length) return bookings;

  // The form stays open, for example because the server has rejected one language of a translation.
  // Remember the accepted orders, so that the next attempt doesn't repeat them.
  for (const { request, bookings: created } of outcomes)
    if (created) for (const order of request.orders) rememberPlaced(order, created);
  if (!bookings.length) throw failed[0].failure;
  const reasons = failed.map(
    ({ request, failure }) => `${languageOf(request.orders[0])}: ${errorDetails(failure)}`,
  );
  if (outdated.length)
    reasons.push(get('ORDERED_WITHOUT_CHANGES', { bookingId: listIds(outdated) }));
  throw userError([`${get('BOOKING_ID')}: ${listIds(bookings)}`, ...reasons].join('\n'));
}

const languageOf = ({ from_language_id, toLanguages }: PickedOrder) =>
  languageById(toLanguages?.[0]?.id ?? from_language_id).language;

const DETAILS_TIMEOUT_MS = 10_000;

/** Returns undefined if the details don't arrive in time: the list of bookings then opens instead. */
function* fetchDetails(booking: Booking): Saga<Booking | undefined> {
  // Don't load the details of an immediate booking: the wait for its interpreter starts at once.
  if (booking.is_immediate) return booking;
  const request = () => withTimeout(DETAILS_TIMEOUT_MS, BookingApi.getBookingById(booking.id));
  return yield* withSpinner('BOOKING_SET_LOADING', fetchForAccount(request));
}

/**
 * Closes the form of a placed order, and opens the new booking or the list, unless the user has
 * left the form.
 */
function* leaveForm(
  form: { id: string | undefined; key: string | undefined },
  booking: Booking | undefined,
) {
  closeMessagesOf(form.id);
  // Wait until the user has closed all messages over the form: opening the next scene would close
  // them unread.
  yield* waitUntilInFront(form.key);
  if (!closeIfInFront(form.id)) return;
  closePreviousSteps();
  if (booking?.is_immediate) openImmediateWait(booking);
  else if (booking) Router.open('bookingDetails', { booking });
  else Router.open('customerMyBooking');
}

/** The scenes that can be open below the confirmation screen of an order, topmost first. */
const previousSteps = ['priceQuotation', 'createBookingFromClone', 'subBookingClone'];

export const closePreviousSteps = () => {
  for (const scene of previousSteps) if (Router.currentScene() === scene) Router.pop();
};

export const openImmediateWait = (booking: Booking) => {
  if (Config.ENV === 'PELMARAPP')
    AppStore.dispatch({ type: 'LANGUAGE_LINE_START_WAITING_INTERPRETER', payload: booking });
  else Router.open('bookingCounter', { booking });
};

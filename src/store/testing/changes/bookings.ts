/*
 * Describes how to test each action that changes a booking: who sends it, and a function that
 * creates its payload. These functions run only when a test calls them, because they add records
 * to the session's server or look for existing ones there. `orders` holds the customer's actions
 * and `jobs` the interpreter's; both are exported as one table.
 */
import type { ActionType } from '@/core/actionTypes';
import { dayjs } from '@/core/dates';
import { daysFromToday, formatDateTime } from '../../../../dev-server/clock';
import { bookingChange } from '../bookingChange';
import { byCustomer, byInterpreter, KARIN, SAMIRA, session, stateAfter } from './session';
import type { TestedAction } from './session';

/**
 * Four days ahead, so that the bookings lie in the future. The first ten characters are the date:
 * '2030-01-05 00:00:00' becomes '2030-01-05'.
 */
export const day = formatDateTime(daysFromToday(4, '00:00')).slice(0, 10);

const order = {
  type: 'phone',
  is_immediate: 0,
  from_language_id: 3,
  to_language_id: 72,
  date: day,
  time: '10:15:00',
  duration: 45,
};
const convey = { message: 'Hej', phone: '0701740605', email: '', additional_info: null, files: [] };
/**
 * `type` has to follow the spread, or 'phone' from `order` would remain.
 */
const messageOrder = { ...order, type: 'convey', convey };
const translationOrder = { ...order, type: 'text_translation', additional_text: 'Hej' };

/**
 * Adds a booking of the customer Karin. Returns a copy, which later changes on the server don't
 * affect.
 */
export const addBooking = (changes: object = {}) => {
  const due = `${day} 10:00:00`;
  // `changes` comes last and can replace the default time and customer, as `addPastBooking` does
  // with `due`.
  const booking = session.addBooking({ due, customer_id: KARIN, ...changes });
  return JSON.parse(JSON.stringify(booking)) as { id: number; [field: string]: any };
};

/**
 * The booking was due 64 minutes ago: at 12:00 it gets 10:56. It belongs to Samira, so that she
 * can report on it.
 */
export const addPastBooking = (status_id = 4) =>
  addBooking({
    status_id,
    translator_id: SAMIRA,
    type: 'physical',
    pays_travel: true,
    due: dayjs().subtract(64, 'minutes').format('YYYY-MM-DD HH:mm:ss'),
  });

/**
 * Skips bookings without a translation before calling `matches`, which can therefore read the
 * text's fields freely. The result is the server's own record, not a copy.
 */
const findTranslation = (matches: (text: any, booking: any) => unknown) =>
  session.server.data.bookings.find(
    (each) => each.text_translation && matches(each.text_translation, each),
  )!;

const quotedPrice = () => {
  // The cost is compared as text, so only exactly '0.00' counts as not yet priced.
  const seen = findTranslation(({ cost }) => cost !== '0.00');
  return { booking_id: seen.id, text_translation_id: seen.text_translation!.id, seen };
};

const orders: Partial<Record<ActionType, TestedAction>> = {
  BOOKING_CREATE_BOOKING: byCustomer(() => order),
  BOOKING_CREATE_CONVEYING_BOOKING: byCustomer(() => messageOrder),
  BOOKING_CREATE_TEXT_BOOKING: byCustomer(() => ({
    ...translationOrder,
    toLanguages: [{ id: 72 }],
  })),
  BOOKING_CREATE_MULTIPLE_BOOKING: byCustomer(() => ({ bookings: [order] })),
  BOOKING_CREATE_RECURRING_BOOKING: byCustomer(() => ({
    ...order,
    repeat_frequency: 'daily',
    start_on_date: day,
    end_on_date: day,
    recurring_dates: [day],
  })),
  BOOKING_UPDATE_BOOKING: byCustomer(async () => {
    const booking = addBooking();
    // Loads the customer's bookings first, so that the app knows the booking that it is about to
    // change.
    await stateAfter({ type: 'BOOKING_GET_MY_BOOKING' });
    return bookingChange(booking, { duration: 75 });
  }),
  BOOKING_UPDATE_PHYSICAL_VIDEO: byCustomer(() => ({
    id: addBooking({ type: 'video_physical' }).id,
    address: 'Storgatan 1',
  })),
  BOOKING_CANCEL_BOOKING: byCustomer(() => addBooking()),
  CANCEL_BOOKING_AND_CREATE_CONVEY_BOOKING: byCustomer(() => {
    const currentBooking = addBooking();
    // Takes the target language out of the message, and replaces the duration of 45 with 30.
    const { to_language_id: _none, ...message } = { ...messageOrder, duration: 30 };
    return { newBooking: { booking_id: currentBooking.id, data: message }, currentBooking };
  }),
  BOOKING_ACCEPT_PRICE_TEXT_BOOKING: byCustomer(quotedPrice),
  BOOKING_REJECT_PRICE_TEXT_BOOKING: byCustomer(quotedPrice),
  REQUEST_RESUBMIT_FILE: byCustomer(
    () => {
      const completed = findTranslation((_text, { status_id }) => status_id === 4);
      const text_translation = {
        ...completed.text_translation,
        id: 9002,
        can_resubmit_file: false,
      };
      // The copy gets fixed ids, because `bookingId: 9001` below is set before this function runs.
      // The payload is the id of the translation, not of the booking. The copied `due` and
      // `customer_id` replace the defaults of `addBooking`.
      return addBooking({ ...completed, id: 9001, text_translation }).text_translation.id;
    },
    { bookingId: 9001 },
  ),
};

const findOffer = async (isReserved: boolean) => {
  const { bookings } = await stateAfter({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
  // `!!` turns a missing `reserved` into false, so such an offer counts as free.
  return bookings.missedBookings.find(({ reserved }) => !!reserved === isReserved);
};

const jobs: Partial<Record<ActionType, TestedAction>> = {
  GET_BOOKINGS_CONFLICT_WITH_BOOKING: byInterpreter(() => addBooking()),
  BOOKING_ACCEPT_BOOKING: byInterpreter(() => addBooking()),
  BOOKING_REJECT_BOOKING: byInterpreter(() => addBooking()),
  BOOKING_RESERVE_BOOKING: byInterpreter(() => findOffer(false)),
  BOOKING_UNRESERVE_BOOKING: byInterpreter(() => findOffer(true)),
  BOOKING_REJECT_PLANNED_BOOKING: {
    userId: 202,
    // The planned interpreter must be the one who sends the action. That is user 202 here, so
    // `byInterpreter`, which stands for Samira, doesn't fit.
    createPayload: () => ({ booking: addBooking({ status_id: 15, planned_translator_id: 202 }) }),
  },
  BOOKING_START_CONVEY: byInterpreter(() =>
    addBooking({ type: 'convey', convey, translator_id: SAMIRA, status_id: 2 }),
  ),
  BOOKING_END_CONVEY: byInterpreter(() => ({
    id: addBooking({ type: 'convey', convey, translator_id: SAMIRA, status_id: 3 }).id,
    type: 'convey',
    job_done: 1,
  })),
  BOOKING_SUBMIT_FILES_TEXT_BOOKING: byInterpreter(() => {
    const booking = findTranslation(
      (_text, { translator_id, status_id }) => translator_id === SAMIRA && status_id === 2,
    );
    // `id` is the translation's id, while `booking` holds the booking around it. The spread copies
    // only the top level; nested records are still shared with the server.
    return {
      id: booking.text_translation!.id,
      booking: { ...booking },
      submission_type: 'submited_for_review',
      files: [],
      translated_text: 'Hej',
      words_amount: 1,
    };
  }),
};

export const bookingActions = { ...orders, ...jobs };

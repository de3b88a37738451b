/*
 * Describes how to test the reports that follow a booking: session time, travel time, expenses and
 * feedback. The small builders turn a booking into the parts of a payload, and each entry adds a
 * past booking to give them. Edits send the first report through the app before they change it,
 * because they need the ids that the server assigned.
 */
import type { ActionType } from '@/core/actionTypes';
import { pickedFile } from '../pickedFile';
import { addPastBooking } from './bookings';
import { byCustomer, byInterpreter, KARIN, SAMIRA, session, stateAfter } from './session';
import type { TestedAction } from './session';

type Booking = { id: number };

const sessionTimeOf = (booking: Booking) => ({
  booking,
  bookingId: booking.id,
  session_time: '01:10:00',
  break_minutes: null,
  comment: '',
});

const journeyOf = ({ id }: Booking) => ({
  by_user_id: SAMIRA,
  entity_id: id,
  entity_type: 'bookings',
  travel_distance: 0,
  travel_time: 40,
  traveled_by: 'transit',
  comment: '',
  manual: true,
});

const travelFeeOf = ({ id }: Booking) => ({
  bookingId: id,
  type: 'inconvenience-travel-time-fee',
  name: 'Restid',
  description: '',
  price: 90,
  quantity: 1.5,
  unit: 'h',
});

const expenseOf = (booking: Booking) => ({
  booking,
  param: {
    type_id: 1,
    amount: '35.5',
    vat_amount: '2',
    vat_rate: 6,
    notes: 'Bus',
    attachments: [pickedFile('ticket.jpg', 'image/jpeg')],
  },
});

/**
 * Adds the expense and then loads the booking's expenses, in this order, so that the result
 * includes the server's ids. The booking is new, so its first expense is the one just added.
 */
const addExpense = async (booking: Booking) => {
  const { bookings } = await stateAfter(
    { type: 'BOOKING_ADD_EXPENSE', payload: expenseOf(booking) },
    { type: 'BOOKING_GET_EXPENSES', payload: booking.id },
  );
  return bookings.expenses[0];
};

/**
 * Starting a session and reporting someone as absent use a booking with status 3; the other
 * entries take the default, 4.
 */
export const reportActions: Partial<Record<ActionType, TestedAction>> = {
  BOOKING_SESSION_TIME: byInterpreter(() => addPastBooking(3)),
  BOOKING_UPDATE_SESSION_TIME: byInterpreter(() => sessionTimeOf(addPastBooking())),
  BOOKING_GET_COSTING: byCustomer(() => {
    // Kept in a variable, so that both parts name the same booking; a second call would add
    // another one.
    const booking = addPastBooking();
    return { booking, sessionTime: sessionTimeOf(booking) };
  }),
  BOOKING_CUSTOMER_ESCAPED: byInterpreter(() => addPastBooking(3)),
  BOOKING_TRANSLATOR_ESCAPED: byCustomer(() => addPastBooking(3)),

  BOOKING_SEND_TRAVEL_TIME: byInterpreter(() => ({ travelTime: journeyOf(addPastBooking()) })),
  BOOKING_EDIT_TRAVEL_TIME: byInterpreter(async () => {
    const travelTime = journeyOf(addPastBooking());
    await stateAfter({ type: 'BOOKING_SEND_TRAVEL_TIME', payload: { travelTime } });
    // Relies on the booking just added being the last in the server's list. Its travel time now
    // has an id, with which 40 minutes are changed to 50.
    const { id } = session.server.data.bookings.at(-1)!.travel_time!;
    return { travelTime: { ...travelTime, id, travel_time: 50 } };
  }),
  BOOKING_SAVE_SESSION_AND_TRAVEL_TIME: byInterpreter(() => {
    const booking = addPastBooking();
    return {
      booking,
      sessionTime: sessionTimeOf(booking),
      travelTime: journeyOf(booking),
      inconvenienceTime: travelFeeOf(booking),
    };
  }),

  BOOKING_ADD_EXPENSE: byInterpreter(() => expenseOf(addPastBooking())),
  BOOKING_EDIT_SINGLE_EXPENSE: byInterpreter(async () => {
    const booking = addPastBooking();
    const expense = await addExpense(booking);
    // Only the amount changes, from '35.5' to '40'; the rest is sent as it was.
    return { booking, expense, param: { ...expenseOf(booking).param, amount: '40' } };
  }),
  BOOKING_DELETE_EXPENSE_ATTACHMENT: byInterpreter(async () => {
    const booking = addPastBooking();
    const expense = await addExpense(booking);
    return { booking, expense, attachmentId: expense.attachments![0].id };
  }),

  FEEDBACK_SEND_FEEDBACK: byCustomer(() => {
    const booking = addPastBooking();
    const feedback = { review_to_id: SAMIRA, booking_id: booking.id, rating: 1, comment: 'Nej' };
    // Karin blocks the interpreter whom she rates, who is also the one assigned by
    // `addPastBooking`.
    const block = { user_id: KARIN, translator_id: SAMIRA };
    return { booking, params: { feedback, block } };
  }),
};

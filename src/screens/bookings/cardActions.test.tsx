import { configureStore } from '@reduxjs/toolkit';
import { renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { Alert } from 'react-native';
import { Provider } from 'react-redux';
import { Config } from '@/core/config';
import { BookingActions, type BookingAction } from '@/core/constants';
import { dayjs } from '@/core/dates';
import { app } from '@/core/testing/app';
import { useOffers } from '@/screens/interpreter/offers/accepting';
import type { Booking } from '@/store/bookings/records';
import { makeBooking } from './card/testing/bookings';
import { createActiveBookingHandler, handlePastBooking } from './cardActions';

const offers = { potentialBookings: { emergency: [], normal: [] } };
const store = configureStore({ reducer: { bookings: () => offers } });

const sheets = { cancelInSteps: jest.fn(), askReason: jest.fn() };
const alert = jest.spyOn(Alert, 'alert').mockReturnValue();

/**
 * The result of an action in one string: opened scenes, dispatched actions, sheets and questions.
 */
const outcome = () =>
  [
    ...app.scenes.map(({ key }) => key),
    ...app.actions,
    ...Object.entries(sheets).flatMap(([name, sheet]) => (sheet.mock.calls.length ? name : [])),
    ...alert.mock.calls.map(([, text]) => text),
  ].join(' ');

beforeEach(() => {
  jest.clearAllMocks();
  app.reset();
  Config.SCRIBONYX_URL = 'https://texts.example';
  app.state.user = { language: 'en' };
});

const text = (fields = {}): Partial<Booking> => ({
  type: 'text_translation',
  text_translation: { id: 9, ...fields },
});
const question = /^\d{4}-.*\n\nYou are about to cancel this booking$/;
const explanation = /^(?!You are about)./;
const customer = { isCustomer: true };
const interpreter = { isTranslator: true };

test.each<
  [
    expected: string | RegExp,
    user: object,
    action: BookingAction,
    booking: object,
    isEmergency?: boolean,
  ]
>([
  ['bookingDetails', customer, BookingActions.view, {}],
  ['bookingClone', customer, BookingActions.clone, {}],
  ['editBooking', customer, BookingActions.edit, {}],
  ['editConveyingService', customer, BookingActions.edit, { type: 'convey' }],
  ['editTextTranslation', customer, BookingActions.edit, text()],
  ['submitTextTranslation', interpreter, BookingActions.submitFile, text()],
  ['scribonyx', interpreter, BookingActions.submitFile, text({ is_scribonyx: true })],
  ['cancelInSteps', customer, BookingActions.cancel, {}],
  [question, customer, BookingActions.cancel, {}, true],
  [question, customer, BookingActions.cancel, text()],
  [question, interpreter, BookingActions.cancel, {}],
  [explanation, { ...interpreter, userEmploymentStatus: true }, BookingActions.cancel, {}],
  // The profile tells whether the interpreter is employed, as long as the server hasn't sent their
  // employment status.
  [
    explanation,
    { ...interpreter, userDetails: { translator_data: { is_employee: true } } },
    BookingActions.cancel,
    {},
  ],
  ['BOOKING_SESSION_TIME', interpreter, BookingActions.end, {}],
  // This modal asks for a confirmation.
  ['notificationModal', interpreter, BookingActions.customerDidNotCall, {}],
  ['BOOKING_START_CONVEY', interpreter, BookingActions.startConvey, {}],
  ['BOOKING_END_CONVEY', interpreter, BookingActions.doneConvey, {}],
])(
  'leads to %p for a current booking (user %j, action %s, booking %j)',
  (expected, user, actionType, changes, isEmergency = false) => {
    Object.assign(app.state.user, user);
    createActiveBookingHandler(isEmergency, sheets)({ data: makeBooking(changes), actionType });
    expect(outcome()).toEqual(
      expected instanceof RegExp ? expect.stringMatching(expected) : expected,
    );
  },
);

const over = { status_id: 4, due: dayjs().startOf('month').format('YYYY-MM-DD HH:mm:ss') };
const lastMonth = dayjs().subtract(1, 'month').format('YYYY-MM-DD HH:mm:ss');

test.each<[expected: string, action: BookingAction, booking: object]>([
  ['feedback', BookingActions.feedback, {}],
  ['sessionAndTravelTime', BookingActions.sessionAndTravelTime, {}],
  ['submitTextTranslation', BookingActions.submitFile, text({ is_scribonyx: true })],
  ['editSessionTimeModal', BookingActions.costing, {}],
  ['BOOKING_GET_COSTING', BookingActions.costing, { due: lastMonth }],
  ['BOOKING_GET_COSTING', BookingActions.costing, { status_id: 12 }],
  ['BOOKING_GET_COSTING', BookingActions.costing, text()],
  ['REQUEST_RESUBMIT_FILE', BookingActions.requestReSubmitFile, text()],
  ['', BookingActions.requestReSubmitFile, {}],
  // This modal asks for a confirmation.
  ['notificationModal', BookingActions.customerDidNotCall, {}],
])('leads to "%s" for a past booking (action %s, booking %j)', (expected, actionType, changes) => {
  handlePastBooking({ data: makeBooking({ ...over, ...changes }), actionType });
  expect(outcome()).toBe(expected);
});

test.each<[expected: string, action: BookingAction, booking: object]>([
  ['submitTextTranslation', BookingActions.submitFile, text()],
  ['scribonyx', BookingActions.submitFile, text({ is_scribonyx: true })],
  ['REQUEST_RESUBMIT_FILE', BookingActions.requestReSubmitFile, text()],
  ['editSessionTimeModal', BookingActions.costing, {}],
])(
  'leads to "%s" for a booking among the offers or on the dashboard (action %s, booking %j)',
  async (expected, actionType, changes) => {
    const wrapper = ({ children }: { children: ReactNode }) => (
      <Provider store={store}>{children}</Provider>
    );
    const { result } = await renderHook(() => useOffers(jest.fn()), { wrapper });
    result.current.handleAction({ data: makeBooking({ ...over, ...changes }), actionType });
    expect(outcome()).toBe(expected);
  },
);

test('opens Scribonyx at the booking', () => {
  const data = makeBooking(text({ is_scribonyx: true }));
  createActiveBookingHandler(false, sheets)({ data, actionType: BookingActions.submitFile });
  expect(app.scenes[0].params).toEqual({
    url: 'https://texts.example/go-to-booking?booking_id=5001&locale=en',
  });
});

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

/** What became of a wish: the scenes that opened, what the store was asked, the sheets and questions. */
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
const question = 'You are about to cancel this booking';
const refusal = expect.stringMatching(/^(?!You are about)./);
const customer = { isCustomer: true };
const interpreter = { isTranslator: true };

test.each<
  [expected: unknown, user: object, action: BookingAction, booking?: object, isEmergency?: boolean]
>([
  ['bookingDetails', customer, BookingActions.view],
  ['bookingClone', customer, BookingActions.clone],
  ['editBooking', customer, BookingActions.edit],
  ['editConveyingService', customer, BookingActions.edit, { type: 'convey' }],
  ['editTextTranslation', customer, BookingActions.edit, text()],
  ['submitTextTranslation', interpreter, BookingActions.submitFile, text()],
  ['scribonyx', interpreter, BookingActions.submitFile, text({ is_scribonyx: true })],
  ['cancelInSteps', customer, BookingActions.cancel],
  [question, customer, BookingActions.cancel, {}, true],
  [question, customer, BookingActions.cancel, text()],
  [question, interpreter, BookingActions.cancel],
  [refusal, { ...interpreter, userEmploymentStatus: true }, BookingActions.cancel],
  // While the agency is being asked, and where it can't be.
  [
    refusal,
    { ...interpreter, userDetails: { translator_data: { is_employee: true } } },
    BookingActions.cancel,
  ],
  ['BOOKING_SESSION_TIME', interpreter, BookingActions.end],
  // asks back first
  ['notificationModal', interpreter, BookingActions.customerDidNotCall],
  ['BOOKING_START_CONVEY', interpreter, BookingActions.startConvey],
  ['BOOKING_END_CONVEY', interpreter, BookingActions.doneConvey],
])(
  'among the current ones: %s (%j, %s, %j)',
  (expected, user, actionType, changes = {}, isEmergency = false) => {
    Object.assign(app.state.user, user);
    createActiveBookingHandler(isEmergency, sheets)({ data: makeBooking(changes), actionType });
    expect(outcome()).toEqual(expected);
  },
);

const over = { status_id: 4, due: dayjs().startOf('month').format('YYYY-MM-DD HH:mm:ss') };
const lastMonth = dayjs().subtract(1, 'month').format('YYYY-MM-DD HH:mm:ss');

test.each<[expected: string, action: BookingAction, booking?: object]>([
  ['feedback', BookingActions.feedback],
  ['sessionAndTravelTime', BookingActions.sessionAndTravelTime],
  ['submitTextTranslation', BookingActions.submitFile, text({ is_scribonyx: true })],
  ['editSessionTimeModal', BookingActions.costing],
  ['BOOKING_GET_COSTING', BookingActions.costing, { due: lastMonth }],
  ['BOOKING_GET_COSTING', BookingActions.costing, { status_id: 12 }],
  ['BOOKING_GET_COSTING', BookingActions.costing, text()],
  ['REQUEST_RESUBMIT_FILE', BookingActions.requestReSubmitFile, text()],
  ['', BookingActions.requestReSubmitFile],
  // asks back first
  ['notificationModal', BookingActions.customerDidNotCall],
])('among the past ones: "%s" (%s, %j)', (expected, actionType, changes = {}) => {
  handlePastBooking({ data: makeBooking({ ...over, ...changes }), actionType });
  expect(outcome()).toBe(expected);
});

test.each<[expected: string, action: BookingAction, booking?: object]>([
  ['submitTextTranslation', BookingActions.submitFile, text()],
  ['scribonyx', BookingActions.submitFile, text({ is_scribonyx: true })],
  ['REQUEST_RESUBMIT_FILE', BookingActions.requestReSubmitFile, text()],
  ['editSessionTimeModal', BookingActions.costing],
])(
  'among offers and what waits today: "%s" (%s, %j)',
  async (expected, actionType, changes = {}) => {
    const wrapper = ({ children }: { children: ReactNode }) => (
      <Provider store={store}>{children}</Provider>
    );
    const { result } = await renderHook(() => useOffers(jest.fn()), { wrapper });
    result.current.handleAction({ data: makeBooking({ ...over, ...changes }), actionType });
    expect(outcome()).toBe(expected);
  },
);

test('the web product opens at the booking', () => {
  const data = makeBooking(text({ is_scribonyx: true }));
  createActiveBookingHandler(false, sheets)({ data, actionType: BookingActions.submitFile });
  expect(app.scenes[0].params).toEqual({
    url: 'https://texts.example/go-to-booking?booking_id=5001&locale=en',
  });
});

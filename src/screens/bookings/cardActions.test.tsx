/*
 * Checks what the menu actions of booking cards cause: an opened scene, a dispatched action, a
 * sheet or a dialog. Three tables send bookings through the handler for current bookings, the one
 * for past bookings and the one that the dashboard's hook returns. Afterwards, everything that has
 * happened is joined into one string and compared as a whole, so an unexpected second effect fails
 * a row as well. The rows share the mocks and the app state, which are therefore reset before each
 * test.
 */
import { configureStore } from '@reduxjs/toolkit';
import { renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { Alert } from 'react-native';
import { Provider } from 'react-redux';
import { Config } from '@/core/config';
import { BookingActions, type BookingAction } from '@/core/constants';
import { dayjs } from '@/core/dates';
import { app } from '@/core/testing/app';
import { useOffers } from '@/screens/interpreter/offers/useOffers';
import type { Booking } from '@/store/bookings/records';
import { makeBooking } from './card/testing/bookings';
import { createActiveBookingHandler, handlePastBooking } from './cardActions';

/**
 * Created once, outside the reducer, so that the state keeps the same reference after every
 * action. A new object per call would look like a change to selectors.
 */
const offers = { potentialBookings: { emergency: [], normal: [] } };
const store = configureStore({ reducer: { bookings: () => offers } });

/**
 * The keys matter: outcome prints the name of a sheet as soon as its mock has been called.
 */
const sheets = { cancelInSteps: jest.fn(), askWhyNotConveyed: jest.fn() };
/**
 * No dialog opens and no button is pressed, so the rows see the question but not what follows a
 * yes. Clearing the mocks before each test drops the recorded calls and keeps this replacement.
 */
const alert = jest.spyOn(Alert, 'alert').mockReturnValue();

/**
 * Lists everything that an action has caused: opened scenes, dispatched actions, sheets and
 * dialogs.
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
  // A fresh object without a role, because the rows merge their user into it. If isTranslator were
  // left over from an earlier row, a customer who cancels would get the question instead of the
  // sheet.
  app.state.user = { language: 'en' };
});

const text = (fields = {}): Partial<Booking> => ({
  type: 'text_translation',
  text_translation: { id: 9, ...fields },
});
/**
 * Expects a text that starts with a year and a hyphen, then a blank line and the question. The dot
 * matches no line break, so the booking has to be described on one line, and the anchors rule out
 * other effects before or after the dialog.
 */
const question = /^\d{4}-.*\n\nYou are about to cancel this booking$/;
const explanation = /^(?!You are about)./;
const customer = { isCustomer: true };
const interpreter = { isTranslator: true };

// The booking column lists only the changes to the default booking, which is on site and assigned.
// Rows without the last column run as not immediate.
test.each<
  [
    title: string,
    expected: string | RegExp,
    user: object,
    action: BookingAction,
    booking: object,
    isEmergency?: boolean,
  ]
>([
  ['opens the details', 'bookingDetails', customer, BookingActions.view, {}],
  ['opens the form to copy a booking', 'bookingClone', customer, BookingActions.clone, {}],
  ['opens the form to change a booking', 'editBooking', customer, BookingActions.edit, {}],
  [
    'opens the form to change a message',
    'editConveyingService',
    customer,
    BookingActions.edit,
    { type: 'convey' },
  ],
  [
    'opens the form to change a translation',
    'editTextTranslation',
    customer,
    BookingActions.edit,
    text(),
  ],
  [
    'opens the form to submit a translation',
    'submitTextTranslation',
    interpreter,
    BookingActions.submitFile,
    text(),
  ],
  [
    'opens Scribonyx to submit a translation there',
    'scribonyx',
    interpreter,
    BookingActions.submitFile,
    text({ is_scribonyx: true }),
  ],
  [
    'opens the sheet in which a customer cancels a booking',
    'cancelInSteps',
    customer,
    BookingActions.cancel,
    {},
  ],
  [
    'asks customers before it cancels an immediate booking',
    question,
    customer,
    BookingActions.cancel,
    {},
    true,
  ],
  [
    'asks customers before it cancels a translation',
    question,
    customer,
    BookingActions.cancel,
    text(),
  ],
  [
    'asks interpreters before it cancels a booking',
    question,
    interpreter,
    BookingActions.cancel,
    {},
  ],
  [
    'explains to employed interpreters how to cancel',
    explanation,
    { ...interpreter, userEmploymentStatus: true },
    BookingActions.cancel,
    {},
  ],
  [
    'explains to employed interpreters how to cancel before the server has sent their employment status',
    explanation,
    { ...interpreter, userDetails: { translator_data: { is_employee: true } } },
    BookingActions.cancel,
    {},
  ],
  ['ends a session', 'BOOKING_SESSION_TIME', interpreter, BookingActions.end, {}],
  [
    'asks before it reports that the customer did not call',
    'notificationModal',
    interpreter,
    BookingActions.customerDidNotCall,
    {},
  ],
  [
    'starts to convey a message',
    'BOOKING_START_CONVEY',
    interpreter,
    BookingActions.startConvey,
    {},
  ],
  [
    'reports that a message was conveyed',
    'BOOKING_END_CONVEY',
    interpreter,
    BookingActions.doneConvey,
    {},
  ],
])(
  '%s (menu of a current booking)',
  (_title, expected, user, actionType, changes, isEmergency = false) => {
    // Has to happen before the action runs, because cancelling looks up the user at that moment.
    // Whether the booking is immediate is fixed earlier, when the handler is created, so each row
    // creates its own.
    Object.assign(app.state.user, user);
    createActiveBookingHandler(isEmergency, sheets)({ data: makeBooking(changes), actionType });
    expect(outcome()).toEqual(
      expected instanceof RegExp ? expect.stringMatching(expected) : expected,
    );
  },
);

/**
 * The first of the month is in the current month on whatever day the tests run. Costing therefore
 * asks for the session time first, unless a row overrides the date or the status.
 */
const over = { status_id: 4, due: dayjs().startOf('month').format('YYYY-MM-DD HH:mm:ss') };
/**
 * Day.js stays within the shorter month: 31 March minus one month is the last day of February, not
 * a day in March.
 */
const lastMonth = dayjs().subtract(1, 'month').format('YYYY-MM-DD HH:mm:ss');

// Here, a finished translation opens the form even if it is marked for Scribonyx, because the past
// handler opens that scene without looking at the mark.
test.each<[title: string, expected: string, action: BookingAction, booking: object]>([
  ['opens the feedback form', 'feedback', BookingActions.feedback, {}],
  [
    'opens the form for session and travel time',
    'sessionAndTravelTime',
    BookingActions.sessionAndTravelTime,
    {},
  ],
  [
    'opens the form to submit a translation',
    'submitTextTranslation',
    BookingActions.submitFile,
    text({ is_scribonyx: true }),
  ],
  ['shows the session time before the costs', 'editSessionTimeModal', BookingActions.costing, {}],
  [
    'loads the costs if the booking was last month',
    'BOOKING_GET_COSTING',
    BookingActions.costing,
    { due: lastMonth },
  ],
  [
    'loads the costs if the booking was cancelled',
    'BOOKING_GET_COSTING',
    BookingActions.costing,
    { status_id: 12 },
  ],
  ['loads the costs if it is a translation', 'BOOKING_GET_COSTING', BookingActions.costing, text()],
  [
    'requests a corrected translation',
    'REQUEST_RESUBMIT_FILE',
    BookingActions.requestReSubmitFile,
    text(),
  ],
  [
    'requests no corrected translation if it is an interpretation',
    '',
    BookingActions.requestReSubmitFile,
    {},
  ],
  [
    'asks before it reports that the customer did not call',
    'notificationModal',
    BookingActions.customerDidNotCall,
    {},
  ],
])('%s (menu of a past booking)', (_title, expected, actionType, changes) => {
  handlePastBooking({ data: makeBooking({ ...over, ...changes }), actionType });
  expect(outcome()).toBe(expected);
});

// Unlike the menu of a past booking, the dashboard sends a finished translation to Scribonyx if it
// is marked for it.
test.each<[title: string, expected: string, action: BookingAction, booking: object]>([
  [
    'opens the form to submit a translation',
    'submitTextTranslation',
    BookingActions.submitFile,
    text(),
  ],
  [
    'opens Scribonyx to submit a translation there',
    'scribonyx',
    BookingActions.submitFile,
    text({ is_scribonyx: true }),
  ],
  [
    'requests a corrected translation',
    'REQUEST_RESUBMIT_FILE',
    BookingActions.requestReSubmitFile,
    text(),
  ],
  ['shows the session time before the costs', 'editSessionTimeModal', BookingActions.costing, {}],
])('%s (completed booking on the dashboard)', async (_title, expected, actionType, changes) => {
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>{children}</Provider>
  );
  const { result } = await renderHook(() => useOffers(jest.fn()), { wrapper });
  result.current.handleAction({ data: makeBooking({ ...over, ...changes }), actionType });
  expect(outcome()).toBe(expected);
});

test('opens the page of the booking in Scribonyx, in the language of the device', () => {
  const data = makeBooking(text({ is_scribonyx: true }));
  createActiveBookingHandler(false, sheets)({ data, actionType: BookingActions.submitFile });
  // 5001 is the default id of makeBooking. The locale is the part of the device's locale before
  // the hyphen, so en-US would become en.
  expect(app.scenes[0].params).toEqual({
    url: 'https://texts.example/go-to-booking?booking_id=5001&locale=en',
  });
});

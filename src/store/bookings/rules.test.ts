import { Config } from '@/core/config';
import { BookingStatus } from '@/core/constants';
import { app } from '@/core/testing/app';
import type { Booking } from './records';
import { BookingRules } from './rules';

const ME = 7;
const people = {
  customer: {
    isCustomer: true,
    isTranslator: false,
    userDetails: { id: ME, customer_data: { allow_show_invoices: true } },
  },
  interpreter: {
    isCustomer: false,
    isTranslator: true,
    userDetails: { id: ME, translator_data: { id: 70 } },
  },
};
type Person = keyof typeof people;
const signInAs = (person: Person) => void (app.state.user = { language: 'en', ...people[person] });

const paying = { travel_setting: { pay_travel_time: true } };
const invoices = { expense_setting: { pay_expenses: true } };

/** A completed booking from ten days ago, with all fields that the rules read. */
const booking = (more: Partial<Booking>): Booking => ({
  id: 5001,
  type: 'phone',
  status_id: 4,
  status: { code: '', name: '', status_id: more.status_id } as Booking['status'],
  due: '2027-03-10 10:00:00',
  duration: 60,
  customer_id: ME,
  customer: { name: 'Karin' },
  assigned_translator: { name: 'Samira' },
  feedback: [],
  salary_settings: [{ salary_setting: paying }],
  travel_time: [],
  text_translation: more.type === 'text_translation' ? { id: 1, status: 3 } : null,
  ...more,
});

const { bookingType, isCancellable, isBookingMoreThan72hours, ...rest } = BookingRules;
const offers: Record<string, (booking: Booking, setting: object) => boolean> = rest;

const allowedActions = (person: Person, more: Partial<Booking>) => {
  signInAs(person);
  return Object.entries(offers)
    .filter(([, rule]) => rule(booking(more), { ...paying, ...invoices }))
    .map(([name]) => name.replace(/^show/, ''))
    .join(' ');
};

beforeEach(() => {
  jest.useFakeTimers({ now: new Date('2027-03-20T12:00:00') });
  for (const name of ['DUPLICATE_BOOKING', 'TRAVEL_TIME_REPORT', 'COST_PDF'] as const)
    delete Config[name];
  delete Config.SHOW_CUSTOMER_DID_NOT_CALL;
});
afterEach(() => jest.useRealTimers());

const { pending, assigned, started, completed, canceled, lateCanceled, planned } = BookingStatus;
const { offered: proposed, toBePlanned, expired, notCarriedOutCustomer } = BookingStatus;
const { lateCancelledCustomer, lateCancelledCustomerTranslator } = BookingStatus;

// oxfmt-ignore
test.each<[Person, Booking['type'], number, string]>([
  ['customer', 'phone', pending, 'CloneBooking EditBooking CancelBooking'],
  ['customer', 'phone', assigned, 'CloneBooking EditBooking CancelBooking'],
  ['customer', 'physical', toBePlanned, 'CloneBooking EditBooking CancelBooking'],
  ['customer', 'video', planned, 'CloneBooking EditBooking CancelBooking'],
  ['customer', 'convey', proposed, 'EditBooking CancelBooking'],
  ['customer', 'text_translation', assigned, 'EditBooking CancelBooking'],
  ['customer', 'phone', started, 'isTranslatorEscaped CloneBooking EndSession'],
  ['customer', 'phone', completed, 'CloneBooking Feedback SessionTime Costing'],
  ['customer', 'text_translation', completed, 'Feedback Costing TextBookingCosting ResubmitFile'],
  ['customer', 'text_translation', notCarriedOutCustomer, 'TextBookingCosting'],
  ['customer', 'phone', lateCanceled, 'CloneBooking Costing'],
  ['customer', 'phone', lateCancelledCustomer, 'CloneBooking Costing'],
  ['customer', 'phone', expired, 'CloneBooking'],

  ['interpreter', 'phone', pending, 'AcceptBooking RejectBooking'],
  ['interpreter', 'phone', proposed, 'AcceptBooking'],
  ['interpreter', 'physical', planned, 'RejectPlannedBooking'],
  ['interpreter', 'phone', assigned, 'CancelBooking'],
  ['interpreter', 'text_translation', assigned, ''],
  ['interpreter', 'phone', started, 'isCustomerEscaped EndSession'],
  ['interpreter', 'phone', completed, 'Feedback SessionTime CustomerDidNotCall'],
  ['interpreter', 'convey', completed, 'Feedback SessionTime'],
  ['interpreter', 'text_translation', completed, 'Feedback checkTranslatedFile SubmitFile'],
  ['interpreter', 'physical', completed, 'Feedback SessionTime TravelTime TravelTime2 EditTravelTime2 Expense CustomerDidNotCall'],
  ['interpreter', 'video_physical', notCarriedOutCustomer, 'TravelTime TravelTime2 EditTravelTime2 Expense'],
  ['interpreter', 'physical', lateCancelledCustomerTranslator, 'TravelTime TravelTime2 EditTravelTime2 Expense'],
  ['interpreter', 'physical', lateCanceled, 'Expense'],
  ['interpreter', 'phone', notCarriedOutCustomer, ''],
])('offers the %s only the allowed actions for a booking of the type %s in status %i', (person, type, status_id, expected) => {
  expect(allowedActions(person, { type, status_id })).toBe(expected);
});

const before = { due: '2027-02-28 23:00:00' };
const onSite = { type: 'physical', status_id: completed } as const;

// oxfmt-ignore
test.each<[string, Person, Partial<Booking>, string]>([
  ['a colleague has ordered the booking', 'customer', { status_id: started, customer_id: 8 }, 'isTranslatorEscaped CloneBooking'],
  ['the booking was already reviewed', 'customer', { feedback: [{ review_from_id: ME }] }, 'CloneBooking SessionTime Costing'],
  ['there is no interpreter to review', 'customer', { assigned_translator: {} }, 'CloneBooking SessionTime Costing'],
  ['the booking of a customer was over a year ago', 'customer', { due: '2026-01-01 10:00:00' }, 'CloneBooking Feedback SessionTime'],
  ['the booking of an interpreter was 45 days ago', 'interpreter', { due: '2027-02-03 08:00:00' }, 'Feedback SessionTime'],
  ['the booking of an interpreter was 46 days ago', 'interpreter', { due: '2027-02-02 23:00:00' }, 'SessionTime'],
  ['the booking was in the month before', 'interpreter', { ...onSite, ...before }, 'Feedback SessionTime TravelTime TravelTime2'],
  ['travel was reported', 'interpreter', { ...onSite, travel_time: { id: 1 } }, 'Feedback SessionTime EditTravelTime EditTravelTime2 Expense CustomerDidNotCall'],
  ['travel was reported the month before', 'interpreter', { ...onSite, ...before, travel_time: [{ id: 1 }] }, 'Feedback SessionTime'],
  ['the settings of the booking pay no travel', 'interpreter', { ...onSite, salary_settings: { salary_setting: null } }, 'Feedback SessionTime TravelTime2 EditTravelTime2 Expense CustomerDidNotCall'],
  ['an interpreter is waiting on site', 'interpreter', { type: 'physical', status_id: started, is_booking_due_greater_than_10_minutes: true }, 'isCustomerEscaped EndSession CustomerDidNotCall'],
  ['a translation was submitted five times', 'interpreter', { type: 'text_translation', text_translation: { id: 1, translator_resubmit_attempt: 5 } }, 'Feedback checkTranslatedFile SubmitFile'],
  ['a translation was submitted six times', 'interpreter', { type: 'text_translation', text_translation: { id: 1, translator_resubmit_attempt: 6 } }, 'Feedback'],
  ['a translation was returned for another try', 'interpreter', { type: 'text_translation', text_translation: { id: 1, status: 9, translator_resubmit_attempt: 6 } }, 'Feedback checkTranslatedFile SubmitFile'],
  ['the customer has cancelled a translation', 'interpreter', { type: 'text_translation', status_id: canceled, text_translation: { id: 1, status: 2 } }, ''],
])('offers only the allowed actions when %s', (_case, person, more, expected) => {
  expect(allowedActions(person, more)).toBe(expected);
});

test('hides the actions of a booking only when their setting is "false"', () => {
  const all = () => [allowedActions('customer', {}), allowedActions('interpreter', onSite)];
  const usual = all();
  const names = ['DUPLICATE_BOOKING', 'TRAVEL_TIME_REPORT', 'COST_PDF'] as const;
  const set = (value: string) => {
    for (const name of [...names, 'SHOW_CUSTOMER_DID_NOT_CALL'] as const) Config[name] = value;
  };
  set('0');
  expect(all()).toEqual(usual);
  set('false');
  expect(all()).toEqual(['Feedback SessionTime', 'Feedback SessionTime Expense']);
});

test('shows customers the costs unless the invoice settings are empty', () => {
  signInAs('customer');
  expect([undefined, null, {}].map((each) => BookingRules.showCosting(booking({}), each))).toEqual([
    true,
    true,
    false,
  ]);
});

test('shows interpreters the expenses only if the invoice settings contain them', () => {
  signInAs('interpreter');
  const settings = [undefined, {}, { expense_setting: null }, { expense_setting: {} }];
  expect(settings.map((each) => BookingRules.showExpense(booking(onSite), each))).toEqual([
    false,
    false,
    false,
    true,
  ]);
});

test('allows a cancellation until 24 hours before the start', () => {
  const isAllowed = (due: string) => isCancellable(booking({ due }));
  expect(isAllowed('2027-03-21 12:00:00')).toBe(true);
  expect(isAllowed('2027-03-21 11:59:59')).toBe(false);
  // Daylight saving time begins in the night before the booking, which makes it an hour shorter.
  jest.setSystemTime(new Date('2027-03-27T12:00:00'));
  expect(isAllowed('2027-03-28 12:59:59')).toBe(false);
  expect(isAllowed('2027-03-28 13:00:00')).toBe(true);
});

test('counts a booking as more than 72 hours ahead only from a full minute more', () => {
  expect(isBookingMoreThan72hours('2027-03-23 12:00:59')).toBe(false);
  expect(isBookingMoreThan72hours('2027-03-23 12:01:00')).toBe(true);
});

test('lets interpreters report an absent customer after 3 minutes on site, otherwise at the end', () => {
  signInAs('interpreter');
  const isMissing = (type: Booking['type'], now: string) => {
    jest.setSystemTime(new Date(now));
    return BookingRules.isCustomerEscaped(booking({ type, status_id: started }));
  };
  expect(isMissing('physical', '2027-03-10T10:03:00.000')).toBe(false);
  expect(isMissing('physical', '2027-03-10T10:03:00.001')).toBe(true);
  expect(isMissing('video_physical', '2027-03-10T11:00:00.000')).toBe(false);
  expect(isMissing('video_physical', '2027-03-10T11:00:00.001')).toBe(true);
});

test('gives each booking type its own name', () => {
  const types = ['phone', 'physical', 'video', 'video_skype', 'video_physical', 'convey'];
  signInAs('customer');
  const names = [...types, 'text_translation'].map(bookingType);
  expect(new Set(names).size).toBe(7);
  expect(names.join()).not.toMatch(/_|undefined/);
});

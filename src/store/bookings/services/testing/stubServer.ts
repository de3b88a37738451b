/*
 * Prepares the tests that import this module: the import itself registers the hooks. One stub
 * server runs for the whole test file, with user 7 and a token stored before the first test.
 * Before each test, the hooks reset the date, the server, the switches, the role and the bookings
 * state, so a test sets only what differs.
 */
import { Config } from '@/core/config';
import { AccountStore, TokenStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import { startStubServer } from '@/core/testing/stubServer';
import { BookingApi } from '..';
import { state } from '../../state';

/**
 * The cast gives up the argument and result types, so that tests can pass incomplete data. A
 * misspelt method name then fails only at run time.
 */
export const api = BookingApi as unknown as Record<string, (...args: unknown[]) => Promise<any>>;

/**
 * Assigned in `beforeAll`, so it is still undefined while test files load: read it only inside
 * tests and hooks.
 */
export let server: Awaited<ReturnType<typeof startStubServer>>;

export const core = '/api/v3/core';
export const financial = '/api/v3/financial';
export const bookingPath = `${core}/bookings/5`;

export const allTypes = 'physical,phone,video,video_physical,video_skype,convey,text_translation';
export const appendDue = '&append=is_booking_due_greater_than_10_minutes';
export const listInclude = 'video_booking,municipality_name,customer_type,booking_time_slots';
export const myBookingsInclude =
  'video_booking,municipality_name,customer_type,translator_levels,countries,booking_time_slots,language_pair_levels';
export const detailsInclude =
  'countries,travel_time,feedback,alternativeLanguages,customer,assigned_translator,specific_translators,video_booking,convey.files,text_translation.files,messages.files,issues.type,translator_trainings,notificationTypes,translator_levels,planned_translator.translator.translator_data,language_pair_levels';

/** Sets the role of the signed-in user, whose id is 7 in all tests. */
export const signInAs = (
  role: 'customer' | 'interpreter',
  bookingViewPreference: object | null = null,
) => {
  const isCustomer = role === 'customer';
  app.state.user = { language: 'sv', isCustomer, isTranslator: !isCustomer, bookingViewPreference };
};

export const setSwitches = (value: 'true' | 'false') => {
  for (const name of ['SHOW_SALARY', 'MULTIPLE_BOOKINGS', 'TWENTY_FOUR_HOUR_SETTING'] as const)
    Config[name] = value;
};

/** Mock only the date: requests need real timers. */
const realTimers = [
  'setTimeout',
  'clearTimeout',
  'setInterval',
  'clearInterval',
  'setImmediate',
  'clearImmediate',
  'nextTick',
  'queueMicrotask',
  'performance',
  'hrtime',
] as const;

beforeAll(async () => {
  server = await startStubServer();
  await AccountStore.setUserDetails({ id: 7 });
  await TokenStore.setUserToken({ id: 7, token_type: 'Bearer', access_token: 'abc' });
});
afterAll(() => server.stop());
beforeEach(() => {
  // Without a zone, the date is read as local time: it is noon on the last day of January wherever
  // the tests run.
  jest.useFakeTimers({ now: new Date('2027-01-31T12:00:00'), doNotFake: [...realTimers] });
  server.reset();
  setSwitches('false');
  signInAs('interpreter');
  // This is the initial object itself, not a copy. A change made in place would reach later tests.
  app.state.bookings = state;
});
afterEach(() => jest.useRealTimers());

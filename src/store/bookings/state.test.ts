/*
 * Runs the bookings module in a real session store: the tests dispatch actions, then read the
 * resulting state or what was cached on the device. They cover the splitting of offers, the
 * contact suggestions, the ownership of unsent orders and the reset.
 */
import { BookingCache } from '@/core/storage';
import { bookings as bookingsModule } from '.';
import { setUpSession } from '../testing/session';
import type { Booking } from './records';

const cache = new BookingCache();
const session = setUpSession({ modules: [bookingsModule] });
const bookings = () => session.store.getState().bookings;
const booking = (id: number, is_immediate?: boolean): Booking => ({
  id,
  type: 'phone',
  status_id: 2,
  is_immediate,
});

test("splits offers into immediate and other ones, and caches them with the user's id", async () => {
  // Booking 4 doesn't say whether it is immediate. It is in neither list below, but the cache
  // still contains it, because the offers are cached before they are split.
  const offered = [booking(1, false), booking(2, true), booking(3, false), booking(4)];
  session.store.dispatch({ type: 'BOOKING_SET_POTENTIAL_BOOKINGS', bookings: offered });
  expect(bookings().potentialBookings).toEqual({
    emergency: [offered[1]],
    normal: [offered[0], offered[2]],
  });
  const cached = await cache.getPotentialBooking();
  expect(cached).toEqual({ id: 201, data: JSON.stringify(offered) });
});

test('suggests each contact of earlier orders once, and none of another account', async () => {
  const [karin, desk] = [{ email: 'karin@example.com' }, { email: null, reference: 'VC-17' }];
  session.store.dispatch(bookingsModule.actions.setEmailsConfirmation([karin]));
  // The copy of `karin` is a different object with the same values: contacts are compared by their
  // fields, not by identity.
  session.store.dispatch(bookingsModule.actions.setEmailsConfirmation([desk, { ...karin }]));
  expect(bookings().emailsConfirmation).toEqual([karin, desk]);
  expect(await cache.getEmailsConfirmation()).toEqual([karin, desk]);
  session.store.dispatch({ type: 'USER_LOGOUT' });
  expect(bookings().emailsConfirmation).toEqual([]);
});

test.each([
  ['their user and tenant', 1],
  ['a user without tenants', undefined],
])('keeps unsent orders for %s, and hides them from others', (_whose, ownTenant) => {
  const { addLocalBooking } = bookingsModule.actions;
  const collected = [{ type: 'phone', from_language_id: 3 } as const];
  // Follows the order of a real change of account. The reset keeps the unsent orders, the new user
  // id stores them under the old owner and clears the tenant, and the tenant then selects the
  // orders to restore.
  const signIn = (id: number, tenantId?: number) => {
    session.store.dispatch({ type: 'BOOKING_RESET' });
    const userDetails = { ...session.store.getState().user.userDetails!, id };
    session.store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails });
    const tenant = { ...session.store.getState().user.tenant, id: tenantId! };
    // A user without tenants gets no such action, so the tenant stays null and the orders are kept
    // under the key `101 null`.
    if (tenantId) session.store.dispatch({ type: 'USER_SET_TENANT', payload: tenant });
    return bookings().localBookings;
  };
  const collect = () => session.store.dispatch(addLocalBooking(collected));
  signIn(101, ownTenant);
  collect();
  expect(signIn(101, ownTenant)).toEqual(collected);
  // Orders belong to the pair of user and tenant: changing either one, or both, must give an empty
  // list. The last step returns to the first pair and finds the orders again.
  expect(signIn(102, 1)).toEqual([]);
  expect(signIn(101, 2)).toEqual([]);
  expect(signIn(102, 2)).toEqual([]);
  expect(signIn(101, ownTenant)).toEqual(collected);
});

test('empties all booking lists when the user signs out or switches accounts', async () => {
  const mine = { emergency: [booking(1, true)], normal: [booking(2, false)], meta: null };
  const lists = {
    BOOKING_SET_MY_BOOKINGS: mine,
    BOOKING_SET_MY_EMERGENCY_BOOKINGS: mine.emergency,
    BOOKING_SET_POTENTIAL_BOOKINGS: mine.normal,
    BOOKING_SET_MISSED_BOOKING: mine.normal,
    BOOKING_SET_HISTORY_BOOKINGS: { data: { bookings: mine.normal } },
    BOOKING_SET_PLANNED_BOOKINGS: mine.normal,
    BOOKING_SET_BOOKINGS_TO_REPORT: mine.normal,
    BOOKING_SET_NEED_FEEDBACK: mine.normal,
  } as const;
  const filled = Object.entries(lists).map(([type, list]) => ({ type, bookings: list }));
  // These two actions carry their data in `payload`, not in `bookings`.
  for (const type of ['BOOKING_SET_EXPENSES', 'SET_BOOKING_LCR'])
    filled.push({ type, payload: mine.normal } as never);
  for (const type of ['BOOKING_SET_IS_POTENTIAL_LOADING', 'CONVEY_BOOKING_SET_LOADING'])
    filled.push({ type, payload: true } as never);
  for (const action of filled) session.store.dispatch(action as never);
  // Proves that the lists were filled, as the reset would otherwise have nothing to empty. The
  // actions store eleven ids: two in `myBookings` and one in each of nine other fields.
  expect(JSON.stringify(bookings()).match(/"id":/g)!.length).toBeGreaterThan(9);

  session.store.dispatch(bookingsModule.actions.reset());
  // The reset leaves `myBookings` without `meta`, unlike the initial state, where it is null. The
  // owner of the unsent orders and the orders of others survive, since `keepOnSignOut` names them.
  expect(bookings()).toEqual({
    ...bookingsModule.state,
    myBookings: { emergency: [], normal: [] },
    ordersUserId: 201,
    ordersOfOthers: expect.anything(),
  });
});

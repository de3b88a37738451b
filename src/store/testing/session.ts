import { AccountStore } from '@/core/storage';
import { anyBooking, type Booking as Kept } from '../../../agency/seed/booking';
import type { StoreModule } from '../kit';
import { closeChannel } from '../socketio/channel';
import { module as user } from '../user';
import type { User } from '../user/records';
import { openStore, startSession } from './signedIn';

export { until, untilConnected } from './signedIn';

/**
 * A phone with these modules beside the user's, and a back-end of its own. Before each test both
 * are new, and an interpreter, Samira (201), is signed in.
 */
export const openSession = <const Modules extends readonly StoreModule[]>(...modules: Modules) => {
  const openAll = () => openStore(user, ...modules);
  type Started = Awaited<ReturnType<typeof startSession>>;

  const session = {
    store: undefined as unknown as ReturnType<typeof openAll>,
    agency: undefined as unknown as Started['agency'],

    /** Makes somebody else of the agency the current account. */
    async signIn(id: number): Promise<User> {
      for (const account of await AccountStore.getAllUsers())
        await AccountStore.deactivate(account.id);
      const userDetails = await started.signIn(id);
      session.store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails });
      session.store.dispatch({ type: 'USER_SET_USER_TYPE', userType: Number(userDetails.type) });
      return userDetails;
    },

    /** Gives the agency one more booking: an order by phone for tomorrow, but for these fields. */
    book(changes: Partial<Kept> = {}): Kept {
      const { bookings } = session.agency.data;
      const booking = anyBooking({ id: Math.max(...bookings.map(({ id }) => id)) + 1, ...changes });
      bookings.push(booking);
      return booking;
    },

    /** What the back-end was asked, besides the profile and the question about maintenance. */
    asked: (part = '') =>
      session.agency
        .asked(part)
        .filter(({ path }) => !/\/core\/(settings|users\/profile)$/.test(path)),

    requests: (part?: string) =>
      session.asked(part).map(({ method, path }) => `${method} ${path.replace('/api/v3', '')}`),
  };

  let started: Started;
  beforeAll(async () => {
    started = await startSession();
    session.agency = started.agency;
  });
  afterAll(async () => {
    // It would go on connecting, and the tests would never end.
    closeChannel();
    await started.agency.stop();
  });
  beforeEach(async () => {
    started.reset();
    session.store = openAll();
    await session.signIn(201);
  });
  return session;
};

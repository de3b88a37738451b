import { AccountStore } from '@/core/storage';
import { pendingPhoneBooking, type Booking as Kept } from '../../../dev-server/seed/booking';
import type { StoreModule } from '../kit';
import { modules } from '../modules';
import { closeChannel } from '../socketio/channel';
import { user } from '../user';
import type { User } from '../user/records';
import { openStore, startSession, until } from './signedIn';

export { until, untilConnected } from './signedIn';

/** Messages, and whatever else the app does a moment later. */
const timers = new Set<ReturnType<typeof setTimeout>>();
const wait = setTimeout;
globalThis.setTimeout = ((...args: Parameters<typeof wait>) => {
  const timer = wait(...args);
  timers.add(timer);
  return timer;
}) as typeof setTimeout;

const setUpSession = <const Modules extends readonly StoreModule[]>(chosen: Modules) => {
  const openAll = () => openStore(...chosen);
  type Started = Awaited<ReturnType<typeof startSession>>;

  const session = {
    store: undefined as unknown as ReturnType<typeof openAll>,
    server: undefined as unknown as Started['server'],

    /** Makes both new, for somebody; it is done before each test. */
    async reset(id = 201) {
      endLast();
      started.reset();
      session.store = openAll();
      await session.signIn(id);
    },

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
    addBooking(changes: Partial<Kept> = {}): Kept {
      const { bookings } = session.server.data;
      const booking = pendingPhoneBooking({
        id: Math.max(...bookings.map(({ id }) => id)) + 1,
        ...changes,
      });
      bookings.push(booking);
      return booking;
    },

    /** What the back-end was asked, besides the profile and the question about maintenance. */
    requests: (part = '') =>
      session.server
        .requests(part)
        .filter(({ path }) => !/\/core\/(settings|users\/profile)$/.test(path)),

    /** Sends what arrives, while neither its answer nor anything else is heard until the agency heals. */
    async sendWithLostResponse(path: RegExp, send: () => unknown) {
      const { server } = session;
      const count = server.requests(path).length;
      server.dropResponses(path, 1);
      const release = server.hold(path);
      await send();
      await until(() => server.requests(path).length > count);
      server.fail(/^GET/, 0);
      release();
    },

    requestLines: (part?: string) =>
      session.requests(part).map(({ method, path }) => `${method} ${path.replace('/api/v3', '')}`),
  };

  let started: Started;
  beforeAll(async () => {
    started = await startSession();
    session.server = started.server;
  });
  afterAll(async () => {
    // It would go on connecting, and the tests would never end.
    closeChannel();
    await started.server.stop();
  });
  /** What the last test hasn't waited for would come in the middle of the next one, and pass for its own. */
  const endLast = () => {
    session.store?.dispatch({ type: 'ACCOUNT_LEFT' });
    timers.forEach(clearTimeout);
    timers.clear();
  };
  beforeEach(() => session.reset());
  return session;
};

/**
 * A phone with the whole store, as screens need it, and a back-end of its own. Before each test both
 * are new, and an interpreter, Samira (201), is signed in.
 */
export const openSession = () => setUpSession(modules);

/** The same with these modules beside the user's, to see how they work by themselves. */
export const openSessionOf = <const Modules extends readonly StoreModule[]>(...chosen: Modules) =>
  setUpSession([user, ...chosen]);

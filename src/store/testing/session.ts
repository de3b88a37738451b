import { AccountStore } from '@/core/storage';
import { anyBooking, type Booking as Kept } from '../../../agency/seed/booking';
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

const session = <const Modules extends readonly StoreModule[]>(chosen: Modules) => {
  const openAll = () => openStore(...chosen);
  type Started = Awaited<ReturnType<typeof startSession>>;

  const phone = {
    store: undefined as unknown as ReturnType<typeof openAll>,
    agency: undefined as unknown as Started['agency'],

    /** Makes both new, for somebody; it is done before each test. */
    async begin(id = 201) {
      endLast();
      started.reset();
      phone.store = openAll();
      await phone.signIn(id);
    },

    /** Makes somebody else of the agency the current account. */
    async signIn(id: number): Promise<User> {
      for (const account of await AccountStore.getAllUsers())
        await AccountStore.deactivate(account.id);
      const userDetails = await started.signIn(id);
      phone.store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails });
      phone.store.dispatch({ type: 'USER_SET_USER_TYPE', userType: Number(userDetails.type) });
      return userDetails;
    },

    /** Gives the agency one more booking: an order by phone for tomorrow, but for these fields. */
    book(changes: Partial<Kept> = {}): Kept {
      const { bookings } = phone.agency.data;
      const booking = anyBooking({ id: Math.max(...bookings.map(({ id }) => id)) + 1, ...changes });
      bookings.push(booking);
      return booking;
    },

    /** What the back-end was asked, besides the profile and the question about maintenance. */
    asked: (part = '') =>
      phone.agency
        .asked(part)
        .filter(({ path }) => !/\/core\/(settings|users\/profile)$/.test(path)),

    /** Sends what arrives, while neither its answer nor anything else is heard until the agency heals. */
    async sendUnheard(path: RegExp, send: () => unknown) {
      const { agency } = phone;
      const count = agency.asked(path).length;
      agency.lose(path, 1);
      const release = agency.hold(path);
      await send();
      await until(() => agency.asked(path).length > count);
      agency.fail(/^GET/, 0);
      release();
    },

    requests: (part?: string) =>
      phone.asked(part).map(({ method, path }) => `${method} ${path.replace('/api/v3', '')}`),
  };

  let started: Started;
  beforeAll(async () => {
    started = await startSession();
    phone.agency = started.agency;
  });
  afterAll(async () => {
    // It would go on connecting, and the tests would never end.
    closeChannel();
    await started.agency.stop();
  });
  /** What the last test hasn't waited for would come in the middle of the next one, and pass for its own. */
  const endLast = () => {
    phone.store?.dispatch({ type: 'ACCOUNT_LEFT' });
    timers.forEach(clearTimeout);
    timers.clear();
  };
  beforeEach(() => phone.begin());
  return phone;
};

/**
 * A phone with the whole store, as screens need it, and a back-end of its own. Before each test both
 * are new, and an interpreter, Samira (201), is signed in.
 */
export const openSession = () => session(modules);

/** The same with these modules beside the user's, to see how they work by themselves. */
export const openSessionOf = <const Modules extends readonly StoreModule[]>(...chosen: Modules) =>
  session([user, ...chosen]);

import { AccountStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import { mockDevice } from '@/platform/testing/mockDevice';
import { startDevServer, type DevServer } from '../../../dev-server';
import {
  pendingPhoneBooking,
  type Booking as ServerBooking,
} from '../../../dev-server/seed/booking';
import type { LoggedRequest } from '../../../dev-server/controls/networkControls';
import type { StoreModule } from '../kit';
import { modules as allModules } from '../modules';
import { closeChannel } from '../socketio/channel';
import { user as userModule } from '../user';
import type { User } from '../user/records';
import { connectApp, storeAccount } from './account';
import { openStore } from './openStore';
import { until } from './until';

export { until, untilConnected } from './until';

interface Options<Modules> {
  /** The store's modules besides `user`. By default, all modules. */
  modules?: Modules;
  /** The id of the user who is signed in before each test. `null` for no user. */
  user?: number | null;
  /**
   * Timers only advance with `jest.advanceTimersByTime`. Requests and `until` still take real time.
   */
  fakeTimers?: boolean;
}

/** The app's pending timers. They are cleared after each test. */
const timers = new Set<ReturnType<typeof setTimeout>>();
const startTimer = setTimeout;
globalThis.setTimeout = ((...args: Parameters<typeof startTimer>) => {
  const timer = startTimer(...args);
  timers.add(timer);
  return timer;
}) as typeof setTimeout;

/**
 * A signed-in app with its own server, both reset before each test. By default it has the whole
 * store, as screens need it, and the interpreter Samira (201) is signed in.
 */
export const setUpSession = <const Modules extends readonly StoreModule[] = typeof allModules>({
  modules = allModules as readonly StoreModule[] as Modules,
  user = 201,
  fakeTimers = false,
}: Options<Modules> = {}) => {
  const hasUser = modules.some(({ name }) => name === userModule.name);
  const storeModules: readonly StoreModule[] = hasUser ? modules : [userModule, ...modules];
  const openModules = () =>
    openStore(...(storeModules as readonly [typeof userModule, ...Modules]));
  let signInRequests: LoggedRequest[] = [];

  const session = {
    store: undefined as unknown as ReturnType<typeof openModules>,
    server: undefined as unknown as DevServer,

    async reset(id = user) {
      endTest();
      session.server.reset();
      signInRequests = [];
      app.reset();
      mockDevice.storage.clear();
      mockDevice.secureStorage.clear();
      mockDevice.connected = true;
      session.restart();
      if (id) await session.signIn(id);
    },

    /** Simulates a restart of the app, which keeps the data on the device. */
    restart() {
      session.store = openModules();
    },

    async storeAccount(id: number): Promise<User> {
      const userDetails = await storeAccount(session.server, id);
      signInRequests.push(session.server.requests().at(-1)!);
      return userDetails;
    },

    async signIn(id: number): Promise<User> {
      for (const account of await AccountStore.getAllUsers())
        await AccountStore.deactivate(account.id);
      const userDetails = await session.storeAccount(id);
      session.store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails });
      session.store.dispatch({ type: 'USER_SET_USER_TYPE', userType: Number(userDetails.type) });
      return userDetails;
    },

    /** Adds a booking to the server. By default, it is a pending phone meeting tomorrow. */
    addBooking(changes: Partial<ServerBooking> = {}): ServerBooking {
      const { bookings } = session.server.data;
      const booking = pendingPhoneBooking({
        id: Math.max(...bookings.map(({ id }) => id)) + 1,
        ...changes,
      });
      bookings.push(booking);
      return booking;
    },

    /** The app's requests, without those of `signIn` and the polling for maintenance. */
    requests: (part = '') =>
      session.server
        .requests(part)
        .filter(
          (request) =>
            !signInRequests.includes(request) && !request.path.endsWith('/core/settings'),
        ),

    /** The requests as lines of text, such as "GET /bookings". */
    requestLines: (part?: string) =>
      session.requests(part).map(({ method, path }) => `${method} ${path.replace('/api/v3', '')}`),

    /**
     * Sends a request whose response is lost. All reads fail as well, so that the app can't find
     * out whether the request arrived, until the test calls `server.clearFaults()`.
     */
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
  };

  /** Stops the sagas and timers that a test has left running: they would disturb the next test. */
  const endTest = () => {
    session.store?.dispatch({ type: 'ACCOUNT_LEFT' });
    timers.forEach(clearTimeout);
    timers.clear();
    if (fakeTimers) jest.clearAllTimers();
  };

  beforeAll(async () => {
    session.server = await startDevServer();
    connectApp(session.server);
    if (fakeTimers)
      jest.useFakeTimers({
        doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask', 'performance'],
      });
  });
  beforeEach(() => session.reset());
  afterAll(async () => {
    // Stop the sagas and the channel: Jest doesn't exit while they retry or reconnect.
    endTest();
    await session.server.stop();
    closeChannel();
  });
  return session;
};

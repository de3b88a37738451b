import { setTimeout as sleep } from 'node:timers/promises';
import { Config } from '@/core/config';
import { ActionTypes, type ActionType } from '@/core/actionTypes';
import { plugInStore, type Action } from '@/core/appStore';
import { AccountStore, TokenStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import { mockDevice } from '@/platform/testing/mockDevice';
import { appSettingsFor, startDevServer, type DevServer } from '../../../dev-server';
import { createAppStore, defineModule, type Mutations, type StoreModule } from '../kit';
import type { User } from '../user/records';
import { UserService } from '../user/service';

/** Workers answer in milliseconds; a busy machine takes its time. */
const LIMIT = 30_000;
const TURN = 20;
/** What takes longer than this is asked for at a slower pace. */
const SOON = 200;

let server: Awaited<ReturnType<typeof startDevServer>> | undefined;

/** Where the app stood when a wait was in vain. */
const standing = () => {
  const requests = server?.requests().map(({ method, path }) => `${method} ${path}`) ?? [];
  const last = requests.slice(-3).join(', ') || 'nothing';
  const scenes = app.scenes.map(({ key, params }) =>
    params?.label ? `${key} "${params.label}"` : key,
  );
  return `Asked last: ${last}\nOpen scenes: ${scenes.join(', ') || 'none'}`;
};

const reached = async <Value>(condition: () => Value): Promise<Value | undefined> => {
  let waited = 0;
  while (waited < LIMIT) {
    const value = condition();
    if (value) return value;
    const before = performance.now();
    if (waited < SOON) await new Promise((resolve) => setImmediate(resolve));
    else await sleep(10);
    // Time in which this process had no turn, on a machine that builds beside it, was no wait.
    waited += Math.min(performance.now() - before, TURN);
  }
  return undefined;
};

/** Waits for a condition; in vain, it leads to the line that called `wait`, and says what `alsoTell` does. */
export const waiting = <Value>(
  condition: () => Value,
  name: string,
  wait: (...args: any[]) => unknown,
  alsoTell = () => '',
): Promise<Value> => {
  const caller = { stack: '' };
  Error.captureStackTrace(caller, wait);
  return reached(condition).then((value) => {
    if (value) return value;
    const failure = new Error(`It never came to ${name}\n${standing()}${alsoTell()}`);
    failure.stack = caller.stack.replace(/^.*/, () => String(failure));
    throw failure;
  });
};

/** Waits for workers and their requests, which run on real time even where timers are a test's. */
export const until = <Value>(condition: () => Value): Promise<Value> =>
  waiting(condition, `${condition}`, until);

/** Waits where a test's clock has to run for a connection: however fast it does, sockets take their time. */
export const untilConnected = async (isReached: () => unknown) => {
  while (!isReached()) {
    jest.advanceTimersByTime(100);
    await sleep(5);
  }
};

/** Real modules on a store of their own, which hears every action, also those that others answer. */
export const openStore = <const Modules extends readonly StoreModule[]>(...modules: Modules) => {
  const dispatched: Action[] = [];
  const hear = (_state: object, action: Action) => void dispatched.push(action);
  const recorder = defineModule({
    name: 'recorder',
    state: {},
    actions: {},
    mutations: Object.fromEntries(
      Object.keys(ActionTypes).map((type) => [type, hear]),
    ) as Mutations<object>,
    sagas: [],
  });
  const store = createAppStore([...modules, recorder]);
  plugInStore(store as never);
  const types = () => dispatched.map(({ type }) => type);
  /** Waits until somebody has sent it. */
  const waitForAction = (awaited: ActionType): Promise<boolean> =>
    waiting(() => types().includes(awaited), awaited, waitForAction);
  return {
    ...store,
    dispatched,
    types,
    waitForAction,
  };
};

/** A back-end, of one's own unless another is named, and a phone on which people are signed in without their password. */
export const startSession = async (shared?: DevServer) => {
  const started = shared ?? (await startDevServer());
  server = started;
  Object.assign(Config, appSettingsFor(started.url));

  const reset = () => {
    started.reset();
    app.reset();
    mockDevice.storage.clear();
    mockDevice.secureStorage.clear();
    mockDevice.connected = true;
  };

  /** Makes somebody of the agency the current account; gives their profile. */
  const signIn = async (id: number): Promise<User> => {
    started.data.tokens.set(`token-${id}`, id);
    await AccountStore.setUserDetails({ id });
    await TokenStore.setUserToken({ id, token_type: 'Bearer', access_token: `token-${id}` });
    const { user } = await UserService.user();
    await AccountStore.setUserDetails(user);
    return user;
  };

  return { server: started, reset, signIn };
};

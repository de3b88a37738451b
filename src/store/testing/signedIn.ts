import { setTimeout as sleep } from 'node:timers/promises';
import { Config } from '@/core/config';
import { ActionTypes, type ActionType } from '@/core/actionTypes';
import { plugInStore, type Action } from '@/core/appStore';
import { AccountStore, TokenStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import { phone } from '@/platform/testing/phone';
import { settings, startAgency } from '../../../agency';
import { createAppStore, defineModule, type Mutations, type StoreModule } from '../kit';
import type { User } from '../user/records';
import { UserService } from '../user/services';

/** Waits for workers and their requests, which run on real time even where timers are a test's. */
export const until = async <Value>(condition: () => Value): Promise<Value> => {
  for (const end = performance.now() + 60_000; performance.now() < end;) {
    const value = condition();
    if (value) return value;
    await new Promise((resolve) => setImmediate(resolve));
  }
  throw new Error(`It never came to ${condition}`);
};

/** Waits where a test's clock has to run for a connection: however fast it does, sockets take their time. */
export const untilConnected = async (isReached: () => unknown) => {
  while (!isReached()) {
    jest.advanceTimersByTime(100);
    await sleep(5);
  }
};

/** Real modules on a store of their own, which hears every action, also those that others answer. */
export const openStore = <const Modules extends readonly StoreModule[]>(...modules: Modules) => {
  const heard: Action[] = [];
  const hear = (_state: object, action: Action) => void heard.push(action);
  const ear = defineModule({
    name: 'ear',
    state: {},
    actions: {},
    mutations: Object.fromEntries(
      Object.keys(ActionTypes).map((type) => [type, hear]),
    ) as Mutations<object>,
    sagas: [],
  });
  const store = createAppStore([...modules, ear]);
  plugInStore(store as never);
  const types = () => heard.map(({ type }) => type);
  return {
    ...store,
    heard,
    types,
    hears: (type: ActionType) => until(() => types().includes(type)),
  };
};

/** A back-end of one's own, and a phone on which people are signed in without their password. */
export const startSession = async () => {
  const agency = await startAgency();
  Object.assign(Config, settings(agency.url));

  const reset = () => {
    agency.reset();
    app.reset();
    phone.storage.clear();
    phone.secureStorage.clear();
    phone.connected = true;
  };

  /** Makes somebody of the agency the current account; gives their profile. */
  const signIn = async (id: number): Promise<User> => {
    agency.data.tokens.set(`token-${id}`, id);
    await AccountStore.setUserDetails({ id });
    await TokenStore.setUserToken({ id, token_type: 'Bearer', access_token: `token-${id}` });
    const { user } = await UserService.user();
    await AccountStore.setUserDetails(user);
    return user;
  };

  return { agency, reset, signIn };
};

import { app } from '@/core/testing/app';
import type { User } from '../user/records';
import { openStore, startSession, until } from './signedIn';
import { user as userModule } from '../user';

const openUser = () => openStore(userModule);

/** A phone with the user module alone, on which an interpreter, Samira (201), is signed in. */
export let store: ReturnType<typeof openUser>;
export let server: Awaited<ReturnType<typeof startSession>>['server'];
export let signIn: (id: number) => Promise<User>;
let reset: () => void;

export const user = () => store.getState().user;

/** What the back-end was asked since the sign-in, besides the question about maintenance. */
export const asked = () =>
  server
    .requests()
    .slice(1)
    .filter(({ path }) => !path.endsWith('/core/settings'));

export const requests = () =>
  asked().map(({ method, path }) => `${method} ${path.replace('/api/v3', '')}`);

/** The message in front once the half second has passed that messages take. */
export const message = () => {
  jest.advanceTimersByTime(500);
  const { key, params } = app.scenes.at(-1) ?? {};
  return key === 'notificationModal' ? `${params!.notificationType}: ${params!.label}` : undefined;
};

/** Dispatches, and waits until the spinner that the action raises is gone. */
export const run = async (
  action: Parameters<typeof store.dispatch>[0],
  flag: 'loading' | 'isFetching' | 'loadingProfPic' = 'loading',
) => {
  store.dispatch(action);
  await until(() => {
    jest.advanceTimersByTime(0);
    return !user()[flag];
  });
  // The steps that follow the spinner are taken by then.
  await new Promise((resolve) => setImmediate(resolve));
};

beforeAll(async () => {
  ({ server, signIn, reset } = await startSession());
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask', 'performance'] });
});
afterAll(() => server.stop());

beforeEach(async () => {
  jest.clearAllTimers();
  reset();
  store = openUser();
  const userDetails = await signIn(201);
  store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails });
  store.dispatch({ type: 'USER_SET_USER_TYPE', userType: Number(userDetails.type) });
});

import { app } from '@/core/testing/app';
import { setUpSession, until } from '../../testing/session';

/** A session with only the user module. Its timers are fake. */
export const session = setUpSession({ modules: [], fakeTimers: true });

export const user = () => session.store.getState().user;

export const samira = () => session.server.data.people.find(({ id }) => id === 201)!;

/**
 * Returns the type and the text of the message in front. Advances the timers first, because
 * messages open after a delay.
 */
export const message = () => {
  jest.advanceTimersByTime(500);
  const { key, params } = app.scenes.at(-1) ?? {};
  return key === 'notificationModal' ? `${params!.notificationType}: ${params!.label}` : undefined;
};

/** Dispatches an action, and waits until its spinner is gone. */
export const run = async (
  action: Parameters<typeof session.store.dispatch>[0],
  flag: 'loading' | 'isFetching' | 'loadingProfPic' = 'loading',
) => {
  session.store.dispatch(action);
  await until(() => {
    jest.advanceTimersByTime(0);
    return !user()[flag];
  });
  // Let the saga finish: it may have steps left after it has hidden the spinner.
  await new Promise((resolve) => setImmediate(resolve));
};

/** Waits 50 milliseconds in real time, in which a wrong request or response would arrive. */
export const waitForLateResponses = async () => {
  const end = performance.now() + 50;
  await until(() => performance.now() > end);
};

export const uploadServers = () =>
  session.requestLines().flatMap((request) => /(.*)\/signed-storage-url$/.exec(request)?.[1] ?? []);

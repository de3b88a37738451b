import { app } from '@/core/testing/app';
import { setUpSession, until } from '../../testing/session';

/** The user module alone, with fake timers. */
export const session = setUpSession({ modules: [], fakeTimers: true });

export const user = () => session.store.getState().user;

/** The message in front. Messages are shown after half a second, which this skips. */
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
  // Let the saga finish: it may have steps left after it has reset the flag.
  await new Promise((resolve) => setImmediate(resolve));
};

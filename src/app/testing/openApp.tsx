import { setTimeout as sleep } from 'node:timers/promises';
import { act } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import '@/store/testing/fastTimers';
import type { setUpSession } from '@/store/testing/session';
import { AppScenes } from '../router/AppScenes';

type Session = Pick<ReturnType<typeof setUpSession>, 'server' | 'store'>;

const QUIET_MS = 400;
const POLL_MS = 50;

/** Waits until the app has sent no request and opened no scene for a while. */
export const settle = ({ server }: Session) =>
  act(async () => {
    const describeState = () => `${server.requests().length} ${Router.currentScene()}`;
    let last = '';
    for (let quietMs = 0; quietMs < QUIET_MS; quietMs += POLL_MS) {
      const start = performance.now();
      await sleep(POLL_MS);
      // On a busy machine, the app may not have run at all during a long pause.
      const hadTime = performance.now() - start < 2 * POLL_MS;
      if (describeState() !== last || !hadTime) quietMs = 0;
      last = describeState();
    }
  });

/** Renders the whole app with its real navigation, and opens these scenes one after the other. */
export const openApp = async (session: Session, ...scenes: [SceneKey, object?][]) => {
  await render(<AppScenes />, session.store);
  await act(async () => Router.reset('root'));
  for (const [key, params] of scenes) await act(async () => Router.open(key, params));
  await settle(session);
};

/** Call this after each test with `openApp`: the next one would find its scenes still open. */
export const closeApp = () => act(async () => Router.reset('root'));

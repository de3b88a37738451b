import { setTimeout as sleep } from 'node:timers/promises';
import { app } from '@/core/testing/app';
import type { DevServer } from '../../../dev-server';

const TIMEOUT_MS = 30_000;

/** After this time, a waiting test checks its condition less often. */
const FAST_POLLING_MS = 200;

/**
 * Count at most 20 ms per check towards the timeout, so that a test doesn't fail because its
 * process has stalled.
 */
const MAX_STEP_MS = 20;

let server: DevServer | undefined;

/** Sets the server whose last requests are listed when a wait times out. */
export const setReportedServer = (started: DevServer) => void (server = started);

const describeApp = () => {
  const requests = server?.requests().map(({ method, path }) => `${method} ${path}`) ?? [];
  const last = requests.slice(-3).join(', ') || 'none';
  const scenes = app.scenes.map(({ key, params }) =>
    params?.label ? `${key} "${params.label}"` : key,
  );
  return `Last requests: ${last}\nOpen scenes: ${scenes.join(', ') || 'none'}`;
};

const poll = async <Value>(condition: () => Value): Promise<Value | undefined> => {
  let waited = 0;
  while (waited < TIMEOUT_MS) {
    const value = condition();
    if (value) return value;
    const before = performance.now();
    if (waited < FAST_POLLING_MS) await new Promise((resolve) => setImmediate(resolve));
    else await sleep(10);
    waited += Math.min(performance.now() - before, MAX_STEP_MS);
  }
  return undefined;
};

/**
 * Waits for a condition. After a timeout, the error's stack starts at the line in the test that
 * called `caller`.
 */
export const waitFor = <Value>(
  condition: () => Value,
  name: string,
  caller: (...args: any[]) => unknown,
  details = () => '',
): Promise<Value> => {
  const trace = { stack: '' };
  Error.captureStackTrace(trace, caller);
  return poll(condition).then((value) => {
    if (value) return value;
    const failure = new Error(`Timed out waiting for ${name}\n${describeApp()}${details()}`);
    failure.stack = trace.stack.replace(/^.*/, () => String(failure));
    throw failure;
  });
};

/** Waits for a condition in real time, even if Jest's timers are fake. */
export const until = <Value>(condition: () => Value): Promise<Value> =>
  waitFor(condition, `${condition}`, until);

/** Advances fake timers until the condition holds, with pauses in which sockets can connect. */
export const untilConnected = async (condition: () => unknown) => {
  while (!condition()) {
    jest.advanceTimersByTime(100);
    await sleep(5);
  }
};

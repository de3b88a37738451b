import { CrashReporter } from '@/core/crashReporter';
import { parsedError } from '@/core/http/serviceError';
import { get } from '@/i18n';
import { once, watchers, type Workers } from '.';
import { showOutcomeSoon, type About } from './outcomes';
import { sameAccount } from './sameAccount';
import { untilLeft } from './untilLeft';

type Worker = (action: any) => Generator<any, void, any>;

const ending = (table: Workers, wrap: (worker: Worker) => Worker) =>
  watchers(
    Object.fromEntries(
      Object.entries(table).map(([type, worker]) => [type, wrap(worker as Worker)]),
    ),
  );

const caught = (worker: Worker, onFailure: (failure: unknown, action: any) => void): Worker =>
  function* (action) {
    try {
      yield* worker(action);
    } catch (failure) {
      // A mistake of ours, unlike a failed request, must not pass unseen.
      if (failure instanceof TypeError) CrashReporter.recordError(failure);
      onFailure(failure, action);
    }
  };

const silently = (worker: Worker) => caught(worker, () => {});

const untilAccountLeft =
  (worker: Worker): Worker =>
  (action) =>
    untilLeft(() => worker(action));

/** Workers that leave what was there before when they fail. They end with the account. */
export const quiet = (table: Workers) =>
  ending(table, (worker) => silently(untilAccountLeft(worker)));

/**
 * The same for what belongs to the device or changes the account itself: a sign-in, a switch, a
 * sign-out and what has to be cleared away after it would else break off in the middle.
 */
export const lasting = (table: Workers) => ending(table, silently);

/** The `wait` of a message that gives the scenes time to change, in milliseconds. */
export const LATER = 1000;

/** What is said of somebody's bookings is not for whoever takes their place before it comes. */
export const tellSoon = (...[outcome, usual, about]: Parameters<typeof showOutcomeSoon>) =>
  showOutcomeSoon(outcome, usual, about, sameAccount());

type Sent<Key extends keyof Workers> = {
  [Each in Key]: Parameters<NonNullable<Workers[Each]>>[0];
}[Key];

/**
 * Workers that change something for the user, once for each wish, and say why they failed. They end
 * with the account: their next step would be taken for somebody else. `about` adds to that message,
 * or replaces it; with null nothing more is said.
 */
export const warning = <Key extends keyof Workers>(
  table: Pick<Workers, Key>,
  about?: (action: Sent<Key>, failure: any) => About | null,
) => {
  const tell = (failure: unknown, action: Sent<Key>) => {
    const { message } = parsedError(failure);
    // Without a text the session has ended, and the user is being told already.
    const said = message ? (about ? about(action, failure) : {}) : null;
    if (said) tellSoon('warning', message, said);
  };
  return once(ending(table, (worker) => caught(untilAccountLeft(worker), tell)));
};

export const showSuccess = (key = 'SUCCESS', about?: About) => tellSoon('success', get(key), about);

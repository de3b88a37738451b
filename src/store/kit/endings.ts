import { CrashReporter } from '@/core/crashReporter';
import { parsedError } from '@/core/http/serviceError';
import { get } from '@/i18n';
import { once, watchers } from '.';
import { showOutcomeSoon } from './outcomes';
import { untilLeft } from './untilLeft';

type Table = Parameters<typeof watchers>[0];

const ending = (
  table: Table,
  onFailure: (failure: unknown) => void,
  run: typeof untilLeft = (steps) => steps(),
) =>
  watchers(
    Object.fromEntries(
      Object.entries(table).map(([type, worker]) => [
        type,
        function* (action: unknown) {
          try {
            yield* run(() => worker!(action));
          } catch (failure) {
            // A mistake of ours, unlike a failed request, must not pass unseen.
            if (failure instanceof TypeError) CrashReporter.recordError(failure);
            onFailure(failure);
          }
        },
      ]),
    ),
  );

/** Workers that leave what was there before when they fail. */
export const quiet = (table: Table) => ending(table, () => {});

/**
 * Workers that change something for the user, once for each wish, and say why they failed. They end
 * with the account: their next step would be taken for somebody else.
 */
export const warning = (table: Table) =>
  once(
    ending(table, (failure) => showOutcomeSoon('warning', parsedError(failure).message), untilLeft),
  );

export const showSuccess = (key = 'SUCCESS') => showOutcomeSoon('success', get(key));

import { CrashReporter } from '@/core/crashReporter';
import { parsedError } from '@/core/serviceError';
import { get } from '@/i18n';
import { once, watchers } from './kit';
import { showOutcomeSoon } from './outcomes';
import { untilLeft } from './untilLeft';

type Table = Parameters<typeof watchers>[0];

const ending = (table: Table, onFailure: (failure: unknown) => void) =>
  watchers(
    Object.fromEntries(
      Object.entries(table).map(([type, worker]) => [
        type,
        function* (action: unknown) {
          try {
            yield* worker!(action);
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

/** Between its steps the account may have changed: the next one would be taken for somebody else. */
const forOneAccount = (table: Table): Table =>
  Object.fromEntries(
    Object.entries(table).map(([type, worker]) => [
      type,
      (action: unknown) => untilLeft(() => worker!(action)),
    ]),
  );

/** Workers that change something for the user, once for each wish, and say why they failed. */
export const warning = (table: Table) =>
  once(
    ending(forOneAccount(table), (failure) =>
      showOutcomeSoon('warning', parsedError(failure).message),
    ),
  );

export const showSuccess = (key = 'SUCCESS') => showOutcomeSoon('success', get(key));

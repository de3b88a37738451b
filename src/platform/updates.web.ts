import { confirmLeaving, reloadPage } from './leavePage';
import type { UpdateWatcher } from './updates';

/**
 * The server always delivers the latest version. But the user can reload the page at any time,
 * which would lose unsent input.
 */
export const watchUpdates = ({ canRestart }: UpdateWatcher): (() => void) =>
  confirmLeaving(() => !canRestart());

export async function restartApp(): Promise<void> {
  reloadPage();
}

import { confirmLeaving, reloadPage } from './leavePage';
import type { UpdateWatcher } from './updates';

/**
 * Web apps need no updates, as the server always delivers the latest version. Instead, the browser
 * asks before a reload that would lose unsent input.
 */
export const watchUpdates = ({ canRestart }: UpdateWatcher): (() => void) =>
  confirmLeaving(() => !canRestart());

export async function restartApp(): Promise<void> {
  reloadPage();
}

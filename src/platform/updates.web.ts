import type { UpdateWatcher } from './updates';

/** A page is always the latest: the server hands out no other. */
export function watchUpdates(_watcher: UpdateWatcher): () => void {
  return () => {};
}

export async function restartApp(): Promise<void> {
  window.location.reload();
}

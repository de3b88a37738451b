import type { UpdateWatcher } from './updates';

/** The server always delivers the latest version. */
export function watchUpdates(_watcher: UpdateWatcher): () => void {
  return () => {};
}

export async function restartApp(): Promise<void> {
  window.location.reload();
}

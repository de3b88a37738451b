import * as Updates from 'expo-updates';
import { AppState } from 'react-native';

export type UpdateStatus =
  | 'checking'
  | 'downloading'
  | 'installing'
  | 'installed'
  | 'upToDate'
  | 'failed';

export interface UpdateWatcher {
  onStatus(status: UpdateStatus): void;
  /** The share of the download that has arrived, from 0 to 1. */
  onProgress(share: number): void;
  /** If false, the update waits for the next time that the app is resumed or started. */
  canRestart(): boolean;
}

/**
 * Looks for an update now and whenever the app is resumed. An update that was downloaded runs from
 * the next resume on. The answer ends the watch.
 */
export function watchUpdates({ onStatus, onProgress, canRestart }: UpdateWatcher): () => void {
  if (!Updates.isEnabled) return () => {};
  let busy = false;
  let ready = false;
  let away = false;

  async function look(): Promise<void> {
    if (busy) return;
    busy = true;
    try {
      if (ready) return canRestart() ? await Updates.reloadAsync() : undefined;
      onStatus('checking');
      const found = await Updates.checkForUpdateAsync();
      if (!found.isAvailable && !found.isRollBackToEmbedded) return onStatus('upToDate');
      onStatus('downloading');
      await Updates.fetchUpdateAsync();
      onStatus('installing');
      ready = true;
      onStatus('installed');
    } catch {
      onStatus('failed');
    } finally {
      busy = false;
    }
  }

  const downloads = Updates.addUpdatesStateChangeListener(({ context }) => {
    if (context.isDownloading) onProgress(context.downloadProgress);
  });
  // A system dialog over the app only makes it "inactive": coming back from that is no resume.
  const resumes = AppState.addEventListener('change', (state) => {
    if (state === 'active' && away) void look();
    if (state !== 'inactive') away = state === 'background';
  });
  void look();
  return () => {
    downloads.remove();
    resumes.remove();
  };
}

/** Starts the app anew, on the update that was downloaded last. */
export function restartApp(): Promise<void> {
  return Updates.reloadAsync();
}

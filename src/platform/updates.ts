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
  /** Called during the download with the downloaded share of the update, from 0 to 1. */
  onProgress(share: number): void;
  /**
   * Whether the app may restart now. If not, the update waits for the next time that the app is
   * resumed or started.
   */
  canRestart(): boolean;
}

/**
 * Checks for updates now and whenever the app is resumed. A downloaded update starts on the next
 * resume. Returns a function to stop this.
 */
export function watchUpdates({ onStatus, onProgress, canRestart }: UpdateWatcher): () => void {
  if (!Updates.isEnabled) return () => {};
  let isChecking = false;
  let isDownloaded = false;
  let isInBackground = false;

  async function check(): Promise<void> {
    if (isChecking) return;
    isChecking = true;
    try {
      if (isDownloaded) {
        if (canRestart()) await Updates.reloadAsync();
        return;
      }
      onStatus('checking');
      const found = await Updates.checkForUpdateAsync();
      if (!found.isAvailable && !found.isRollBackToEmbedded) return onStatus('upToDate');
      onStatus('downloading');
      await Updates.fetchUpdateAsync();
      onStatus('installing');
      isDownloaded = true;
      onStatus('installed');
    } catch {
      onStatus('failed');
    } finally {
      isChecking = false;
    }
  }

  const downloads = Updates.addUpdatesStateChangeListener(({ context }) => {
    if (context.isDownloading) onProgress(context.downloadProgress);
  });
  // A system dialog over the app makes it "inactive". Closing the dialog doesn't count as a resume.
  const resumes = AppState.addEventListener('change', (state) => {
    if (state === 'active' && isInBackground) void check();
    if (state !== 'inactive') isInBackground = state === 'background';
  });
  void check();
  return () => {
    downloads.remove();
    resumes.remove();
  };
}

export function restartApp(): Promise<void> {
  return Updates.reloadAsync();
}

import { openApp } from '@/core/appHelpers';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { settled } from '../kit/settled';
import { AppVersionService } from './versionService';

/** How far the store may be ahead of an app that still books and accepts what lies far ahead. */
const TOLERATED = 2;

/** Milliseconds that an app store gets to name its version: no booking waits for it any longer. */
const PATIENCE = 3000;

/** Whether the app is known to be too old for a booking that is more than three days away. */
export async function isTooOld(): Promise<boolean> {
  let stopWaiting = () => {};
  const silence = new Promise<undefined>((end) => {
    const timer = setTimeout(end, PATIENCE);
    stopWaiting = () => clearTimeout(timer);
  });
  const found = await Promise.race([settled(AppVersionService.updateApp)(), silence]);
  stopWaiting();
  return !!found?.ok && found.answer.difference > TOLERATED;
}

/** Leads to the newer app. Who may go on with the old one can also pass it over. */
export const askToUpdate = (isOptional = false) =>
  showAlert(get('APP_NAME'), get('NEW_APP_VERSION'), [
    ...(isOptional ? [{ text: get('IGNORE'), style: 'cancel' as const }] : []),
    { text: get('UPDATE'), onPress: () => void openApp() },
  ]);

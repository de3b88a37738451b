import { startActivityAsync } from 'expo-intent-launcher';
import { Linking, Platform } from 'react-native';

import { askPermissions, hasPermission } from './androidPermissions';
import { phoneLink } from './phoneLink';

export async function dial(number: string): Promise<void> {
  await Linking.openURL(phoneLink(number));
}

/** Numbers with * or # can be codes that forward all of the user's calls to another number. */
const isCode = (number: string) => /[*#]/.test(number);

/**
 * Calls a number without opening the dialer. Android needs the permission `CALL_PHONE` for this;
 * iOS asks the user to confirm. Numbers with * or # still open the dialer.
 */
export async function callNow(number: string): Promise<void> {
  if (Platform.OS !== 'android' || isCode(number)) return dial(number);
  await startActivityAsync('android.intent.action.CALL', { data: phoneLink(number) });
}

export function hasCallPermission(): Promise<boolean> {
  return hasPermission('CALL_PHONE');
}

export function askCallPermission(): Promise<boolean> {
  return askPermissions(['CALL_PHONE']);
}

import { startActivityAsync } from 'expo-intent-launcher';
import { Linking, Platform } from 'react-native';

import { askPermissions, hasPermission } from './androidPermissions';
import { phoneLink } from './phoneLink';

/** Opens the dial pad with a number. */
export async function dial(number: string): Promise<void> {
  await Linking.openURL(phoneLink(number));
}

/** A code for the network, which could have it lead all of the user's calls to somebody else. */
const isCode = (number: string) => /[*#]/.test(number);

/** Calls a number at once. On Android the permission must be held; iOS asks the user itself. */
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

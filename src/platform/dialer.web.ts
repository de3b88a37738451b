import { openAppUrl } from './leavePage';
import { phoneLink } from './phoneLink';

/** Opens a number in the computer's app for calls. */
export async function dial(number: string): Promise<void> {
  openAppUrl(phoneLink(number));
}

export const callNow = dial;

export async function hasCallPermission(): Promise<boolean> {
  return true;
}

export async function askCallPermission(): Promise<boolean> {
  return true;
}

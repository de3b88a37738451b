/*
 * Opens phone links from a web page. No permission is involved, so both permission functions
 * resolve to true.
 */
import { openAppUrl } from './leavePage';
import { phoneLink } from './phoneLink';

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

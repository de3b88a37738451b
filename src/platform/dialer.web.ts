import { phoneLink } from './phoneLink';

/** Hands a number to whatever the computer has for calls. */
export async function dial(number: string): Promise<void> {
  window.location.assign(phoneLink(number));
}

export const callNow = dial;

export async function hasCallPermission(): Promise<boolean> {
  return true;
}

export async function askCallPermission(): Promise<boolean> {
  return true;
}

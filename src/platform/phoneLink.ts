import { latinDigits } from './digits';

/** The `tel:` URL of a phone number. Characters that a dialer doesn't have are removed. */
export function phoneLink(number: string): string {
  return `tel:${latinDigits(number)
    .replace(/[^\d+*#]/g, '')
    .replace(/#/g, '%23')}`;
}

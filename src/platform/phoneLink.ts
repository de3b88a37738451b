import { latinDigits } from './digits';

/** The address of a phone number, made only of digits and the signs of a dial pad. */
export function phoneLink(number: string): string {
  return `tel:${latinDigits(number)
    .replace(/[^\d+*#]/g, '')
    .replace(/#/g, '%23')}`;
}

import { manufacturer } from '@/platform/device';

/** On phones of this maker, a visible caret makes e-mail fields crash the keyboard. */
export const isCaretHidden = manufacturer() === 'Xiaomi';

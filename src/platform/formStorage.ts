/**
 * Stores unsent form values. The system can close the app while the user is in another one, for
 * example to look something up in a mail.
 */
export { getItem, removeItem, setItem } from './storage';

/** Keeps what somebody is filling in, should the system close the app behind the mail that they look up. */
export { getItem, removeItem, setItem } from './storage';

/*
 * Builds the same three functions on `localStorage`, passed as a callback.
 */
import { browserStorage } from './browserStorage';

export const { getItem, setItem, removeItem } = browserStorage(() => localStorage);

import type { SecureStorage } from './secureStorage';

/** Browsers have no protected storage. */
export const secureStorage: SecureStorage | null = null;

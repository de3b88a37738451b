import type { SecureStorage } from './secureStorage';

/** Browsers have no encrypted storage. */
export const secureStorage: SecureStorage | null = null;

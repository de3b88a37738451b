import type { SecureStorage } from './secureStorage';

/** Null, because browsers have no encrypted storage. Tokens stay in the normal storage there. */
export const secureStorage: SecureStorage | null = null;

import { AppStore } from '@/core/appStore';

const accountId = () => AppStore.getState().user?.userDetails?.id;

/**
 * Remembers the current account. The returned function tells whether it is still the current one.
 */
export const rememberAccount = () => {
  const id = accountId();
  return () => id === accountId();
};

/** A key for data in memory that belongs to the current account. */
export const keyForAccount = (parts: readonly unknown[]) => JSON.stringify([accountId(), ...parts]);

import { hasFields } from '@/core/hasFields';
import { AccountStore } from '@/core/storage';

let isStored = false;

/** Runs before the first render, so that signed-in users don't see the login form. */
export const checkStoredSession = async () => {
  isStored = hasFields(await AccountStore.getUserDetails());
};

export const storedSession = {
  isExpected: () => isStored,
  /**
   * Called by the first login screen, which waits for the stored session. Later login screens, such
   * as after a sign-out, show their form at once.
   */
  forget: () => {
    isStored = false;
  },
};

import { hasFields } from '@/core/hasFields';
import { AccountStore } from '@/core/storage';

let isStored = false;

/** Asked before the first screen is drawn: who is signed in here isn't to see the form for it. */
export const lookForSession = async () => {
  isStored = hasFields(await AccountStore.getUserDetails());
};

export const storedSession = {
  isExpected: () => isStored,
  /** Only the first login screen is passed without a look. Whoever comes to a later one wants the form. */
  forget: () => {
    isStored = false;
  },
};

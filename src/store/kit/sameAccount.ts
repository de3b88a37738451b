import { AppStore } from '@/core/appStore';

const accountId = () => AppStore.getState().user?.userDetails?.id;

/** Tells, for what comes a moment later, whether the account that is current now still is. */
export const sameAccount = () => {
  const id = accountId();
  return () => id === accountId();
};

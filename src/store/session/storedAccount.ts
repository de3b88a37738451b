import { hasFields } from '@/core/hasFields';
import { readable } from '@/core/http/serviceError';
import { AccountStore, type StoredAccount } from '@/core/storage';

/** The account that requests are made for. */
export const storedAccount = async (): Promise<StoredAccount> => {
  const account = readable(await AccountStore.getUserDetails());
  if (!hasFields(account)) throw new Error('Nobody is signed in');
  return account as StoredAccount;
};

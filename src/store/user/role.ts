import { Config } from '@/core/config';
import type { ActionType } from '@/core/actionTypes';

/** The action that gives a person of this role the app's customer or interpreter side, or neither. */
export const roleAction = (roleId: number): ActionType => {
  if (roleId === Number(Config.CUSTOMER_ROLE_ID)) return 'USER_SET_CUSTOMER';
  if (roleId === Number(Config.TRANSLATOR_ROLE_ID)) return 'USER_SET_TRANSLATOR';
  return 'USER_SET_NOAUTH';
};

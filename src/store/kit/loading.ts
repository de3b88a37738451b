import type { ActionType } from '@/core/actionTypes';
import { busy } from './busy';
import { fetchOwn } from './fetchOwn';

/** Asks for something of the current account's, and shows one of the module's spinners meanwhile. */
export const loading = <Args extends unknown[], Answer>(
  flag: ActionType,
  request: (...args: Args) => Promise<Answer>,
  ...args: Args
) => busy(flag, fetchOwn(request, ...args));

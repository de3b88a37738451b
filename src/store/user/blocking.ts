import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { alertErrors, authorised, parsed, put, reconcile, sendOrVerify, withSpinner } from '../kit';
import { profiles } from '../session/profiles';
import type { Block, Blocked, Id, User } from './records';

export const blockingRequests = {
  blockTranslator: parsed((request: Block) =>
    authorised.post(ApiEndpoints.blocklistedUsers, request),
  ),
  unBlockTranslator: parsed((id: Id) =>
    authorised.delete(`${ApiEndpoints.blocklistedUsers}/${pathSegment(id)}`),
  ),
};

export const blockedBy = ({ blacklisted_users: blocked }: Partial<User>): Blocked[] =>
  blocked ?? [];

const fetchBlocked = async () => blockedBy((await profiles.user()).user);

/**
 * Blocks the interpreter, unless they are already blocked. Unblocking removes only one entry of the
 * list, so a second one would remain.
 */
export const blockOnce = (request: Block) =>
  reconcile({
    key: ['block', request.translator_id],
    desired: { isBlocked: true },
    base: { isBlocked: false },
    fetchCurrent: async () =>
      (await fetchBlocked()).some(({ translator }) => translator?.id === request.translator_id) && {
        isBlocked: true,
      },
    send: () => blockingRequests.blockTranslator(request),
  });

const unblock = (entryId: Id) =>
  sendOrVerify<unknown>(
    () => blockingRequests.unBlockTranslator(entryId),
    async () => (await fetchBlocked()).every(({ id }) => id !== entryId),
  );

declare module '@/core/appStore' {
  interface ActionFields {
    USER_BLOCK_TRANSLATOR: { payload: Block };
    USER_UNBLOCK_TRANSLATOR: { payload: Id };
  }
}

export const blockingSagas = alertErrors({
  *USER_BLOCK_TRANSLATOR({ payload }) {
    yield* withSpinner('USER_SET_LOADING', blockOnce(payload));
    yield put({ type: 'USER_GET_USER_DETAILS' });
  },
  *USER_UNBLOCK_TRANSLATOR({ payload }) {
    yield* withSpinner('USER_SET_LOADING', unblock(payload));
    yield put({ type: 'USER_GET_USER_DETAILS' });
  },
});

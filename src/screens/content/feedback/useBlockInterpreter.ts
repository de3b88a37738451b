import { clientName } from '@/core/http/api';
import { useActions, useStore } from '@/store/kit';
import { user } from '@/store/user';
import type { Id } from '@/store/user/records';

/** Returns a function that blocks an interpreter by the id of their account. */
export function useBlockInterpreter() {
  const customerId = useStore((state) => state.user.userDetails?.id);
  const { blockTranslator } = useActions(user);
  return (interpreterId: Id) =>
    blockTranslator({
      customer_id: customerId,
      translator_id: interpreterId,
      customer_type: 'users',
      created_via: clientName,
    });
}

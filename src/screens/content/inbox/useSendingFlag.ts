import { useState } from 'react';
import { useStore } from '@/store/kit';

/**
 * Whether the reply is being sent. The store's `loading` is also true during other requests. Call
 * `startSending` in the same event handler that sends the reply: the flag is cleared as soon as
 * `loading` is false.
 */
export function useSendingFlag() {
  const [isSending, setSending] = useState(false);
  const isStoreBusy = useStore((state) => isSending && state.user.loading);
  if (isSending && !isStoreBusy) setSending(false);
  return { isSending, startSending: () => setSending(true) };
}

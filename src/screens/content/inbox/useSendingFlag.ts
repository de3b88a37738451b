import { useState } from 'react';
import { useStore } from '@/store/kit';

/** Whether the reply is being sent. Unlike the store's `loading`, ignores other requests. */
export function useSendingFlag() {
  const [isSending, setSending] = useState(false);
  const isStoreBusy = useStore((state) => isSending && state.user.loading);
  if (isSending && !isStoreBusy) setSending(false);
  return { isSending, startSending: () => setSending(true) };
}

import { useCallback, useState } from 'react';
import type { Booking } from '@/store/bookings/records';
import { submitNotDoneConvey } from './actions/conveying';
import { NotDoneForm } from './NotDoneForm';

type Draft = { booking: Booking; text?: string };

/**
 * Asks why a message couldn't be passed on. What is written stays with its booking until it has
 * arrived, and never comes up for another.
 */
export function useNotDoneReason() {
  const [draft, setDraft] = useState<Draft>();
  const [isOpen, setOpen] = useState(false);

  const askReason = useCallback((booking: Booking) => {
    setDraft((before) => (before?.booking.id === booking.id ? before : { booking }));
    setOpen(true);
  }, []);

  const forget = ({ id }: Booking) => setDraft((now) => (now?.booking.id === id ? undefined : now));
  const send = ({ booking, text }: Draft) => {
    setOpen(false);
    submitNotDoneConvey(booking, text, () => forget(booking));
  };

  const reasonForm = isOpen && draft && (
    <NotDoneForm
      text={draft.text}
      onChangeText={(text) => setDraft({ ...draft, text })}
      onClose={() => setOpen(false)}
      onSend={() => send(draft)}
    />
  );
  return { askReason, reasonForm };
}

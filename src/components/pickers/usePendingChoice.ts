import { useState } from 'react';
import type { Option } from './options';

/**
 * What is marked while a picker is open. It starts from the owner's choice whenever the picker
 * opens or that choice becomes another one; an owner that is merely drawn anew changes nothing.
 */
export function usePendingChoice<Choice extends Option>(visible: boolean, initial: Choice[]) {
  const values = JSON.stringify(initial.map((option) => String(option?.value)));
  const [pending, setPending] = useState(initial);
  const [taken, setTaken] = useState({ visible, values });

  if (taken.visible !== visible || taken.values !== values) {
    setTaken({ visible, values });
    if (visible) setPending(initial);
  }
  return [pending, setPending] as const;
}

import { useEffect, useState } from 'react';
import { dayjs, dayOf, timeUntil } from '@/core/dates';
import { onForeground } from '@/platform/appState';

export function useToday() {
  const [today, setToday] = useState(() => dayOf());
  useEffect(() => {
    const update = () => setToday(dayOf());
    const timer = setTimeout(update, timeUntil(dayjs().endOf('day')) + 1000);
    // Timers pause while a phone sleeps: also update when the app returns to the foreground.
    const unsubscribe = onForeground(update);
    return () => {
      clearTimeout(timer);
      unsubscribe();
    };
  }, [today]);
  return today;
}

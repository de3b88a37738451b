import { useEffect, useEffectEvent, useReducer, useState } from 'react';
import type { ServiceError } from '@/core/http/serviceError';
import { settled, type Settled } from './requests';

/**
 * What a screen asks for by itself: the answer of this very opening, and not one that was kept from before.
 * `about` says what is asked for; another one begins anew.
 */
export function useLoaded<Answer>(
  load: () => Promise<Answer>,
  about: unknown = '',
  onFailure?: (failure: ServiceError) => void,
) {
  const [turn, askAgain] = useReducer((turns: number) => turns + 1, 0);
  const [loaded, setLoaded] = useState<{ turn: string; settling: Settled<Answer> }>();
  const current = `${turn} ${about}`;
  const ask = useEffectEvent(() => settled(load)());
  const take = useEffectEvent((settling: Settled<Answer>) => {
    setLoaded({ turn: current, settling });
    if (!settling.ok) onFailure?.(settling.failure);
  });
  useEffect(() => {
    let isGone = false;
    void ask().then((settling) => !isGone && take(settling));
    return () => {
      isGone = true;
    };
  }, [current]);

  const settling = loaded?.turn === current ? loaded.settling : undefined;
  return {
    answer: settling?.ok ? settling.answer : undefined,
    failure: settling && !settling.ok ? settling.failure : undefined,
    askAgain,
  };
}

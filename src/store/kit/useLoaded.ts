/*
 * Runs a load for a key made of the attempt number and `subject`, and hands out the result only
 * while that key is current. Calling `reload` raises the attempt number, which changes the key and
 * starts the effect again.
 */
import { useEffect, useEffectEvent, useReducer, useState } from 'react';
import type { ServiceError } from '@/core/http/serviceError';
import { settled, type Settled } from './requests';

/** Loads data when a screen opens, and again when `subject` changes. */
export function useLoaded<Data>(
  load: () => Promise<Data>,
  subject: unknown = '',
  onFailure?: (failure: ServiceError) => void,
) {
  const [attempt, reload] = useReducer((count: number) => count + 1, 0);
  const [loaded, setLoaded] = useState<{ key: string; result: Settled<Data> }>();
  // With subject 5001, `reload` turns '0 5001' into '1 5001'. Subjects that give the same string
  // count as unchanged.
  const key = `${attempt} ${subject}`;
  const startLoading = useEffectEvent(() => settled(load)());
  const finishLoading = useEffectEvent((result: Settled<Data>) => {
    setLoaded({ key, result });
    if (!result.ok) onFailure?.(result.failure);
  });
  useEffect(() => {
    let isOutdated = false;
    void startLoading().then((result) => !isOutdated && finishLoading(result));
    return () => {
      isOutdated = true;
    };
  }, [key]);

  // While a new key loads, the stored result still has the old one, so `data` and `failure` are
  // both undefined.
  const result = loaded?.key === key ? loaded.result : undefined;
  return {
    data: result?.ok ? result.data : undefined,
    failure: result && !result.ok ? result.failure : undefined,
    reload,
  };
}

import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { settled, type Settled } from '@/store/kit';

const noChoices: readonly never[] = [];

/**
 * Loads the choices that belong to an id, such as the departments of an organisation. Returns them,
 * and a function that loads them if they are still missing. This function returns undefined if a
 * newer request has started meanwhile.
 */
export function useChoices<Choice>(
  load: (id: number) => Promise<Choice[]>,
  id: number | null,
  delay = 0,
): [readonly Choice[], () => Promise<Settled<readonly Choice[]> | undefined>] {
  const [loaded, setLoaded] = useState<{ id: number; choices: readonly Choice[] }>();
  const choices = loaded && loaded.id === id ? loaded.choices : noChoices;
  const latestRequest = useRef(0);
  useEffect(() => () => void (latestRequest.current = -1), []);

  const request = async (): Promise<Settled<readonly Choice[]> | undefined> => {
    if (id === null || choices.length) return { ok: true, data: choices };
    const requestNumber = ++latestRequest.current;
    const result = await settled(load)(id);
    if (result.ok) setLoaded({ id, choices: result.data });
    return requestNumber === latestRequest.current ? result : undefined;
  };
  const loadFirst = useEffectEvent(() => void request());
  useEffect(() => {
    const timer = setTimeout(() => loadFirst(), delay);
    return () => clearTimeout(timer);
  }, [id, delay]);
  return [choices, request];
}

import { useEffect, useEffectEvent, useState } from 'react';
import { get } from '@/i18n';

/**
 * Says why a list is as it was: one that didn't come is no empty one. Then also shows what the device
 * has kept of it.
 */
export function useFailedLoad(list: unknown, isFetching: boolean, showKept?: () => void) {
  const [last, setLast] = useState({ list, isFetching, hasFailed: false });
  if (last.list !== list || last.isFetching !== isFetching) {
    // A list that was loaded comes together with the end of its loading.
    const hasEnded = last.isFetching && !isFetching;
    setLast({ list, isFetching, hasFailed: hasEnded ? last.list === list : last.hasFailed });
  }
  const { hasFailed } = last;
  const fallBack = useEffectEvent(() => showKept?.());
  useEffect(() => {
    if (hasFailed) fallBack();
  }, [hasFailed]);
  return hasFailed ? get('NETWORK_ERROR') : undefined;
}

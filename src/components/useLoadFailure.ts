import { useEffect, useEffectEvent, useState } from 'react';
import { get } from '@/i18n';

/**
 * Says why a list is as it was: one that didn't come is no empty one. `loaded` is that list, which each
 * load replaces; where the busy flag tells of other loads too, it is whether this one has come.
 * `showKept` then also shows what the device has kept of it.
 */
export function useLoadFailure(
  loaded: object | boolean,
  isFetching: boolean,
  showKept?: () => void,
): string | undefined {
  const [last, setLast] = useState({ loaded, isFetching, hasFailed: false });
  if (last.loaded !== loaded || last.isFetching !== isFetching) {
    // A list that was loaded comes together with the end of its loading.
    const hasEnded = last.isFetching && !isFetching;
    const isAsBefore = typeof loaded === 'boolean' ? !loaded : last.loaded === loaded;
    const hasFailed = hasEnded ? isAsBefore : last.hasFailed && loaded !== true;
    setLast({ loaded, isFetching, hasFailed });
  }
  const { hasFailed } = last;
  const fallBack = useEffectEvent(() => showKept?.());
  useEffect(() => {
    if (hasFailed) fallBack();
  }, [hasFailed]);
  return hasFailed ? get('NETWORK_ERROR') : undefined;
}

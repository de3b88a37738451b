import { useState } from 'react';
import { get } from '@/i18n';

/** Why there is nothing yet, or only what the device has kept: a list that didn't come is no empty one. */
export function useLoadFailure(isLoaded: boolean, isFetching: boolean): string | undefined {
  const [wasFetching, setWasFetching] = useState(isFetching);
  const [hasEnded, setHasEnded] = useState(false);
  if (wasFetching !== isFetching) {
    setWasFetching(isFetching);
    setHasEnded(!isFetching);
  }
  return hasEnded && !isLoaded ? get('NETWORK_ERROR') : undefined;
}

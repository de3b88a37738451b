import { BackHandler } from 'react-native';

/** Hears Android's back key. Who came last is asked first; whoever answers true has dealt with it. */
export function onBackKey(handler: () => boolean): () => void {
  const listening = BackHandler.addEventListener('hardwareBackPress', handler);
  return () => listening.remove();
}

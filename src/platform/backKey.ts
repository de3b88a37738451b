import { BackHandler } from 'react-native';

/**
 * Handles Android's back button. The handler that was registered last runs first; if it returns
 * true, the others are skipped. Returns a function to unsubscribe.
 */
export function onBackKey(handler: () => boolean): () => void {
  const subscription = BackHandler.addEventListener('hardwareBackPress', handler);
  return () => subscription.remove();
}

/** Does nothing: only browsers have a history. */
export function pushHistoryEntry(): void {}

import { AppState } from 'react-native';

/** Runs the callback when the app returns to the foreground. Returns a function to unsubscribe. */
export function onForeground(callback: () => void): () => void {
  let previous = AppState.currentState;
  const subscription = AppState.addEventListener('change', (state) => {
    if (state === 'active' && previous !== 'active') callback();
    previous = state;
  });
  return () => subscription.remove();
}

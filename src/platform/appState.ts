import { AppState } from 'react-native';

/** Calls back whenever the app comes to the front again, until the answer is called. */
export function onForeground(look: () => void): () => void {
  let before = AppState.currentState;
  const changes = AppState.addEventListener('change', (state) => {
    if (state === 'active' && before !== 'active') look();
    before = state;
  });
  return () => changes.remove();
}

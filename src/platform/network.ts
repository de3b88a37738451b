import { addNetworkStateListener, getNetworkStateAsync, type NetworkState } from 'expo-network';

export async function isConnected(): Promise<boolean> {
  return (await getNetworkStateAsync()).isConnected === true;
}

/**
 * Runs the callback when the device gets a connection, changes to another one, or can use it again.
 * Returns a function to unsubscribe.
 */
export function onOnline(callback: () => void): () => void {
  // The events also report the current state: iOS when the app starts to listen, and Android
  // whenever the signal's strength changes.
  let previous: NetworkState | undefined;
  void getNetworkStateAsync().then((state) => (previous ??= state));
  const subscription = addNetworkStateListener((state) => {
    const isOther = state.type !== previous?.type;
    // In a tunnel, Android can keep the connection, but reports that the internet is unreachable.
    const isUsableAgain = state.isInternetReachable && !previous?.isInternetReachable;
    if (previous && state.isConnected && (isOther || isUsableAgain)) callback();
    previous = state;
  });
  return () => subscription.remove();
}

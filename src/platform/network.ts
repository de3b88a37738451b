import { addNetworkStateListener, getNetworkStateAsync, type NetworkStateType } from 'expo-network';

export async function isConnected(): Promise<boolean> {
  return (await getNetworkStateAsync()).isConnected === true;
}

/** Runs the callback when the device gets a connection. Returns a function to unsubscribe. */
export function onOnline(callback: () => void): () => void {
  let previous: NetworkStateType | undefined;
  const subscription = addNetworkStateListener(({ isConnected, type }) => {
    // Android also reports each change of the signal's strength.
    if (isConnected && type !== previous) callback();
    previous = type;
  });
  return () => subscription.remove();
}

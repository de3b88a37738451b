import { getNetworkStateAsync } from 'expo-network';

/** Whether the device reports a connection. */
export async function isConnected(): Promise<boolean> {
  return (await getNetworkStateAsync()).isConnected === true;
}

import { sendMessage } from 'react-native-watch-connectivity';

export const hasCompanion = true;

/** WatchConnectivity rejects a message if any of its values is null. */
const withoutNulls = (message: Record<string, unknown>) =>
  JSON.parse(JSON.stringify(message, (_field, value) => value ?? undefined));

/**
 * Sends a message to the Apple Watch if it is reachable. Errors are ignored, as another message
 * follows with the next change.
 */
export function sendToCompanion(message: () => Record<string, unknown>): void {
  sendMessage(withoutNulls(message()), undefined, () => {});
}

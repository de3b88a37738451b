import { sendMessage } from 'react-native-watch-connectivity';

export const hasCompanion = true;

/** A watch refuses the whole message for one null in it. */
const withoutNulls = (message: Record<string, unknown>) =>
  JSON.parse(JSON.stringify(message, (_field, value) => value ?? undefined));

/** Tells the watch, if one is in reach. Nobody waits for it: it gets the next message, too. */
export function sendToCompanion(message: () => Record<string, unknown>): void {
  sendMessage(withoutNulls(message()), undefined, () => {});
}

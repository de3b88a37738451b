/**
 * Messages to a companion device, such as a watch. No well-kept library serves for it, so there is
 * never one to reach: ask `isAvailable` first.
 */
export function isAvailable(): boolean {
  return false;
}

export function sendMessage(_message: Record<string, unknown>): Promise<void> {
  return Promise.reject(new Error('There is no companion device'));
}

/** Whether the platform supports a companion device. Only iOS does: the Apple Watch. */
export const hasCompanion: boolean = false;

export function sendToCompanion(_message: () => Record<string, unknown>): void {}

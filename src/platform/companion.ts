/** Whether there can be a companion device, such as a watch. Only iPhones have one that can be told. */
export const hasCompanion: boolean = false;

export function sendToCompanion(_message: () => Record<string, unknown>): void {}

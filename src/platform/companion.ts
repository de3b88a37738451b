/** Tells a companion device, such as a watch. Only iPhones have one that can be told. */
export function sendToCompanion(_message: () => Record<string, unknown>): void {}

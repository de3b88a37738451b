/**
 * Import this file to run timers 20 times faster: tests needn't wait for the animations that delay
 * messages.
 */
const wait = setTimeout;
globalThis.setTimeout = ((act: () => void, ms = 0) => wait(act, ms / 20)) as typeof setTimeout;

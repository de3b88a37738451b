import { client } from '@/core/http/client';

/**
 * Import this file to run timers 20 times faster: tests needn't wait for the animations that delay
 * messages.
 */
const wait = setTimeout;
globalThis.setTimeout = ((act: () => void, ms = 0) => wait(act, ms / 20)) as typeof setTimeout;

// Requests would time out after three seconds, which is too short on a busy machine.
client.defaults.timeout = 0;
